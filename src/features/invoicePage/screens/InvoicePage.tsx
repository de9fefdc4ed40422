import { useEffect, useLayoutEffect, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useBackHandler } from '@/components/hooks/useBackHandler';
import { useLatest } from '@/components/hooks/useLatest';
import { shieldPage } from '@/components/press/shield';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { backgroundWorker } from '@/core/backgroundWorker';
import { provideService } from '@/core/services';
import { FollowingPaint } from '@/core/store/FollowingPaint';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import { isAshburnDevice } from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';
import { isEndedElsewhere } from '@/features/invoice/rules/stored';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { selectMayLeaveOpen } from '@/features/openInvoices/selectors';
import { useShownPayment } from '@/features/payment/entry/shownPayment';
import { selectIsCharging } from '@/features/payment/selectors';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { useAdyenCardReaderPreparation } from '@/features/terminals/sdk/cardReader/hooks';
import { InvoiceRowDetailsDrawer } from '../details/InvoiceRowDetailsDrawer';
import { InvoiceActionsDrawer } from '../functions/InvoiceActionsDrawer';
import { InvoicePageHeader } from '../header/InvoicePageHeader';
import { watchQuantityLimits } from '../limits/operations/watchLimits';
import { getPromptQueue } from '../limits/prompts';
import { createInvoicePage } from '../page/createInvoicePage';
import { letGoOfAll } from '../page/operations/leave';
import { openingChoices } from '../page/operations/openingChoices';
import type { Way } from '../page/route';
import { invoicePath, onlyOnce } from '../page/route';
import { useInvoiceOpening } from '../page/useInvoiceOpening';
import type { InvoicePageStore } from '../pageContext';
import { InvoicePageContext } from '../pageContext';
import { useClientCards } from '../scanning/useClientCards';
import { useProductScans } from '../scanning/useProductScans';
import { ProductSearchBar } from '../search/ProductSearchBar';
import type { DialogName } from '../types';
import { useInvoiceNo } from '../useCurrentInvoice';
import { InvoiceModalsContainer } from './InvoiceModalsContainer';
import { InvoicePageLayout } from './InvoicePageLayout';
import { MobileInvoicePage } from './MobileInvoicePage';

const BILLS = '/postLogin/bills';

const useStyles = makeThemedStyles(({ colors }) => ({
  page: { display: 'flex', flexDirection: 'column', height: '100%', background: colors.backgroundColors.body },
}));

/** The page's operations outlive its drawings, so they take the way that holds when they go. */
function useWay(): Way {
  const navigate = useNavigate();
  const isFirst = useLocation().key === 'default';
  const latest = useLatest<Omit<Way, 'isLeft'>>({
    back: () => void (isFirst ? navigate(BILLS, { replace: true }) : navigate(-1)),
    replaceWith: (path) => void navigate(path, { replace: true }),
  });
  const [way] = useState(() =>
    onlyOnce({
      back: () => latest.current.back(),
      replaceWith: (path) => latest.current.replaceWith(path),
    }),
  );
  return way;
}

/** The change is still to be given back, or a camera of another app looks for a client's card. */
const STAYS_FOR: ReadonlySet<DialogName> = new Set(['paymentComplete', 'clients', 'readClientCard']);

/** A handheld's back key, and its going to the background, leave the bill as the waiter would. */
function useDeviceExits(page: InvoicePageStore): void {
  const { invoiceNo, onCloseInvoice } = page.getState();
  const [goBack] = useState(() => () => {
    const state = store.getState();
    if (selectMayLeaveOpen(state) || selectInvoiceRows(state, invoiceNo).length === 0) onCloseInvoice();
    return true;
  });
  useBackHandler(goBack);
  useEffect(() => {
    backgroundWorker.subscribeToAppStateChange('openInvoice', (appState) => {
      const state = store.getState();
      const isPaying =
        askingForMoney().isRunning() ||
        state.payment.root.paymentType !== null ||
        page.getState().dialogs.some(({ name }) => STAYS_FOR.has(name));
      // There the maker's own app comes to the front for each payment and each paper.
      const stays = isPaying || selectDevices(state).some(isAshburnDevice);
      if (appState !== 'active' && !stays) onCloseInvoice();
    });
    return () => backgroundWorker.unsubscribeFromAppStateChange('openInvoice');
  }, [page, onCloseInvoice]);
}

