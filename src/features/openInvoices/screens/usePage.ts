/*
 * Supplies the actions of the screen and makes sure it is left only once. Opening a bill,
 * beginning one and merging all end in openInvoice, which sets a flag before it navigates.
 */
import { useMemo, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { useDispatch } from '@/core/store/hooks';
import type { Place } from '@/features/billing/regrouping/operations/moveInvoice';
import { mergeSelected } from '../operations/mergeSelected';
import { newInvoice } from '../operations/newInvoice';
import type { OpenInvoicesPage } from '../pageContext';
import { createSelection } from '../pageContext';

interface Page extends OpenInvoicesPage {
  /** Whether it came to one; nothing while another is on its way. */
  createNewInvoice: (place: Place) => Promise<boolean | undefined>;
  merge: () => void;
  closeStatistics: () => void;
}

/** What happens on the screen of open bills. It is left once: a second press neither opens nor begins another bill. */
export function usePage(): { page: Page; statisticsInvoiceNo: number | null } {
  const dispatch = useDispatch();
  const navigate = useNavigate();
  // A ref rather than state, because a second press must see it at once, before any render.
  const isLeft = useRef(false);
  const { run } = useRunGuard();
  const [statisticsInvoiceNo, openStatistics] = useState<number | null>(null);
  // The selection is created in here too, so a new page object would also mean a fresh selection.
  // The dependencies have to stay stable.
  const page = useMemo(() => {
    const selection = createSelection();
    const openInvoice = (invoiceNo: number): void => {
      if (isLeft.current) return;
      isLeft.current = true;
      void navigate(`/invoice/${invoiceNo}`);
    };
    const openWhatComesOf = (begin: () => Promise<number | undefined>): Promise<boolean | undefined> =>
      run(async () => {
        // If the screen is already left, begin isn't called and no further bill comes about.
        const invoiceNo = isLeft.current ? undefined : await begin();
        if (invoiceNo !== undefined) openInvoice(invoiceNo);
        // True if begin gave a number, say 57, and that bill was opened; false if it gave
        // undefined and the user stays.
        return isLeft.current;
      });
    return {
      selection,
      openInvoice,
      openStatistics,
      closeStatistics: () => openStatistics(null),
      createNewInvoice: (place: Place) => openWhatComesOf(() => dispatch(newInvoice(place))),
      merge: () => openWhatComesOf(() => dispatch(mergeSelected(selection.getState().selected))),
    };
  }, [dispatch, navigate, run]);
  return { page, statisticsInvoiceNo };
}
