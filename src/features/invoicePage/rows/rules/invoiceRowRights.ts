import { CREDIT_BILL, SERVICE_CARD_BUY } from '@/core/constants/codes';
import { ModuleId } from '@/core/constants/moduleIds';
import { getModule } from '@/core/utils/config';
import type { FeatureModule } from '@/features/config/types';
import * as status from '@/features/invoice/rules/rowStatus';
import { isUsedGiftCard } from '@/features/invoice/rules/rows';
import { isInvoiceLockedForEdit } from '@/features/invoice/rules/tableInvoices';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { UserRights } from '@/features/users/types';

/** What the shop has set for the rows of its bills. */
export interface RowRules {
  /** The parts of a row that guests share can be changed by themselves. */
  mayChangeSplits: boolean;
  serviceTaxProductId: number | undefined;
}

/** Rights that the back office knows by number. */
const CHANGE_ORDERED = 130;
const CHANGE_SENT_TO_BACK = 158;

const isFixedSplit = ({ rowStatus }: InvoiceRow, rules: RowRules): boolean =>
  status.isSplit(rowStatus) && !rules.mayChangeSplits;

const isServiceCardSale = ({ serviceUse }: InvoiceRow): boolean => serviceUse === SERVICE_CARD_BUY;

/** The guest was shown this row. */
const isFixedByTempBill = ({ rowStatus }: InvoiceRow, rights: UserRights): boolean =>
  status.isPrinted(rowStatus) && !rights.BillEditingAfterTempBill;

const isFixedAtBack = ({ rowStatus }: InvoiceRow, rights: UserRights): boolean =>
  status.isSentToBack(rowStatus) && !rights[CHANGE_SENT_TO_BACK];

/** Nobody changes these, whatever their rights. */
const isFixed = (row: InvoiceRow, rules: RowRules): boolean =>
  status.isDeletedForFiscal(row.rowStatus) ||
  status.isTare(row.rowStatus) ||
  status.isPaid(row.rowStatus) ||
  isFixedSplit(row, rules);

const isFixedReturn = ({ originalDocRowId, hasSides, minQuantity, quantity }: InvoiceRow): boolean =>
  !!originalDocRowId && (!!hasSides || (minQuantity != null && quantity <= minQuantity));

/** What may be done to a row of a bill. Every control that changes one asks here first. */
export const invoiceRowRights = {
  canDeleteRow(row: InvoiceRow, rights: UserRights, rules: RowRules, hasKitchenPrinter = false): boolean {
    const { quantity, toLogicPrinter } = row;
    const isOrdered = hasKitchenPrinter && quantity !== (toLogicPrinter ?? 0);
    if (isFixed(row, rules) || isFixedByTempBill(row, rights) || isFixedAtBack(row, rights)) return false;
    if (isOrdered && !rights[CHANGE_ORDERED]) return false;
    return !!rights.DeleteAllRows || (!!rights.DeleteOnlyLastRow && status.isLastRow(row.rowStatus));
  },

  canDecreaseQuantity(
    row: InvoiceRow,
    rights: UserRights,
    rules: RowRules,
    hasKitchenPrinter = false,
    modules: readonly FeatureModule[] = [],
  ): boolean {
    const { quantity, toLogicPrinter, rowStatus, originalDocRowId } = row;
    const isBelowOne = !originalDocRowId && quantity < 1;
    const isWhollyOrdered = hasKitchenPrinter && !toLogicPrinter && quantity !== 0;
    if (isFixed(row, rules) || isServiceCardSale(row) || row.masterRowId) return false;
    if (status.isQuantityDecreaseForbidden(rowStatus) || isFixedReturn(row)) return false;
    if (isFixedByTempBill(row, rights) || isFixedAtBack(row, rights)) return false;
    if (isWhollyOrdered && !rights[CHANGE_ORDERED]) return false;
    if (isBelowOne && (!rights.MinusSell || getModule(modules, ModuleId.zatca).active)) return false;
    return !!rights.ChangeAllRows || (!!rights.DecreaseQuantityOnlyOnLastRow && status.isLastRow(rowStatus));
  },

  /** More may always be sold, also after the guest saw the bill. */
  canIncreaseQuantity(row: InvoiceRow, rules: RowRules): boolean {
    const isFixedReturnRow = !!row.originalDocRowId && (!!row.hasSides || row.quantity >= 0);
    if (isFixed(row, rules) || isServiceCardSale(row) || row.masterRowId || isFixedReturnRow) return false;
    return !status.isQuantityIncreaseForbidden(row.rowStatus);
  },

  canSplitRow(invoice: Invoice, row: InvoiceRow, rules: RowRules): boolean {
    const isServiceTax = row.productId === rules.serviceTaxProductId;
    if (isFixed(row, rules) || isServiceCardSale(row) || row.masterRowId || isServiceTax) return false;
    return !isInvoiceLockedForEdit(invoice) && invoice.invoiceMode !== CREDIT_BILL && row.quantity > 0;
  },

  canOverridePrice(invoice: Invoice, row: InvoiceRow, rights: UserRights): boolean {
    const { rowStatus, masterRowId } = row;
    if (isInvoiceLockedForEdit(invoice) || invoice.invoiceMode === CREDIT_BILL || masterRowId) return false;
    if (isUsedGiftCard(row)) return false;
    const { isDeletedForFiscal, isPaid, isTare, isPrinted, isSplit } = status;
    const isSettled = [isDeletedForFiscal, isPaid, isTare, isPrinted, isSplit].some((test) => test(rowStatus));
    return !isSettled && !!rights.NewPrice;
  },

  canRemoveRowSideDish(invoice: Invoice, side: InvoiceRow, rules: RowRules, rights: UserRights): boolean {
    if (isServiceCardSale(side) || isInvoiceLockedForEdit(invoice)) return false;
    return invoiceRowRights.canDeleteRow(side, rights, rules);
  },
};
