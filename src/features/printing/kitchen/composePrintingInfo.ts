import type { RootState } from '@/core/store/state';
import { sortBy } from '@/core/utils/lists';
import { numberToFixed, roundQuantity } from '@/core/utils/numbers';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { getKitchenProductName } from '@/features/catalog/rules/productNames';
import type { Product } from '@/features/catalog/types';
import { getRowSums } from '@/features/invoice/rules/sums';
import type { Keywords } from '../layout/keywords';
import { printableText } from '../layout/tokens';
import { nameOnRow, productKeywords } from '../receipt/productKeywords';
import { getRowSpecialWishForPrinter } from '../receipt/specialWish';
import { getRelevantKitchenPrinters } from './relevantPrinters';
import type { KitchenTicket, KitchenTicketRow, OrderedRow } from './types';

const FONT_OF_OWN_ROWS = '{HFontBU}';

function ticketRow(row: OrderedRow, product: Product, printQuantity: number, precision: number): KitchenTicketRow {
  const { plannedSum, finalSum } = getRowSums(row, precision);
  const name = getKitchenProductName(product);
  return {
    ...productKeywords(product),
    '{productName}': nameOnRow(name, row),
    '{printQuant}': printQuantity,
    '{rowQuant}': String(row.quantity),
    '{rowFeature}': getRowSpecialWishForPrinter(row),
    '{rowPrice}': numberToFixed(finalSum),
    '{disPrice}': numberToFixed(row.discountPrice),
    '{rowChange}': numberToFixed(finalSum - plannedSum),
    '{qntPlannPrice}': numberToFixed(plannedSum),
    '{plannPrice}': numberToFixed(row.plannedPrice),
    '{mealCourseRowFont}': FONT_OF_OWN_ROWS,
    mealCourse: row.mealCourse,
    kitchenName: printableText(name),
    row,
    printQuantity,
    measureUnit: product.measureUnit ?? '',
  };
}

/** How many of each product a course has; worth telling only where a product stands in several rows. */
function sumsOf(rows: readonly KitchenTicketRow[]): KitchenTicket['sumRows'] {
  const rowsByCourse: Record<number, Record<number, Keywords>> = {};
  let showSumBlock = false;
  for (const { row, printQuantity, kitchenName, ...keywords } of rows) {
    const course = rowsByCourse[row.mealCourse] ?? {};
    rowsByCourse[row.mealCourse] = course;
    const known = course[row.productId];
    if (known) showSumBlock = true;
    course[row.productId] = {
      '{sumProductName}': kitchenName,
      '{sumQuant}': roundQuantity(Number(known?.['{sumQuant}'] ?? 0) + printQuantity),
      '{sumProductUnit}': keywords['{productUnit}'],
    };
  }
  return { showSumBlock, rowsByCourse };
}

/**
 * What each kitchen printer gets of these rows: what it hasn't heard of yet, or their whole quantity. Rows copied from
 * another bill, as in credit bills, were cooked long ago.
 */
export function composePrintingInfo(
  state: RootState,
  rows: readonly OrderedRow[],
  useQuantity = false,
): KitchenTicket[] {
  const { products, productPrinters } = state.products;
  const { printersConfig, salePricePrecision } = state.config;
  const own = printersConfig.filter(({ fromCashPointId }) => fromCashPointId === selectCashpointId(state));
  return sortBy(own, 'kitchenPrinterId').flatMap((printer) => {
    const ticketRows = rows.flatMap((row) => {
      const product = products[row.productId];
      const quantity = roundQuantity(useQuantity ? row.quantity : row.toLogicPrinter);
      if (!product || quantity === 0 || row.originalDocRowId) return [];
      if (getRelevantKitchenPrinters(product, productPrinters, [printer]).length === 0) return [];
      return ticketRow(row, product, quantity, salePricePrecision);
    });
    if (ticketRows.length === 0) return [];
    return { printer, rows: ticketRows, sumRows: sumsOf(ticketRows) };
  });
}
