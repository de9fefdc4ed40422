import { Specimens } from '../gallery/Specimens';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import * as functionIcons from './functionIcons';
import { LoginIllustration } from './LoginIllustration';
import { AppLogo, LoadingDataLogo, LoadingScreenLogo, NotificationItemIcon } from './logos';
import * as navigationIcons from './navigationIcons';
import {
  CashDrawerIcon,
  ForusAppIcon,
  InvoiceActionIcon,
  NoKdsOrdersIllustration,
  WalletPassGraphic,
} from './pictures';

const useStyles = makeThemedStyles(({ colors }) => ({
  icon: { color: colors.button.secondary.text },
  illustration: { width: '100%', color: colors.font.primary },
}));

export default function ArtGallery() {
  const styles = useStyles();
  return (
    <div className={styles.icon}>
      <Specimens name="Buttons of a bill, navigation">
        {Object.entries({ ...functionIcons, ...navigationIcons }).map(([name, Icon]) => (
          <Icon key={name} width={56} height={56} />
        ))}
      </Specimens>
      <Specimens name="Pictures">
        <CashDrawerIcon width={56} height={56} fill="currentColor" />
        <InvoiceActionIcon width={56} height={56} />
        <WalletPassGraphic fill="#BDBDC1" />
        <ForusAppIcon size={56} />
        <NotificationItemIcon width={56} height={56} />
        <AppLogo width={188} />
        <LoadingDataLogo color="currentColor" />
        <LoadingScreenLogo width={100} height={100} />
        <NoKdsOrdersIllustration />
      </Specimens>
      <Specimens name="Behind the login">
        <div className={styles.illustration}>
          <LoginIllustration width="100%" height="auto" opacity={0.09} />
        </div>
      </Specimens>
    </div>
  );
}
