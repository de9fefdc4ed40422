import type { ThunkAction } from '@/core/store/thunk';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { handleEditRowsPriceClass } from '@/features/billing/ordering/operations/priceClass';
import { getClientReferenceNo } from '@/features/clients/rules/client';
import type { BusinessClient } from '@/features/clients/types';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { isPriceClassInForce } from '@/features/prices/operations/priceClassInForce';
import { selectDineMode } from '@/features/webOrders/selectors';

/** What was sold at the company's prices costs what it costs everybody who eats like these guests. */
const leavePriceList =
  (invoiceNo: number, salePriceGid: number): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const rows = selectInvoiceRows(state, invoiceNo).filter(({ priceClass }) => priceClass === salePriceGid);
    const dineMode = selectDineMode(state, selectInvoice(state, invoiceNo)?.invoiceDineMode ?? 0);
    const wanted = dineMode?.usableInCurrentSalePoint ? dineMode.salePriceGid : null;
    const target = wanted && dispatch(isPriceClassInForce(wanted)) ? wanted : null;
    dispatch(handleEditRowsPriceClass(target, rows, salePriceGid, true));
  };

/**
 * Puts another company on the bill, or none: its prices and its reference come with it, those of the one before go. A
 * company that only pays for its client brings neither.
 */
export const changeCompany =
  (invoiceNo: number, company: BusinessClient | null, paysForCard: number | null = null): ThunkAction =>
  (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    const former = invoice.own.company;
    const referenceNo = company && !paysForCard ? getClientReferenceNo(company) : '';
    const isFormers = !!former && !!invoice.referenceNo && getClientReferenceNo(former) === invoice.referenceNo;
    const reference = referenceNo || isFormers ? { referenceNo } : {};
    dispatch(changeInvoice({ transferClientId: company?.transferClientId ?? null, ...reference }, invoiceNo));
    const noted = company && paysForCard ? { ...company, salePriceGid: null, paysForCard } : (company ?? undefined);
    dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { company: noted } });
    const [before, now] = [former?.salePriceGid, noted?.salePriceGid];
    if (before && before !== now) dispatch(leavePriceList(invoiceNo, before));
    if (now) dispatch(handleEditRowsPriceClass(now, selectInvoiceRows(getState(), invoiceNo), null, true));
  };
