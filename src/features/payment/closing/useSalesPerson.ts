/*
 * Proposes who is credited with a sale and writes that person to the bill's attributes. On mount
 * the hook puts the active waiter into the dialog's answers, then lets a person stored in the back
 * office replace him. The flag isSalesPersonAwaited ties the steps together: it is set while the
 * request is open, and creditSalesPerson writes nothing as long as it stands.
 */
import type { Dispatch, SetStateAction } from 'react';
import { useEffect } from 'react';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import {
  composeSalesPersonAttribute,
  composeSalesPersonName,
  getInvoiceAttributes,
  SALES_PERSON_ATTRIBUTE_CODE,
  setInvoiceAttributes,
} from '@/features/billing/operations/invoiceAttributes';
import { useSetting } from '@/features/config/useSetting';
import type { Invoice, SalesPerson } from '@/features/invoice/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { CloseAnswers } from './types';

const LONGEST_WAIT = 5000;

const storedPerson =
  (invoiceNo: number): ThunkAction<Promise<SalesPerson | null>> =>
  async (dispatch) => {
    // A failure or more than five seconds of waiting gives an empty list, which reads the same as
    // nobody stored, so the wait ends either way.
    const attributes = await withTimeLimit(LONGEST_WAIT, () =>
      dispatch(getInvoiceAttributes(invoiceNo, [SALES_PERSON_ATTRIBUTE_CODE])),
    ).catch(() => []);
    const stored = attributes.find(({ attributeCode }) => attributeCode === SALES_PERSON_ATTRIBUTE_CODE);
    // An id of 0 counts as nobody, just like a missing attribute; a missing name becomes empty
    // text.
    return stored?.intValue ? { vxUserId: stored.intValue, name: stored.textValue?.trim() ?? '' } : null;
  };

/** The waiter, unless the back office knows of somebody else; a choice by hand ends the wait. */
export function useSalesPerson(
  { invoiceNo, salesPerson }: Invoice,
  setAnswers: Dispatch<SetStateAction<CloseAnswers>>,
): void {
  const dispatch = useDispatch();
  const isAsked = useSetting('askSalesPersonOnClose');
  const isOnline = useSelector((state) => state.offline.online);
  const waiter = useSelector(selectActiveWaiter);
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the dialog opens
  useEffect(() => {
    // A person already on the bill came in with the first answers and is neither replaced nor
    // looked up.
    if (!isAsked || salesPerson) return;
    const own = waiter && {
      vxUserId: waiter.vxUserId,
      name: composeSalesPersonName(waiter.firstName, waiter.lastName),
    };
    setAnswers((held) => ({ ...held, salesPerson: own, isSalesPersonAwaited: isOnline }));
    // Offline there is nothing to wait for: the flag was set to false above, so the waiter stands
    // at once.
    if (!isOnline) return;
    // The flag is read when the answer arrives, not when the request was sent. If it has been
    // cleared meanwhile, the held answers are returned untouched and a late reply can't undo a
    // choice.
    void dispatch(storedPerson(invoiceNo)).then((stored) =>
      setAnswers((held) =>
        held.isSalesPersonAwaited
          ? { ...held, salesPerson: stored ?? held.salesPerson, isSalesPersonAwaited: false }
          : held,
      ),
    );
  }, []);
}

/** Queued when the bill has been let go: the back office must have it first. */
export const creditSalesPerson =
  (invoiceNo: number, { salesPerson, isSalesPersonAwaited }: CloseAnswers): ThunkAction =>
  (dispatch, getState) => {
    // While the wait is on, the waiter in the answers is only a proposal, and writing him could
    // replace the person stored there.
    if (!salesPerson || isSalesPersonAwaited) return;
    const userId = selectActiveWaiter(getState())?.vxUserId ?? 0;
    dispatch(setInvoiceAttributes(invoiceNo, userId, [composeSalesPersonAttribute(salesPerson)]));
  };
