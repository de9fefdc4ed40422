import { MODIFIER_EXTRA_TYPE } from '@/core/constants/codes';
import { getModifiersByIds } from '@/features/catalog/rules/modifierItems';
import type { ProductsState } from '@/features/catalog/stateTypes';
import type { ModifierGroup } from '@/features/catalog/types';
import { isUsedGiftCard } from '@/features/invoice/rules/rows';
import type { InvoiceRow } from '@/features/invoice/types';
import type { PlainTranslationKey } from '@/translations/key';
import type { IssuedVoucher } from '../types';
import { hasExpired, isNotValidYet } from './validity';

type Catalogue = Pick<ProductsState, 'products' | 'modifiers' | 'productModifierRelations'>;

/** What goes with a ticket. */
export const groupsOfTicket = (
  { productId }: Pick<IssuedVoucher, 'productId'>,
  { modifiers, productModifierRelations }: Catalogue,
): ModifierGroup[] => getModifiersByIds(productModifierRelations[productId ?? 0] ?? [], modifiers);

/** What may be chosen with a ticket. What belongs to it was paid with it, but for one that has money of its own to pay by. */
export function withIncluded(
  offered: readonly ModifierGroup[],
  ticket: IssuedVoucher,
  catalogue: Catalogue,
): readonly ModifierGroup[] {
  if (ticket.remainingValue) return offered;
  const included = new Set(groupsOfTicket(ticket, catalogue).map(({ id }) => id));
  return offered.map((group) =>
    included.has(group.id) ? { ...group, data: group.data?.map((item) => ({ ...item, price: 0 })) } : group,
  );
}

/** The same for a row of a bill. With a used ticket the guest may choose later, and pays no more for that. */
export const offeredWith = (
  row: InvoiceRow,
  offered: readonly ModifierGroup[],
  catalogue: Catalogue,
): readonly ModifierGroup[] =>
  isUsedGiftCard(row) ? withIncluded(offered, { ...row, remainingValue: row.discountPrice }, catalogue) : offered;

const countSides = (groups: readonly ModifierGroup[]): number =>
  groups
    .filter(({ type }) => type === MODIFIER_EXTRA_TYPE)
    .reduce((count, { modifierRows }) => count + (modifierRows?.length ?? 0), 0);

/** Why somebody isn't let in with it. Nobody chooses anything at the entrance, so a ticket includes one thing at most. */
export function refusalOfTicket(ticket: IssuedVoucher | null, catalogue: Catalogue): PlainTranslationKey | null {
  if (!ticket) return 'labels.voucher.voucherNotFound3';
  if (isNotValidYet(ticket)) return 'labels.voucher.notValidYetAlt';
  if (hasExpired(ticket)) return 'labels.voucher.expiredVoucherAlt';
  if (!catalogue.products[ticket.productId ?? 0]) return 'labels.voucher.voucherProductDataMissingAlt';
  if (!ticket.hasSides) return 'labels.voucher.moneyVoucherErr';
  if (ticket.useTimes != null && ticket.useTimes <= 0) return 'labels.voucher.outOfUsagesAlt';
  return countSides(groupsOfTicket(ticket, catalogue)) > 1 ? 'labels.voucher.tooManySides' : null;
}
