import type { Barcode, ModifierGroup, Product, ProductGroup, ProductPrinter } from '@/features/catalog/types';
import type { Call, Routes } from '../call';
import { Answer, integer, list, record } from '../call';
import { changed, changedByKey, changedGroups } from '../changes';

export interface ProductAttribute {
  attributeId: number;
  attributeCode: string;
  productId: number;
  intValue?: number | null;
  booleanValue?: boolean | null;
}

/** How many of a product may still be sold, on all cashpoints together. */
export interface QuantityLimit {
  productId: number;
  availableQuantity: number;
}

declare module '../tables' {
  interface TableRows {
    products: Product;
    productGroups: ProductGroup;
    productGroupPrinters: ProductPrinter;
    modifiers: ModifierGroup;
    /** A modifier group offered with a product; with every product where none is named. */
    modifierRelations: { uniqueid2: number; productid: number | null };
    barcodes: Barcode;
    productAttributes: ProductAttribute;
    tareOptions: { tareId: number; tareName: string; weight: number; translations: Record<string, string> };
    bonusPointsPromotions: { productId: number; pointsEarned: number; pointsCost: number };
    quantityLimits: QuantityLimit;
  }
}

const changedRelations = changedGroups('modifierRelations', ({ productid }) => productid ?? 'notProductRelated');

const modifierRelations = (call: Call): Record<string, number[]> =>
  Object.fromEntries(
    Object.entries(changedRelations(call)).map(([product, rows]) => [product, rows.map(({ uniqueid2 }) => uniqueid2)]),
  );

const limitAnswer = ({ tables }: Call, limit: QuantityLimit) => ({
  ...limit,
  productName: tables.get('products', limit.productId)?.productName ?? '',
});

function adjustLimit({ tables, body }: Call): void {
  const { productId, quantityChange } = record(body);
  const limit = tables.get('quantityLimits', integer(productId, 'productId'));
  if (!limit) return;
  const availableQuantity = Math.round((limit.availableQuantity + Number(quantityChange)) * 1000) / 1000;
  tables.put('quantityLimits', limit.productId, { ...limit, availableQuantity });
}

function setLimits(call: Call) {
  const { productIds, availableQuantity } = record(call.body);
  return list(productIds, 'productIds').map((id) => {
    const productId = integer(id, 'productIds');
    const limit = { productId, availableQuantity: Number(availableQuantity) };
    return limitAnswer(call, call.tables.put('quantityLimits', productId, limit));
  });
}

export const catalogRoutes: Routes = {
  // The one list that comes without an envelope.
  'GET v2/Products': (call) => new Answer(changed('products')(call)),
  'GET ProductGroups': changed('productGroups'),
  'GET ProductGroups/Printers': changed('productGroupPrinters'),
  'GET ProductModifiers': changedByKey('modifiers', ({ id }) => id),
  'GET ProductModifiers/Relations': modifierRelations,
  'GET Products/TareOptions': ({ tables }) => tables.all('tareOptions'),
  'GET Products/Attributes': changedGroups('productAttributes', ({ productId }) => productId),
  'GET Products/BarCodes': changedByKey('barcodes', ({ uniqueText }) => uniqueText),
  'GET BonusPointsPromotions': changedByKey('bonusPointsPromotions', ({ productId }) => productId),
  'GET ProductQuantityLimits': (call) => call.tables.all('quantityLimits').map((limit) => limitAnswer(call, limit)),
  'GET ProductQuantityLimits/:productId': (call) => {
    const limit = call.tables.get('quantityLimits', integer(call.params.productId, 'productId'));
    return limit && limitAnswer(call, limit);
  },
  'POST ProductQuantityLimits/Adjust': adjustLimit,
  'POST ProductQuantityLimits/BulkAddOrUpdate': setLimits,
  'POST ProductQuantityLimits/BulkDelete': ({ tables, body }) => {
    for (const id of list(record(body).productIds, 'productIds')) tables.remove('quantityLimits', integer(id, 'id'));
    return true;
  },
};
