import { LoginIllustration } from '@/components/art/LoginIllustration';
import { LoadingDataLogo } from '@/components/art/logos';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  screen: {
    position: 'relative',
    overflow: 'hidden',
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[60],
    height: '100%',
    background: colors.backgroundColors.lighter,
  },
  pattern: { position: 'absolute', inset: 0, color: colors.font.primary, pointerEvents: 'none' },
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
}));

/** Stands while it is decided where to go, and while a screen is fetched for the first time. */
export function LoadingAppDataScreen() {
  const styles = useStyles();
  const { colors, dark, sizing } = useAppTheme();
  return (
    <output className={styles.screen} aria-busy>
      <div className={styles.pattern}>
        <LoginIllustration width="100%" height="100%" opacity={dark ? 0.09 : 0.05} />
      </div>
      <LoadingDataLogo
        color={colors.primary}
        width={10 * sizing.spacing[80]}
        height={10 * sizing.spacing[40]}
        style={{ maxWidth: '80%' }}
      />
      <span className={styles.row}>
        <Spinner />
        <TranslatedText value="labels.loadingAppData" fontWeight={600} accent="primaryMuted" />
      </span>
    </output>
  );
}
