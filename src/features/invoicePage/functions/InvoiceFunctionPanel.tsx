/*
 * Draws the phone layout that stacks the compact bill rows above the compact product tab, with a
 * bar of function buttons and the pay button at the bottom. The page context says whether rows are
 * being picked and whether the search drawer is open; neither is kept here. The buttons come from
 * usePanelButtons, which falls back to the cash and card pair that is built once when the module
 * loads. While rows are picked, their own panel appears and the function buttons give way, but the
 * pay button stays.
 */
import { FadedScroll } from '@/components/lists/FadedScroll';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { KeyboardButtonKind } from '@/core/constants/enums';
import type { FunctionPanelButton } from '@/features/catalog/keyboards/types';
import { ActionButtonId, INVOICE_FUNCTION_BUTTONS } from '@/features/functionPanel/rules/buttons';
import { CloseOrPayButton } from '../leaving/CloseOrPayButton';
import { useInvoicePageContext } from '../pageContext';
import { BulkRowActionsPanel } from '../picking/BulkRowActionsPanel';
import { MobileProductsTab } from '../products/MobileProductsTab';
import { InvoiceRowsContainer } from '../rows/InvoiceRowsContainer';
import { ProductSearchPanel } from '../search/ProductSearchPanel';
import { PanelButton } from './PanelButton';
import { usePanelButtons } from './usePanelButtons';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  half: { display: 'flex', flexDirection: 'column', flex: '1 1 0', minHeight: 0 },
  bar: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[20],
    borderTop: `1px solid ${colors.border.light}`,
    padding: sizing.spacing[20],
    background: colors.backgroundColors.lighter,
  },
  functions: { flex: 1 },
  row: { display: 'flex' },
  pay: { flex: '0 0 46%', marginInlineStart: 'auto' },
}));

/**
 * Builds a button of the same shape as the configured ones, so that PanelButton needs no second
 * path. The id serves as objectId and buttonId alike, and buttonId becomes the React key, so two
 * buttons in one list need different ids.
 */
const payingWith = (objectId: number, sortOrder: number): FunctionPanelButton => {
  // An id without an entry gives undefined fields instead of throwing; with no paymentType,
  // PanelButton then draws the button as an ordinary function.
  const { translation, paymentType, posIcon } = INVOICE_FUNCTION_BUTTONS[objectId] ?? {};
  const place = { objectId, sortOrder, buttonId: objectId, kbdLayoutId: 0, buttonKind: KeyboardButtonKind.function };
  return { ...place, displayText: '', itemText: translation, translateValue: true, icon: posIcon, paymentType };
};

/** For shops that have put nothing beside the products: the two ways in which most guests pay. */
const usualButtons = [payingWith(ActionButtonId.CashPayment, 1), payingWith(ActionButtonId.CardPayment, 2)];

/** Bill and products share a phone's screen, where the shop wants to see both. */
export function InvoiceFunctionPanel() {
  const styles = useStyles();
  const { isPicking, isSearching, search } = useInvoicePageContext((page) => ({
    isPicking: page.isBulkActionsActive,
    isSearching: page.isSearchDrawerOpen,
    search: page.setSearchDrawerOpen,
  }));
  const buttons = usePanelButtons(usualButtons);
  return (
    <>
      <div className={styles.half}>
        <InvoiceRowsContainer isCompactMode />
      </div>
      <div className={styles.half}>
        <MobileProductsTab isCompactMode />
      </div>
      {isPicking && <BulkRowActionsPanel />}
      <div className={styles.bar}>
        {!isPicking && (
          <FadedScroll horizontal fadeSize={15} containerStyle={styles.functions}>
            <div className={styles.row} data-testid="function-panel-scroll-view">
              {buttons.map((button) => (
                <PanelButton key={button.buttonId} button={button} small />
              ))}
            </div>
          </FadedScroll>
        )}
        <div className={styles.pay}>
          <CloseOrPayButton />
        </div>
      </div>
      <ProductSearchPanel open={isSearching} onClose={() => search(false)} />
    </>
  );
}
