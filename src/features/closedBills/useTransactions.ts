/*
 * Loads closed bills page by page for one filter and user, and returns the list with functions to
 * reload it, go on, retry and swap a bill's payments. A load continues from the Found value it is
 * given: nothingYet leads to page 1, the current one to the page after it. The list starts over
 * when the filter object or the user id changes, and when the store's invoice headers stop holding
 * a closed bill.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useSelector } from '@/core/store/hooks';
import { latest } from '@/core/utils/latest';
import { getTransactions } from '@/features/billing/reversal/operations/closedInvoices';
import type { Transaction } from '@/features/billing/reversal/types';
import type { InvoicePayment } from '@/features/invoice/types';
import { selectCurrentUser } from '@/features/waiter/selectors';
import type { HistoryFilter } from './historyQuery';
import { mergeChangedPayments } from './payments/paymentChange';

const PAGE_SIZE = 20;

interface Found {
  bills: readonly Transaction[];
  page: number;
  hasNext: boolean;
}

/**
 * Page 0 makes the first request ask for page 1, because load adds one.
 */
const nothingYet: Found = { bills: [], page: 0, hasNext: true };

/** A bill that is closed between two pages pushes one that was listed already onto the next. */
const withPage = (before: readonly Transaction[], results: readonly Transaction[]): Transaction[] => {
  // With 7 and 6 listed and a next page of 6 and 5, the result is 7, 6, 5: the earlier copy keeps
  // its place.
  const known = new Set(before.map(({ invoiceNo }) => invoiceNo));
  return [...before, ...results.filter(({ invoiceNo }) => !known.has(invoiceNo))];
};

/** The closed bills that the filter finds, page after page. */
export function useTransactions(filter: HistoryFilter) {
  const vxUserId = useSelector((state) => selectCurrentUser(state).currentUser.vxUserId ?? 0);
  const [found, setFound] = useState<Found>(nothingYet);
  const [status, setStatus] = useState<'loading' | 'done' | 'failed'>('loading');
  const requests = useMemo(latest, []);

  const load = useCallback(
    async (before: Found): Promise<void> => {
      // Taken before the request and asked after it, so an answer or a failure that arrives once a
      // newer load has begun changes nothing.
      const isLatest = requests();
      setStatus('loading');
      try {
        const query = { ...filter, vxUserId, pageNumber: before.page + 1, pageSize: PAGE_SIZE };
        const { results, currentPage, hasNext } = await getTransactions(query);
        if (!isLatest()) return;
        // The page number in the answer decides: page 1 replaces the list, a later page is added
        // to the bills this load started from.
        const bills = currentPage === 1 ? withPage([], results) : withPage(before.bills, results);
        setFound({ bills, page: currentPage, hasNext });
        setStatus('done');
      } catch {
        if (isLatest()) setStatus('failed');
      }
    },
    [filter, vxUserId, requests],
  );
  useEffect(() => {
    // What another filter found is no answer to this one.
    setFound(nothingYet);
    // Passes nothingYet, not found: the reset above isn't visible in this render yet. Reading
    // found inside load would also make it a dependency, and each answer would then trigger this
    // effect again.
    void load(nothingYet);
  }, [load]);

  // Whoever has just closed a bill looks for it here, and the back office may have it a moment later.
  const isSending = useSelector(({ invoices }) => [...invoices.headers.values()].some(({ closed }) => closed));
  const wasSending = useRef(isSending);
  useEffect(() => {
    // Only the change from sending to not sending reloads. On the first render both values are
    // equal, so the effect above stays the only load.
    if (wasSending.current && !isSending) void load(nothingYet);
    wasSending.current = isSending;
  }, [isSending, load]);

  return {
    bills: found.bills,
    status,
    reload: () => load(nothingYet),
    // Waiting for 'done' keeps a scrolling list from asking for the same page twice.
    loadMore: () => (status === 'done' && found.hasNext ? load(found) : undefined),
    // A failed load leaves found as it was, so this asks for the same page again.
    retry: () => load(found),
    changePayments: (invoiceNo: number, payments: readonly InvoicePayment[]) =>
      setFound((now) => ({
        ...now,
        bills: now.bills.map((bill) =>
          bill.invoiceNo === invoiceNo ? { ...bill, payments: mergeChangedPayments(bill.payments, payments) } : bill,
        ),
      })),
  };
}
