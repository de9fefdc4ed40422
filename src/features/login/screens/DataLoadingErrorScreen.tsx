import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { Icon } from '@/components/icons/Icon';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useDispatch } from '@/core/store/hooks';
import { LogOutDialog } from '@/features/logOut/LogOutDialog';
import { reloadData } from '@/features/waiter/operations/reloadData';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  panel: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[60],
    width: '100%',
    height: isMobile ? '90%' : '100%',
    padding: sizing.spacing[60],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.lg,
    background: colors.backgroundColors.lighter,
  },
  message: { maxWidth: 460 },
  buttons: { display: 'flex', flexWrap: 'wrap', justifyContent: 'center', gap: sizing.spacing[40] },
}));

/** In the place of the users to choose from, when the back office's data never came whole. */
export function DataLoadingErrorScreen() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const { colors } = useAppTheme();
  const dispatch = useDispatch();
  const [isAsking, setAsking] = useState(false);
  return (
    <section className={styles.panel}>
      <Icon
        name="MaterialDesignIcons/database-alert-outline"
        size={isMobile ? 120 : 160}
        color={colors.font.primaryMuted}
      />
      <TranslatedText value="labels.dataLoadingErrorMessage" as="p" textAlign="center" style={styles.message} />
      <div className={styles.buttons}>
        <Button label="labels.settings.reloadData" leftIcon="refresh" onPress={() => dispatch(reloadData())} />
        <Button label="labels.waiter.logOut" type="secondary" onPress={() => setAsking(true)} />
      </div>
      <LogOutDialog visible={isAsking} onClose={() => setAsking(false)} />
    </section>
  );
}
