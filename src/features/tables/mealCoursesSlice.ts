/*
 * Keeps the meal courses together with a flag for a running load and the errors of the last one. A
 * success replaces the list and clears the errors, while a failure sets only the flag and the
 * error.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import type { MealCoursesState } from './types';

const initial: MealCoursesState = { list: [], fetching: false, errors: [] };

export const mealCoursesReducer = createReducer<MealCoursesState>(initial, {
  LOAD_MEAL_COURSES_REQUEST: (state) => withFields(state, { fetching: true }),
  LOAD_MEAL_COURSES_SUCCESS: (_state, { data }) => ({ list: data, fetching: false, errors: [] }),
  LOAD_MEAL_COURSES_FAIL: (state, { error }) => withFields(state, { fetching: false, errors: [error] }),
  RELOAD_FULL_DATA: () => initial,
  WIPE_mealCourses: () => initial,
});