/**
 * A pause, or a till that is left alone, leads the waiter off the page: the others must find the bill free then, too. Who
 * logs out is led away once more, for nobody works here any longer.
 */
function useForcedExit(invoiceNo: number, way: Way): void {
  useEffect(() => {
    let isLeft = false;
    return provideService('leaveInvoicePage', (path) => {
      if (isLeft) return;
      isLeft = true;
      store.dispatch(letGoOfAll(invoiceNo));
      way.replaceWith(path);
    });
  }, [invoiceNo, way]);
}

/** The bill may turn out to need another number: then the page is that bill's, unless something would go on with the old. */
function useNewNumber(page: InvoicePageStore, way: Way): void {
  useEffect(() => {
    const takeBack = [
      provideService('showInvoiceAs', (invoiceNo) => way.replaceWith(invoicePath(invoiceNo))),
      provideService('isInvoicePageBusy', () => {
        const isAsking = page.getState().dialogs.length > 0 || getPromptQueue().length > 0;
        return isAsking || selectIsCharging(store.getState());
      }),
    ];
    return () => {
      for (const take of takeBack) take();
    };
  }, [page, way]);
}

/** The bill may end elsewhere: then nothing is left to show. */
function useMissingInvoice(page: InvoicePageStore, way: Way): void {
  const { invoiceNo, onCloseInvoice } = page.getState();
  const isMissing = useSelector((state) => {
    const invoice = selectInvoice(state, invoiceNo);
    return !invoice || isEndedElsewhere(invoice);
  });
  useEffect(() => {
    if (isMissing) onCloseInvoice();
  }, [isMissing, onCloseInvoice]);
  // A finger on its way to a product would open the bill that stands there then.
  useLayoutEffect(() => (isMissing && !way.isLeft() ? shieldPage : undefined), [isMissing, way]);
}

/** The guest has paid without anybody looking, such as when a hotel answers late: then the bill ends as any other. */
function useLatePayments(page: InvoicePageStore): void {
  const [payer] = useState(() => {
    const { invoiceNo, confirmPayment } = page.getState();
    return { invoiceNo, confirmPayment };
  });
  useShownPayment(payer);
}

function useQuantityLimits(invoiceNo: number): void {
  const areOn = useSelector((state) => !!state.cashpoint.salePointAttributes.product_limits_enabled?.booleanValue);
  useEffect(() => (areOn ? watchQuantityLimits(invoiceNo) : undefined), [areOn, invoiceNo]);
}

function OpenInvoice({ invoiceNo }: { invoiceNo: number }) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const way = useWay();
  const [page] = useState(() => createInvoicePage(invoiceNo, store.dispatch(openingChoices(invoiceNo)), way));
  useInvoiceOpening(page);
  useDeviceExits(page);
  useForcedExit(invoiceNo, way);
  useNewNumber(page, way);
  useMissingInvoice(page, way);
  useLatePayments(page);
  useQuantityLimits(invoiceNo);
  useAdyenCardReaderPreparation();
  const clientCards = useClientCards(page);
  useProductScans(page, clientCards);
  return (
    <InvoicePageContext value={page}>
      <div className={styles.page} data-testid={isMobile ? 'mobileInvoicePage' : 'tabletInvoicePage'}>
        <FollowingPaint>
          <InvoicePageHeader />
        </FollowingPaint>
        {isMobile ? <MobileInvoicePage /> : <InvoicePageLayout />}
      </div>
      <InvoiceActionsDrawer />
      {!isMobile && <ProductSearchBar />}
      <InvoiceRowDetailsDrawer />
      <InvoiceModalsContainer />
      {clientCards.question}
    </InvoicePageContext>
  );
}

/** Where a waiter fills a bill. The next bill gets a page of its own: nothing chosen for one guest holds for the next. */
export function InvoicePage() {
  const invoiceNo = useInvoiceNo() ?? 0;
  return <OpenInvoice key={invoiceNo} invoiceNo={invoiceNo} />;
}
