/*
 * Serves what a till needs to know of the dining room: tables, plans and what stands on them, dine
 * modes, courses, invoice features and special wishes. Plain lists go through the helpers from
 * changes, while tables and courses are also narrowed to the sale point of the asking cashpoint.
 * Calling courses is the one write here: it stores a time by bill and course, which the ToKitchen
 * route reads back for one bill.
 */
import type { Call, Routes } from '../call';
import { integer, list, record, text } from '../call';
import { salepointOf } from '../cashpoints';
import { changed, changedByKey, changedGroups } from '../changes';

export interface FloorPlan {
  planId: number;
  planName: string;
  planWidth: number;
  planHeight: number;
  imageId: number | null;
  orderNo: number;
}

/** A table, or a piece of furniture, as it stands on a plan. */
export interface Placement {
  id: number;
  planId: number;
  tableId: number | null;
  tableName: string;
  typeId: number;
  posX: number;
  posY: number;
  width: number;
  height: number;
  color: string;
  chairsTop: number;
  chairsRight: number;
  chairsBottom: number;
  chairsLeft: number;
  imageId: number | null;
}

export interface DineMode {
  dineModeId: number;
  dineModeName: string;
  orderType: number;
  active: boolean;
  disableServiceCharge: boolean;
  usableInCurrentSalePoint: boolean;
}

/**
 * Merges these rows into the shared TableRows interface, so the table names used below are
 * type-checked. It adds types and creates nothing at run time.
 */
declare module '../tables' {
  interface TableRows {
    diningTables: { tableId: number; tableName: string; salepointId: number };
    floorPlans: FloorPlan;
    placements: Placement;
    tableImages: { imageId: number; predefinedTextureId?: number; imageBase64?: string };
    dineModes: DineMode;
    mealCourses: { mealCourseId: number; mealCourseName: string; salepointId: number };
    /** When a bill's course was last called from the kitchen. */
    calledCourses: { invoice: number; mealCourseId: number; sent: string };
    invoiceFeatures: { featureId: number; feature: string };
    specialWishes: { rowId: number; name: string };
  }
}

/**
 * The sale point follows from the cashpoint of the call, not from a parameter. It serves as the
 * filter and is then dropped from the answer.
 */
function ownTables(call: Call) {
  return changed('diningTables')(call)
    .filter(({ salepointId }) => salepointId === salepointOf(call.tables, call.cashpointId))
    .map(({ tableId, tableName }) => ({ tableId, tableName }));
}

const ownCourses = (call: Call) =>
  call.tables
    .all('mealCourses')
    .filter(({ salepointId }) => salepointId === salepointOf(call.tables, call.cashpointId))
    .map(({ mealCourseId, mealCourseName }) => ({ mealCourseId, mealCourseName }));

/**
 * The key joins bill and course, so course 3 of bill 12 is kept as 12-3. Calling that course again
 * writes to the same key with the newer time instead of adding a second row.
 */
function callCourses({ tables, body }: Call): void {
  const { invoice, ids, sent } = record(body);
  const invoiceNo = integer(invoice, 'invoice');
  for (const id of list(ids, 'ids')) {
    const mealCourseId = integer(id, 'ids');
    const called = { invoice: invoiceNo, mealCourseId, sent: text(sent, 'sent') };
    tables.put('calledCourses', `${invoiceNo}-${mealCourseId}`, called);
  }
}

/**
 * Gives an object from course id to time, not a list. A missing invoice parameter becomes 0
 * through Number(null).
 */
const calledCourses = ({ tables, query }: Call) =>
  Object.fromEntries(
    tables
      .all('calledCourses')
      .filter(({ invoice }) => invoice === Number(query.get('invoice')))
      .map(({ mealCourseId, sent }) => [mealCourseId, sent]),
  );

export const floorRoutes: Routes = {
  'GET Tables': ownTables,
  'GET Tables/TableImages': changedByKey('tableImages', ({ imageId }) => imageId),
  'GET Tables/TablePlans': changed('floorPlans'),
  'GET Tables/TablesOnPlan': changedGroups('placements', ({ planId }) => planId),
  'GET Config/DineModes': changed('dineModes'),
  'GET MealCourses': ownCourses,
  'POST MealCourses': callCourses,
  'GET MealCourses/ToKitchen': calledCourses,
  'GET InvoiceFeatures': changed('invoiceFeatures'),
  'GET SpecialWishes': changed('specialWishes'),
};
