import { groupBy } from '@/core/utils/lists';
import { roundQuantity } from '@/core/utils/numbers';
import type { Products } from '@/features/catalog/stateTypes';
import type { ServiceCharge } from '@/features/config/types';
import { isDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import type { MealCourse } from '../types';

export interface MealCourseOutGroup {
  /** 0 for what belongs to no course. */
  mealCourseId: number;
  mealCourseName: string;
  data: { productId: number; productName: string; quantity: number }[];
}

/** Nobody cooks the service charge, or what was taken back and stays on the bill by law. */
export const cookedRows = (rows: readonly InvoiceRow[], serviceCharge: ServiceCharge | null): InvoiceRow[] =>
  rows.filter(({ productId, rowStatus }) => productId !== serviceCharge?.productId && !isDeletedForFiscal(rowStatus));

/** What of a bill belongs to which course, in the order in which it is cooked. */
export function courseGroups(
  rows: readonly InvoiceRow[],
  courses: readonly MealCourse[],
  products: Products,
): MealCourseOutGroup[] {
  const nameOf = (id: number): string => {
    const known = courses.find(({ mealCourseId }) => mealCourseId === id)?.mealCourseName;
    return known ?? (id === 0 ? translate('labels.mealCourseOut.withoutMealCourse') : String(id));
  };
  return [...groupBy(rows, ({ mealCourse }) => mealCourse || 0)]
    .sort(([a], [b]) => a - b)
    .map(([mealCourseId, ofCourse]) => ({
      mealCourseId,
      mealCourseName: nameOf(mealCourseId),
      data: [...groupBy(ofCourse, ({ productId }) => productId)]
        .sort(([a], [b]) => a - b)
        .map(([productId, same]) => ({
          productId,
          productName: products[productId]?.productName ?? translate('labels.unknownProductNameLabel'),
          quantity: roundQuantity(same.reduce((sum, { quantity }) => sum + quantity, 0)),
        })),
    }));
}
