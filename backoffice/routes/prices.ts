import type { Discount, PriceClass } from '@/features/discounts/types';
import type { Call, Routes } from '../call';
import { integer, Refusal, record, text } from '../call';
import { changed, changedByKey, changedGroups } from '../changes';

export interface ProductDiscount {
  rowId: number;
  productId: number;
  discountId: number;
  relationStart: string | null;
  relationEnd: string | null;
}

export interface BonusLevel {
  id: number;
  discountId: number;
  levelSum: number;
  levelPercent: number;
}

/** A code that gives a discount once. */
export interface DiscountCode {
  discountCode: string;
  discountId: number;
  /** The use that took it, and on which bill. */
  usage?: { rowId: number; invoiceNo: number };
}

declare module '../tables' {
  interface TableRows {
    discounts: Discount;
    productDiscounts: ProductDiscount;
    bonusLevels: BonusLevel;
    priceClasses: PriceClass;
    discountCodeRules: { id: number; [field: string]: unknown };
    discountCodeRuleProducts: { rowId: number; ruleId: number; productId: number };
    discountCodeRuleSalepoints: { rowId: number; ruleId: number };
    discountCodes: DiscountCode;
  }
}

function redeemCode({ tables, body }: Call) {
  const { discountCode, invoiceNo } = record(body);
  const code = tables.get('discountCodes', text(discountCode, 'discountCode'));
  if (!code) throw new Refusal(400, 'DiscountCode_NotFound', 'There is no such discount code');
  if (code.usage) throw new Refusal(400, 'DiscountCode_AlreadyUsed', 'This discount code was used before');
  const rowId = 1 + Math.max(0, ...tables.all('discountCodes').map(({ usage }) => usage?.rowId ?? 0));
  tables.put('discountCodes', code.discountCode, {
    ...code,
    usage: { rowId, invoiceNo: integer(invoiceNo, 'invoiceNo') },
  });
  return { rowId, discountCode: code.discountCode, discountId: code.discountId };
}

function giveCodeBack({ tables, params }: Call): void {
  const code = tables.all('discountCodes').find(({ usage }) => usage?.rowId === Number(params.rowId));
  if (code) tables.put('discountCodes', code.discountCode, { ...code, usage: undefined });
}

export const priceRoutes: Routes = {
  'GET Discounts': changed('discounts'),
  'GET Discounts/ProductDiscounts': changedByKey(
    'productDiscounts',
    ({ productId, discountId }) => `${productId}_${discountId}`,
  ),
  'GET BonusLevels': changedGroups('bonusLevels', ({ discountId }) => discountId),
  'GET SalePriceGroups/WithPrices': changedByKey('priceClasses', ({ salePriceGid }) => salePriceGid),
  'GET SalePriceGroups/Simple': ({ tables }) =>
    tables.all('priceClasses').map(({ salePriceGid, salePriceGroupName }) => ({
      value: salePriceGid,
      label: salePriceGroupName,
    })),
  'GET DiscountCodes/Rules': changed('discountCodeRules'),
  'GET DiscountCodes/Rules/Products': changedGroups('discountCodeRuleProducts', ({ ruleId }) => ruleId),
  'GET DiscountCodes/Rules/Salepoint': (call) =>
    Object.fromEntries(changed('discountCodeRuleSalepoints')(call).map(({ ruleId, rowId }) => [ruleId, rowId])),
  'POST DiscountCodes/Redeem': redeemCode,
  'DELETE DiscountCodes/Usages/:rowId': giveCodeBack,
};
