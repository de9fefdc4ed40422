import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Icon } from '@/components/icons/Icon';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { downloadData } from '@/core/data/downloadData';
import { addPosLog } from '@/core/log/appLogger';
import { useDispatch } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { forgetDevice } from '@/features/auth/operations/forgetDevice';
import { checkLogFilesRequests } from '@/features/logs/operations/logFileRequests';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  panel: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[60],
    height: '100%',
    padding: sizing.spacing[60],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.lg,
  },
  message: { maxWidth: 460 },
  buttons: { display: 'flex', flexWrap: 'wrap', justifyContent: 'center', gap: sizing.spacing[40] },
}));

const reloadData = (): ThunkAction<Promise<void>> => (dispatch) => {
  void addPosLog('RELOADING DATA');
  void checkLogFilesRequests();
  return dispatch(downloadData(true));
};

/** In the place of the users to choose from, when the back office's data never came whole. */
export function DataLoadingErrorScreen() {
  const styles = useStyles();
  const { colors } = useAppTheme();
  const dispatch = useDispatch();
  const [isAsking, setAsking] = useState(false);
  return (
    <section className={styles.panel}>
      <Icon name="MaterialDesignIcons/database-alert-outline" size={160} color={colors.font.primaryMuted} />
      <TranslatedText value="labels.dataLoadingErrorMessage" as="p" textAlign="center" style={styles.message} />
      <div className={styles.buttons}>
        <Button label="labels.settings.reloadData" leftIcon="refresh" onPress={() => dispatch(reloadData())} />
        <Button label="labels.waiter.logOut" type="secondary" onPress={() => setAsking(true)} />
      </div>
      <ConfirmModal
        visible={isAsking}
        title="labels.auth.disconnectTitle"
        primaryButtonLabel="labels.button.confirm"
        secondaryButtonLabel="labels.button.cancel"
        onPrimaryPress={() => dispatch(forgetDevice()).finally(() => setAsking(false))}
        onSecondaryPress={() => setAsking(false)}
        onClose={() => setAsking(false)}
      />
    </section>
  );
}
