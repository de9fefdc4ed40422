/*
 * Shows a dialog listing the kitchens with the printers that their orders go to, if the settings
 * ask for it. The list is taken from the store once on mounting and put into local state a moment
 * later. The dialog is open exactly as long as that state holds entries, so closing it means
 * emptying the list.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Icon } from '@/components/icons/Icon';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import type { Redirection } from './selectors';
import { selectRedirections } from './selectors';

/** Whoever has just logged in sees their own screen first. */
const SOON = 100;

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40], margin: 0, padding: 0, listStyle: 'none' },
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  text: { flex: 1 },
}));

/**
 * Both settings must be on: redirection has to be allowed at all, and its notice has to be wanted.
 */
const isWanted = (state: RootState): boolean =>
  setting(state, 'allowPrinterRedirection') && setting(state, 'showPrinterRedirectionNotification');

/** Tells whoever logs in where the kitchens' orders come out today. */
export function KitchenPrinterRedirectionSetting() {
  const styles = useStyles();
  const { colors } = useAppTheme();
  // Reads the store directly instead of subscribing, so a redirection made later doesn't open the
  // dialog again in the middle of the work.
  const { getState } = useStore<RootState>();
  const [redirections, setRedirections] = useState<readonly Redirection[]>([]);
  useEffect(() => {
    // The list is fixed here, before the delay, and shows the state at mounting. If nothing is
    // wanted or found it is empty, and the dialog stays hidden.
    const found = isWanted(getState()) ? selectRedirections(getState()) : [];
    const timer = setTimeout(() => setRedirections(found), SOON);
    // Without this, leaving within the 100 milliseconds would still let the timer set state on a
    // component that is gone.
    return () => clearTimeout(timer);
  }, [getState]);
  // Changes nothing in the settings, so the notice comes back the next time this component is
  // mounted.
  const close = (): void => setRedirections([]);
  return (
    <ConfirmModal
      visible={redirections.length > 0}
      title="labels.hardware.kitchenPrinterRedirection"
      secondaryButtonLabel="labels.button.cancel"
      onSecondaryPress={close}
      onClose={close}
    >
      <ul className={styles.list}>
        {redirections.map(({ kitchen, printer }) => (
          <li key={kitchen.rowId} className={styles.row}>
            <Icon name="printer" />
            <TranslatedText
              value="labels.hardware.kitchenPrinterUsesPrinter"
              i18nOptions={{ kitchenPrinterName: kitchen.kitchenPrinterName ?? '', printerName: printer }}
              numberOfLines={2}
              style={styles.text}
            />
            <Icon name="alert-box" color={colors.font.warning} />
          </li>
        ))}
      </ul>
    </ConfirmModal>
  );
}
