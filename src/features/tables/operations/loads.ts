import { fetchData } from '@/core/api/fetchData';
import { incrementalLoad } from '@/core/data/incrementalLoad';
import type { ThunkAction } from '@/core/store/thunk';
import type { DiningTable, FloorPlan, MealCourse, TablesState } from '../types';

export const loadTables = incrementalLoad<DiningTable[]>('Tables', [], (data) => ({
  type: 'LOAD_TABLES_SUCCESS',
  data,
}));

export const loadTableMedia = incrementalLoad<TablesState['tableMedia']>('Tables/TableImages', {}, (tableMedia) => ({
  type: 'LOAD_TABLE_MEDIA_SUCCESS',
  tableMedia,
}));

export const loadFloorPlans = incrementalLoad<FloorPlan[]>('Tables/TablePlans', [], (floorPlans) => ({
  type: 'LOAD_FLOOR_PLANS_SUCCESS',
  floorPlans,
}));

export const loadTablesOnPlan = incrementalLoad<TablesState['tablesOnPlan']>(
  'Tables/TablesOnPlan',
  {},
  (tablesOnPlan) => ({ type: 'LOAD_TABLES_ON_PLAN_SUCCESS', tablesOnPlan }),
);

/** They come whole each time. */
export const loadMealCourses = (): ThunkAction<Promise<void>> => async (dispatch) => {
  dispatch({ type: 'LOAD_MEAL_COURSES_REQUEST' });
  try {
    const data = (await fetchData<MealCourse[] | null>('MealCourses')) ?? [];
    dispatch({ type: 'LOAD_MEAL_COURSES_SUCCESS', data });
  } catch (error) {
    dispatch({ type: 'LOAD_MEAL_COURSES_FAIL', error: 'error' });
    throw error;
  }
};
