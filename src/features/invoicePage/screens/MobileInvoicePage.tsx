/*
 * Lays out the invoice page for a phone: in compact mode just the function panel, otherwise the
 * bill's rows and the products as scenes taking turns, with the search panel and a bar below.
 * Which tab was chosen is local state, but whether the search is open lives in the page context,
 * so the bar's three choices write to two places. What is drawn follows from a derived value
 * rather than from the chosen tab, because the products scene may not exist.
 */
import type { ReactNode } from 'react';
import { Activity, useEffect, useState } from 'react';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { getProductKeyboards } from '@/features/catalog/keyboards/rules/levels';
import { useSetting } from '@/features/config/useSetting';
import { selectInvoice } from '@/features/invoice/selectors';
import { FunctionPanelView } from '../functions/FunctionPanelView';
import { InvoiceFunctionPanel } from '../functions/InvoiceFunctionPanel';
import { useInvoicePageContext } from '../pageContext';
import { BulkRowActionsPanel } from '../picking/BulkRowActionsPanel';
import { MobileProductsTab } from '../products/MobileProductsTab';
import { InvoiceRowsContainer } from '../rows/InvoiceRowsContainer';
import { ProductSearchPanel } from '../search/ProductSearchPanel';
import type { MobileTab } from './MobileTabs';
import { MobileTabs } from './MobileTabs';

const useStyles = makeThemedStyles(({ colors }) => ({
  page: {
    display: 'flex',
    flexDirection: 'column',
    flex: 1,
    minHeight: 0,
    background: colors.backgroundColors.body,
  },
  scene: { display: 'flex', flexDirection: 'column', flex: 1, minHeight: 0 },
}));

const selectHasProductPanel = ({ keyboards }: RootState): boolean =>
  getProductKeyboards(keyboards.keyboards).length > 0;

/** Keeps what was opened in it while another one is shown, but draws it only when it comes back. */
function Scene({ isShown, children }: { isShown: boolean; children: ReactNode }) {
  const styles = useStyles();
  return (
    <Activity mode={isShown ? 'visible' : 'hidden'}>
      <div className={styles.scene}>{children}</div>
    </Activity>
  );
}

/** A bill that comes from the back office opens on what is on it, a new one on what can be added. */
const firstTab = (invoiceNo: number): MobileTab =>
  selectInvoice(store.getState(), invoiceNo)?.own.synced ? 'invoice' : 'products';

function Tabs() {
  const { invoiceNo, isAsking, isPicking, isSearching, search } = useInvoicePageContext((page) => ({
    invoiceNo: page.invoiceNo,
    isAsking: page.dialogs.some(({ name }) => name === 'openingQuestions'),
    isPicking: page.isBulkActionsActive,
    isSearching: page.isSearchDrawerOpen,
    search: page.setSearchDrawerOpen,
  }));
  const hasProductPanel = useSelector(selectHasProductPanel);
  // The function form reads the store once, at the first render. If the bill becomes synced later,
  // the waiter stays on the tab already open.
  const [tab, setTab] = useState(() => firstTab(invoiceNo));
  // Without product keyboards a chosen 'products' is shown as 'invoice'. The tab itself is left
  // alone, so the products come to the front if keyboards arrive later.
  const shown = hasProductPanel ? tab : 'invoice';
  /** Where nothing can be picked it has to be found. */
  const [beginsWithSearch] = useState(tab !== shown);
  // The flag is fixed at the first render: a bill that is not synced starts on 'products', and
  // with no product keyboards that differs from the shown 'invoice', so it is true; a synced bill
  // gives false. The search waits while the opening questions are up, and the effect runs again
  // when they close.
  useEffect(() => {
    if (beginsWithSearch && !isAsking) search(true);
  }, [beginsWithSearch, isAsking, search]);
  return (
    <>
      <Scene isShown={shown === 'invoice'}>
        <InvoiceRowsContainer />
      </Scene>
      {hasProductPanel && (
        <Scene isShown={shown === 'products'}>
          <MobileProductsTab />
        </Scene>
      )}
      <ProductSearchPanel open={isSearching} onClose={() => search(false)} />
      {isPicking ? (
        <BulkRowActionsPanel />
      ) : (
        <>
          <FunctionPanelView />
          <MobileTabs
            activeTab={isSearching ? 'search' : shown}
            setActiveTab={(chosen) => (chosen === 'search' ? search(true) : setTab(chosen))}
            hasProductPanel={hasProductPanel}
          />
        </>
      )}
    </>
  );
}

/** On a phone the bill and the products take turns. */
export function MobileInvoicePage() {
  const styles = useStyles();
  const isCompact = useSetting('compactMode');
  return <main className={styles.page}>{isCompact ? <InvoiceFunctionPanel /> : <Tabs />}</main>;
}
