import type { BonusDiscount } from '@/features/discounts/rules/bonusDiscount';
import { isForSpecificProducts } from '@/features/discounts/rules/validity';
import { relationKey } from '@/features/discounts/rules/window';
import type { BonusLevel, Discount, ProductDiscounts } from '@/features/discounts/types';
import type { InvoiceRow } from '@/features/invoice/types';

/** The part of what is paid that comes back as bonus: more on larger bills. */
export function bonusShare(discount: Discount, levels: readonly BonusLevel[], invoiceSum: number): number {
  const usual = { levelSum: 0, levelPercent: 100 - discount.discountValue };
  const reached = levels.reduce<Pick<BonusLevel, 'levelSum' | 'levelPercent'>>(
    (best, level) => (level.levelSum < invoiceSum && level.levelSum > best.levelSum ? level : best),
    usual,
  );
  return reached.levelPercent / 100;
}

interface Shop {
  discounts: readonly Discount[];
  productDiscounts: ProductDiscounts;
}

/** Only what costs money earns bonus, and what is reduced already only where both may go together. */
export function earnsBonus(row: InvoiceRow, bonus: BonusDiscount, { discounts, productDiscounts }: Shop): boolean {
  if (!row.discountPrice || row.paidWithBonusPoints) return false;
  const isRelated = Object.hasOwn(productDiscounts, relationKey(row.productId, bonus.discountId));
  if (isForSpecificProducts(bonus) && !isRelated) return false;
  const [first] = row.discounts ?? [];
  if (!first || first.discountId === bonus.discountId) return true;
  const discount = discounts.find(({ discountId }) => discountId === first.discountId);
  return !!bonus.validWith && !!discount?.validWith;
}
