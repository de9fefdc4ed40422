import { shallowEqual } from 'react-redux';
import { emptyList } from '@/core/constants/empty';
import { useSelector } from '@/core/store/hooks';
import type { FunctionPanelButton } from '@/features/catalog/keyboards/types';
import { actionOfButton } from '@/features/functionPanel/buttonActions';
import { useInvoicePageContext } from '../pageContext';

/** The buttons that stand beside the products, as far as the page can do what they say; else `usual`. */
export function usePanelButtons(usual: readonly FunctionPanelButton[] = emptyList): readonly FunctionPanelButton[] {
  const actions = useInvoicePageContext((page) => page.invoiceActionButtonTriggers);
  const own = useSelector(
    (state) => state.keyboards.waiterFunctionPanelButtons.filter((button) => actionOfButton(state, button, actions)),
    shallowEqual,
  );
  return own.length > 0 ? own : usual;
}
