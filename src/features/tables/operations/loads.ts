/*
 * Fetches the tables, their pictures, the floor plans, what stands on them and the meal courses,
 * and hands each result to the store as a success action. The first four are built by
 * incrementalLoad from an address, a description of the records and a function that makes the
 * action. The courses have a thunk of their own, which also reports its start and its failure.
 */
import { incrementalLoad } from '@/core/data/incrementalLoad';
import { fetchRecords, listOf, listsByKey, recordsByKey } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import type { DiningTable, FloorPlan, MealCourse, TableMedia, TableOnPlan } from '../types';

export const loadTables = incrementalLoad(
  'Tables',
  listOf<DiningTable>({ tableId: 'number', tableName: 'string' }),
  (data) => ({
    type: 'LOAD_TABLES_SUCCESS',
    data,
  }),
);

export const loadTableMedia = incrementalLoad('Tables/TableImages', recordsByKey<TableMedia>({}), (tableMedia) => ({
  type: 'LOAD_TABLE_MEDIA_SUCCESS',
  tableMedia,
}));

export const loadFloorPlans = incrementalLoad(
  'Tables/TablePlans',
  listOf<FloorPlan>({ planId: 'number', planName: 'string' }),
  (floorPlans) => ({
    type: 'LOAD_FLOOR_PLANS_SUCCESS',
    floorPlans,
  }),
);

export const loadTablesOnPlan = incrementalLoad(
  'Tables/TablesOnPlan',
  listsByKey<TableOnPlan>({ id: 'number' }),
  (tablesOnPlan) => ({ type: 'LOAD_TABLES_ON_PLAN_SUCCESS', tablesOnPlan }),
);

const courses = listOf<MealCourse>({ mealCourseId: 'number', mealCourseName: 'string' });

/** They come whole each time. */
export const loadMealCourses = (): ThunkAction<Promise<void>> => async (dispatch) => {
  dispatch({ type: 'LOAD_MEAL_COURSES_REQUEST' });
  try {
    const data = await fetchRecords('MealCourses', courses);
    dispatch({ type: 'LOAD_MEAL_COURSES_SUCCESS', data });
  } catch (error) {
    dispatch({ type: 'LOAD_MEAL_COURSES_FAIL', error: 'error' });
    // Thrown on once the store knows of the failure, so that whoever awaits the load sees it fail
    // too.
    throw error;
  }
};
