import { PosAction } from '@/core/constants/posActions';
import { isDesktopWindows } from '@/core/platform/platform';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { CASHBOX } from '@/features/devices/rules/models';
import { isLocalDrvPrinter, resolveCashDrawerTarget } from '@/features/devices/rules/printers';
import { isComPort } from '@/features/devices/rules/serialSettings';
import { selectDevices } from '@/features/devices/selectors';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectRights } from '@/features/waiter/selectors';
import { addToPrinterQueue } from '../actions';
import { escPosCommands } from '../escpos/commands';
import { ReceiptBuilder } from '../layout/ReceiptBuilder';
import type { OutputList } from '../layout/tokens';
import { BEEP } from '../layout/tokens';

/** The right to open it by hand. */
const OPEN_BY_HAND = '201';

export const buildCashDrawerKickReceipt = (): OutputList =>
  new ReceiptBuilder([BEEP], [], { beepEnabled: true }, { [BEEP]: escPosCommands[BEEP] ?? '' }).build();

function mayOpen(state: RootState, manual: boolean): boolean {
  const rights = selectRights(state);
  return (manual && !!rights[OPEN_BY_HAND]) || (rights.OpenDrawer ?? true) !== false;
}

/** Whether the button that opens it by hand is any use to whoever is at the till. */
export const hasCashDrawerButton = (state: RootState): boolean =>
  selectDevices(state).some(({ deviceId }) => deviceId === CASHBOX) && mayOpen(state, true);

/** For the audit trail: cash can be taken out without any sale. */
export const logOpenDrawer = (): ThunkAction =>
  addLog(composeLog(PosAction.openDrawer, { description: 'Open drawer' }));

/** Opens the cash drawer: after a payment, or because somebody pressed its button (`manual`). */
export const openCashDrawer =
  (manual = false, writeLog = false): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    if (!mayOpen(state, manual)) return;
    const target = resolveCashDrawerTarget(selectDevices(state), isDesktopWindows());
    if (!target) return;
    const noRetry = isComPort(target.port) || isLocalDrvPrinter(target);
    dispatch(addToPrinterQueue(buildCashDrawerKickReceipt(), target, { forceHex: true, noRetry }));
    if (writeLog) dispatch(logOpenDrawer());
  };
