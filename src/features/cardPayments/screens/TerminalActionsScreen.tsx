/*
 * Offers the cashier a grid of actions for the card terminal of this till. Which buttons appear
 * depends on what the terminal's driver provides and on whether an Ingenico terminal is found in
 * the store. A press either opens one of two dialogs, held in the screen's state, or dispatches a
 * thunk through a shared guard, with failures shown in a toaster. While the guard is running, all
 * the buttons are disabled.
 */
import { useState } from 'react';
import type { ActionButtonProps } from '@/components/buttons/ActionButton';
import { ActionButton } from '@/components/buttons/ActionButton';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { SettingsPageContainer } from '@/components/navigation/SettingsPageContainer';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { messageOf } from '@/core/api/errors';
import { PosAction } from '@/core/constants/posActions';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { Device } from '@/features/devices/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { cardTerminal } from '@/features/terminals/cardTerminal';
import { getIngenicoTerminal } from '@/features/terminals/ecr/device';
import {
  terminalPingRequest,
  terminalSendStatusRequest,
  terminalSetParametersRequest,
} from '@/features/terminals/ecr/services';
import { CardPaymentCancellationModal } from '../CardPaymentCancellationModal';
import { cardDeviceHere } from '../cardDevice';
import { LastTransactionModal } from '../LastTransactionModal';

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  buttons: {
    display: 'grid',
    gridTemplateColumns: `repeat(${isMobile ? 2 : 4}, minmax(0, 1fr))`,
    gap: sizing.spacing[50],
    padding: sizing.spacing[50],
  },
}));

/**
 * Wraps the driver's own sending with messages and a log entry. It catches nothing itself: a
 * rejection goes up to the handler that dispatched it, which shows the error.
 */
const sendToBank =
  (terminal: Device, send: NonNullable<ReturnType<typeof cardTerminal>>['sendToBank']): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    if (!send) return;
    showToaster('labels.transaction.sendingTransactionsToBank');
    await dispatch(send(terminal));
    // Reached only once the driver's promise has resolved, so a failed sending leaves neither a
    // log entry nor a success message.
    dispatch(addLog(composeLog(PosAction.emvSendTransactions, { description: 'Sending EMV transactions' })));
    showToaster('labels.transaction.sendToBankSuccess', { type: 'success' });
  };

type Dialog = 'reversal' | 'reprint';

interface ActionsProps {
  terminal: Device;
  open: (dialog: Dialog) => void;
}

/** What this terminal can do. One thing at a time: it is one machine. */
function useActions({ terminal, open }: ActionsProps): ActionButtonProps[] {
  const dispatch = useDispatch();
  // One guard serves every action below. With a guard for each button, a report could be started
  // while a sending is still under way on the same machine.
  const { run, isRunning } = useRunGuard();
  const isOnNetwork = useSelector((state) => !!getIngenicoTerminal(state));
  // A device without a driver gives an empty object, so the three optional driver actions drop out
  // and the reversal button stays.
  const { reprint, printReport, sendToBank: send } = cardTerminal(terminal.deviceId) ?? {};
  // Called while rendering, but the thunk it is given is dispatched only at the press. The catch
  // keeps a failed action from becoming an unhandled rejection.
  const doing = (action: ThunkAction<Promise<void>>) => async (): Promise<void> => {
    try {
      await run(() => dispatch(action));
    } catch (error) {
      showToaster(messageOf(error), { type: 'error', disableTranslate: true });
    }
  };
  // The order here is the order on the screen. An action that isn't available leaves undefined or
  // false in its place. The labels also serve as React keys in the grid, so no two entries may
  // share one.
  const buttons: (ActionButtonProps | false | undefined)[] = [
    { buttonIconSource: 'undo', buttonLabel: 'labels.terminalPayment.cancel', handlePress: () => open('reversal') },
    reprint && {
      buttonIconSource: 'print',
      buttonLabel: 'labels.terminalPayment.lastTransaction',
      handlePress: () => open('reprint'),
    },
    printReport && {
      buttonIconSource: 'print',
      buttonLabel: 'labels.transaction.printReport',
      handlePress: doing(printReport(terminal)),
    },
    send && {
      buttonIconSource: 'account-balance',
      buttonLabel: 'labels.transaction.sendToBank',
      handlePress: doing(sendToBank(terminal, send)),
    },
    isOnNetwork && {
      buttonIconSource: 'format-align-justify',
      buttonLabel: 'labels.transaction.previousTransaction',
      handlePress: doing(terminalSendStatusRequest()),
    },
    isOnNetwork && {
      buttonIconSource: 'wifi',
      buttonLabel: 'labels.settings.terminalPingRequest',
      handlePress: doing(terminalPingRequest()),
    },
    isOnNetwork && {
      buttonIconSource: 'cached',
      buttonLabel: 'labels.settings.terminalParametersRequest',
      handlePress: doing(terminalSetParametersRequest(true)),
    },
  ];
  // Drops the empty places and adds the lock to the rest. A driver with only printReport, and no
  // Ingenico terminal, gives two buttons: reversal and report.
  return buttons.flatMap((button) => (button ? { ...button, disabled: isRunning } : []));
}

function Actions(props: ActionsProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  return (
    <div className={styles.buttons}>
      {useActions(props).map((button) => (
        <ActionButton key={button.buttonLabel} {...button} />
      ))}
    </div>
  );
}

/** What the cashier needs of the card terminal beside payments. */
export function TerminalActionsScreen() {
  const terminal = useSelector(cardDeviceHere);
  // One value for both dialogs, so they can't be open together; null means that neither is.
  const [dialog, open] = useState<Dialog | null>(null);
  const close = () => open(null);
  return (
    <SettingsPageContainer title="labels.posActions.terminalActions">
      {terminal && <Actions terminal={terminal} open={open} />}
      {dialog === 'reversal' && <CardPaymentCancellationModal onCancel={close} />}
      {dialog === 'reprint' && <LastTransactionModal terminal={terminal} handleClose={close} />}
    </SettingsPageContainer>
  );
}
