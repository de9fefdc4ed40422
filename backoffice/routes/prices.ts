import type { Discount, DiscountCodeRule, PriceClass } from '@/features/discounts/types';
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
  /** The bill and the rule that it was earned by. */
  earned?: { invoiceNo: number; ruleId: number };
}

/** What a rule's codes are worth, and how the receipt words it. */
interface CodeRule extends DiscountCodeRule {
  discountId: number;
  description: string;
}

declare module '../tables' {
  interface TableRows {
    discounts: Discount;
    productDiscounts: ProductDiscount;
    bonusLevels: BonusLevel;
    priceClasses: PriceClass;
    discountCodeRules: CodeRule;
    discountCodeRuleProducts: { rowId: number; ruleId: number; productId: number };
    discountCodeRuleSalepoints: { rowId: number; ruleId: number };
    discountCodes: DiscountCode;
  }
}

function redeemCode({ tables, body }: Call) {
  const { discountCode, invoiceNo } = record(body);
  const code = tables.get('discountCodes', text(discountCode, 'discountCode'));
  if (!code) throw new Refusal(400, 'DiscountCode_DiscountCodeNotFound', 'There is no such discount code');
  if (code.usage) throw new Refusal(400, 'DiscountCode_DiscountCodeUsed', 'This discount code was used before');
  const rowId = 1 + Math.max(0, ...tables.all('discountCodes').map(({ usage }) => usage?.rowId ?? 0));
  tables.put('discountCodes', code.discountCode, {
    ...code,
    usage: { rowId, invoiceNo: integer(invoiceNo, 'invoiceNo') },
  });
  return { rowId, discountCode: code.discountCode, discountId: code.discountId };
}

function giveCodeBack({ tables, params }: Call): void {
  const code = tables.all('discountCodes').find(({ usage }) => usage?.rowId === Number(params.rowId));
  if (!code) throw new Refusal(404, 'DiscountCodeUsage_NotFound', 'This discount code is not in use');
  tables.put('discountCodes', code.discountCode, { ...code, usage: undefined });
}

/** Asked again for the same bill, it gives the codes that the bill has. */
function generateCodes({ tables, body }: Call) {
  const { invoiceNo: asked, ruleToQuantityDict } = record(body);
  const invoiceNo = integer(asked, 'invoiceNo');
  const codes = () => tables.all('discountCodes').filter(({ earned }) => earned?.invoiceNo === invoiceNo);
  if (codes().length === 0) {
    for (const [ruleId, quantity] of Object.entries(record(ruleToQuantityDict))) {
      const rule = tables.get('discountCodeRules', Number(ruleId));
      if (!rule) throw new Refusal(400, 'DiscountCodeRule_NotFound', 'There is no such rule');
      for (let count = 1; count <= integer(quantity, 'quantity'); count += 1) {
        const discountCode = `${invoiceNo}-${rule.id}-${count}`;
        const earned = { invoiceNo, ruleId: rule.id };
        tables.put('discountCodes', discountCode, { discountCode, discountId: rule.discountId, earned });
      }
    }
  }
  return codes().map(({ discountCode, earned }) => ({
    discountCode,
    discountRuleDescription: tables.get('discountCodeRules', earned?.ruleId ?? 0)?.description,
    discountPeriod: null,
  }));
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
  'POST DiscountCodes/GenerateDiscountCodes': generateCodes,
  'POST DiscountCodes/Redeem': redeemCode,
  'DELETE DiscountCodes/Usages/:rowId': giveCodeBack,
};
