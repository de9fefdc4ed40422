import { KeyboardLayoutType, PaymentTypeId } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { setPosFunctionPanelButtons, setWaiterFunctionPanelButtons } from '@/features/catalog/keyboards/actions';
import type { FunctionPanelButton, KeyboardButton } from '@/features/catalog/keyboards/types';
import { setting } from '@/features/config/settings';
import { offeredPaymentTypes } from '@/features/payment/offeredTypes';
import type { PaymentType } from '@/features/paymentTypes/types';
import { selectActiveWaiter, selectRights, selectSuperUser } from '@/features/waiter/selectors';
import { filterButtonsByRights } from '../offeredButtons';
import { ActionButtonId, INVOICE_FUNCTION_BUTTONS } from '../rules/buttons';

const LAST_FUNCTION = 99;
const NO_BILL = 0;

function findType(types: readonly PaymentType[], wanted: number): PaymentType | undefined {
  const accepted: number[] = wanted === PaymentTypeId.emv ? [wanted, PaymentTypeId.fakeEmv] : [wanted];
  return types.find(({ paymentTypeId }) => accepted.includes(paymentTypeId));
}

/** A button of the back office's keyboard with all that the panel shows; nothing for what can't be done here. */
function panelButton(button: KeyboardButton, types: readonly PaymentType[]): FunctionPanelButton | [] {
  const { objectId, displayText } = button;
  if (objectId > LAST_FUNCTION) {
    const isOffered = findType(types, objectId) !== undefined;
    return isOffered ? { ...button, itemText: displayText, translateValue: false, paymentType: objectId } : [];
  }
  const description = INVOICE_FUNCTION_BUTTONS[objectId];
  if (!description) {
    void addPosErrorLog(`Function button objectId=${objectId} displayText="${displayText}" is not supported in VX5`);
    return [];
  }
  const { translation, posIcon, customIcon, paymentType, usePaymentDescription } = description;
  const type = paymentType === undefined ? undefined : findType(types, paymentType);
  if (paymentType !== undefined && !type) return [];
  const ownText = usePaymentDescription ? type?.description : undefined;
  return {
    ...button,
    displayText: ownText ?? displayText,
    itemText: translation ?? ownText ?? displayText,
    translateValue: translation !== undefined,
    icon: posIcon ?? customIcon,
    paymentType,
  };
}

/** The functions that the back office has put beside the products, as far as this till has a use for them. */
function buildPosFunctionPanelButtons(state: RootState): FunctionPanelButton[] {
  const { keyboards, keyboardLayouts } = state.keyboards;
  const panel = keyboards.find(({ layoutType }) => layoutType === KeyboardLayoutType.FunctionPanel);
  if (!panel) return [];
  const types = setting(state, 'waiterMode') ? [] : offeredPaymentTypes(state, NO_BILL);
  const buttons = keyboardLayouts.filter(({ kbdLayoutId }) => kbdLayoutId === panel.kbdLayoutId);
  return filterButtonsByRights(
    buttons.flatMap((button) => panelButton(button, types)),
    state,
  );
}

/** The panel for whoever works here now. The bill's QR code is in the drawer only. */
export const applyWaiterFunctionPanelButtons = (): ThunkAction => (dispatch, getState) => {
  const state = getState();
  const isAtWork = selectActiveWaiter(state) ?? selectSuperUser(state);
  const buttons = isAtWork ? state.keyboards.posFunctionPanelButtons : [];
  const permitted = filterButtonsByRights(buttons, state, selectRights(state));
  const shown = permitted.filter(({ objectId }) => objectId !== ActionButtonId.InvoiceQrCode);
  dispatch(setWaiterFunctionPanelButtons(shown));
};

/** After new settings, keyboards or devices. */
export const rebuildFunctionPanelButtons = (): ThunkAction => (dispatch, getState) => {
  dispatch(setPosFunctionPanelButtons(buildPosFunctionPanelButtons(getState())));
  dispatch(applyWaiterFunctionPanelButtons());
};
