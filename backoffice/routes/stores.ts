import type { Call, Routes } from '../call';
import { integer, list, Refusal, record } from '../call';

/** A store room, with how much it has of each product. */
export interface StockRoom {
  storeId: number;
  storeName: string;
  stock: Record<number, number>;
}

export interface WriteOff {
  documentId: number;
  documentName: string;
  documentDate: string;
  storeId: number;
  vxUserId: number;
  comment: string | null;
  rows: { productId: number; quantity: number; comment: string | null }[];
}

declare module '../tables' {
  interface TableRows {
    stores: StockRoom;
    writeOffs: WriteOff;
  }
}

const stores = ({ tables }: Call) => tables.all('stores').map(({ storeId, storeName }) => ({ storeId, storeName }));

function stockOf({ tables, query }: Call) {
  const productId = integer(query.get('productId'), 'productId');
  return tables
    .all('stores')
    .filter(({ stock }) => stock[productId] !== undefined)
    .map(({ storeId, storeName, stock }) => ({ storeId, storeName, amountInStore: stock[productId] }));
}

function rowOf({ tables }: Call, value: unknown): WriteOff['rows'][number] {
  const { productId, quantity, comment } = record(value, 'row');
  const id = integer(productId, 'productId');
  if (typeof quantity !== 'number' || !(quantity > 0)) {
    throw new Refusal(400, 'WriteOff_QuantityInvalid', 'The quantity must be above 0');
  }
  if (!tables.get('products', id)) throw new Refusal(400, 'WriteOff_ProductUnknown', `There is no product ${id}`);
  return { productId: id, quantity, comment: typeof comment === 'string' ? comment : null };
}

/** Whatever comes is a new document: nothing tells a repeat from a second one. */
function writeOff(call: Call) {
  const { tables, now, body } = call;
  const { header, rows } = record(body);
  const { storeId, vxUserId, comment } = record(header, 'header');
  const store = tables.get('stores', integer(storeId, 'storeId'));
  if (!store) throw new Refusal(400, 'WriteOff_StoreUnknown', 'There is no such store');
  const written = list(rows, 'rows').map((row) => rowOf(call, row));
  const stock = { ...store.stock };
  for (const { productId, quantity } of written) stock[productId] = (stock[productId] ?? 0) - quantity;
  tables.put('stores', store.storeId, { ...store, stock });
  const documentId = tables.all('writeOffs').length + 1;
  const document: WriteOff = {
    documentId,
    documentName: `WO-${String(documentId).padStart(4, '0')}`,
    documentDate: new Date(now()).toISOString(),
    storeId: store.storeId,
    vxUserId: integer(vxUserId, 'vxUserId'),
    comment: typeof comment === 'string' ? comment : null,
    rows: written,
  };
  tables.put('writeOffs', documentId, document);
  return document;
}

export const storeRoutes: Routes = {
  'GET Stores': stores,
  'GET Stores/State': stockOf,
  'POST Stores/WriteOff': writeOff,
};
