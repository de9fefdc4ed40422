/*
 * Turns one function button from the panel's list into a QuickActionButton. Two selectors work out
 * from the store whether it is disabled and whether it is the way out of super user mode; colours,
 * icon and test id follow from those and from the button's own data. A press looks up the action
 * through actionOfButton, handing it the triggers from the page context, and runs what comes back.
 */
import type { MouseEvent } from 'react';
import { useCallback } from 'react';
import { isSecondHalf } from '@/components/press/doublePress';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import type { FunctionPanelButton } from '@/features/catalog/keyboards/types';
import { actionOfButton, canLeaveSuperUser } from '@/features/functionPanel/buttonActions';
import { isButtonDisabled } from '@/features/functionPanel/disabledButtons';
import { ActionButtonId } from '@/features/functionPanel/rules/buttons';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { useInvoicePageContext } from '../pageContext';
import { FunctionIcon } from './FunctionIcon';
import { QuickActionButton } from './QuickActionButton';

/** A button that the back office has put beside the products. Watches by itself whether it can be pressed. */
export function PanelButton({ button, small }: { button: FunctionPanelButton; small?: boolean }) {
  const translate = useTranslate();
  const { invoiceNo, actions } = useInvoicePageContext((page) => ({
    invoiceNo: page.invoiceNo,
    actions: page.invoiceActionButtonTriggers,
  }));
  const { objectId, paymentType, itemText = '', translateValue, displayText } = button;
  const isPayment = paymentType !== undefined;
  const isDisabled = useSelector((state) => isButtonDisabled(state, button, invoiceNo));
  // The id is compared first, so canLeaveSuperUser is asked for the super user button only.
  const isExit = useSelector((state) => objectId === ActionButtonId.SuperUser && canLeaveSuperUser(state));
  // State is read at the moment of the press, so the action is chosen from what holds then, and
  // the callback need not change with each store update. Where no action is found, the press does
  // nothing.
  const press = useCallback(
    (event: MouseEvent) => {
      // A hurried double press wants one bill on paper, one payment, the drawer open once.
      if (!isSecondHalf(event)) actionOfButton(store.getState(), button, actions)?.();
    },
    [button, actions],
  );
  // Kept the same between renders because QuickActionButton is memoised, and a new function would
  // draw it again.
  const icon = useCallback(
    (size: number) => <FunctionIcon objectId={objectId} size={size} isPayment={isPayment} isExit={isExit} />,
    [objectId, isPayment, isExit],
  );
  return (
    <QuickActionButton
      label={translateValue ? translate(itemText as PlainTranslationKey) : displayText}
      icon={icon}
      isPayment={isPayment}
      isManager={isExit}
      small={small}
      disabled={isDisabled}
      onPress={press}
      testID={`${itemText}-touchable${isDisabled ? '-disabled' : ''}`}
    />
  );
}
