/*
 * Works out a points payment from the bill, the client's card and one piece of local state, the
 * cashier's choice. Rows that are or can be paid with points form one list, and the chosen ones
 * give the points used. These are held against what the card has left after the client's other
 * bills, which decides what can still be ticked and confirmed. Nothing is written to the bill
 * here: toggle stores a new choice, and the caller passes the chosen ids on.
 */
import { useEffect, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { emptyList } from '@/core/constants/empty';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { cardOfInvoice } from '@/features/clients/rules/client';
import { findValidBonusDiscountForPointsPayment } from '@/features/discounts/operations/bonusPoints';
import {
  getRedeemableInvoiceRows,
  getRowBonusPointCost,
  getRowMonetaryValueForBonusPoints,
  isRowPaidWithBonusPoints,
  sumBonusPointsForRowIds,
  sumMonetaryValueForRowIds,
} from '@/features/discounts/rules/bonusPoints';
import { selectPointValues } from '@/features/discounts/selectors';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { readCardAgain } from '../waysOfPaying';
import { selectPointsSpentElsewhere } from './pointsOfClient';

export interface PointsRow {
  row: InvoiceRow;
  points: number;
  /** What it would cost in money. */
  value: number;
  isChosen: boolean;
  /** Too dear, or nobody can tell whether the points are still there. */
  isOutOfReach: boolean;
}

/** Which rows the client pays with points: those that are paid so already, until the cashier chooses others. */
export function usePointsChoice(invoice: Invoice) {
  const dispatch = useDispatch();
  const { invoiceNo, clientCardId } = invoice;
  // Some may have been spent since the client came.
  useEffect(() => void dispatch(readCardAgain({ invoiceNo, clientCardId })), [dispatch, invoiceNo, clientCardId]);

  const rows = useSelector((state) => selectInvoiceRows(state, invoiceNo));
  // With shallowEqual, a new object that holds the same entries causes no further render.
  const values = useSelector(selectPointValues, shallowEqual);
  const discounts = useSelector((state) => state.discounts);
  const isOnline = useSelector((state) => state.offline.online);
  const card = useSelector((state) => cardOfInvoice(state.clientCards.selectedClient, invoice));
  const elsewhere = useSelector((state) => selectPointsSpentElsewhere(state, clientCardId ?? 0, invoiceNo));
  const redeemable = getRedeemableInvoiceRows(rows, values);
  // What was paid with points stays in sight, also once its product costs none any more.
  const listed = rows.filter((row) => isRowPaidWithBonusPoints(row) || redeemable.includes(row));
  const paid = listed.filter(isRowPaidWithBonusPoints).map(({ rowId }) => rowId);

  // A choice is valid only for the paid rows it was made against. With rows 4 and 7 paid it is
  // marked "4,7"; if row 9 becomes paid as well, the mark no longer matches and the choice gives
  // way to what is paid now.
  const [choice, setChoice] = useState<{ rowIds: readonly number[]; of: string }>({ rowIds: emptyList, of: '' });
  const nowPaid = paid.join();
  const chosen = choice.of === nowPaid ? choice.rowIds : paid;
  // With 30 points on the card and 40 spent on other bills this gives 0, not -10. Without a card
  // it is 0 too.
  const balance = Math.max(0, (card?.bonusPointsBalance ?? 0) - elsewhere);
  const used = sumBonusPointsForRowIds(chosen, listed, values);
  const hasDiscount = !!card && !!findValidBonusDiscountForPointsPayment(card, redeemable, discounts, new Date());
  // Order doesn't matter: with 4 and 7 paid, choosing 7 and then 4 is no change, so there is
  // nothing to confirm.
  const isChanged = chosen.length !== paid.length || chosen.some((rowId) => !paid.includes(rowId));

  return {
    balance,
    used,
    value: sumMonetaryValueForRowIds(chosen, listed),
    chosen,
    hasDiscount,
    canConfirm: isChanged && (chosen.length === 0 || (hasDiscount && used <= balance)),
    rows: listed.map((row): PointsRow => {
      // With a balance of 100 and 70 used, an unchosen row for 30 can still be ticked and one for
      // 40 can't. Offline, only rows that are paid already can be ticked again.
      const points = getRowBonusPointCost(row, values);
      const isChosen = chosen.includes(row.rowId);
      return {
        row,
        points,
        value: getRowMonetaryValueForBonusPoints(row),
        isChosen,
        isOutOfReach: !isChosen && ((!isOnline && !paid.includes(row.rowId)) || points > balance - used),
      };
    }),
    toggle({ row: { rowId }, isChosen }: PointsRow) {
      // The first press starts from the paid rows, so the stored choice is the full set and not a
      // list of changes.
      const rowIds = isChosen ? chosen.filter((each) => each !== rowId) : [...chosen, rowId];
      setChoice({ rowIds, of: nowPaid });
    },
  };
}
