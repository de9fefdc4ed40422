import { createSelector } from 'reselect';
import { emptyList } from '@/core/constants/empty';
import { PredefinedDineModeId } from '@/core/constants/enums';
import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import type { DineMode } from '@/features/webOrders/types';
import { byTableName } from './rules/order';

/** Each new bill is asked for its table. */
export const selectAsksTable = (state: RootState): boolean => setting(state, 'askTableNumber');

/** Each new bill is asked whether its guests eat in. */
export const selectAsksDineMode = (state: RootState): boolean => setting(state, 'askDineModeBefore');

export const selectHasTakeAway = (state: RootState): boolean => setting(state, 'vx5TakeAway');

const selectUsableDineModes = createSelector(
  ({ webOrders }: RootState) => webOrders.dineModes,
  (dineModes) =>
    dineModes.filter((mode) => mode.usableInCurrentSalePoint && mode.dineModeId !== PredefinedDineModeId.dineIn),
);

/** The ways to eat elsewhere that this sale point offers. */
export const selectOfferedDineModes = (state: RootState): readonly DineMode[] =>
  selectHasTakeAway(state) ? selectUsableDineModes(state) : emptyList;

/** Without anything to choose the question would be a dead end. */
export const mustAskPlace = (state: RootState): boolean =>
  selectAsksTable(state) || (selectAsksDineMode(state) && selectOfferedDineModes(state).length > 0);

/** T2 before T10. */
export const selectTablesInOrder = createSelector(
  ({ tables }: RootState) => tables.list,
  (tables) => tables.toSorted((a, b) => byTableName(a.tableName, b.tableName)),
);

/** The shop has drawn its rooms. */
export const selectHasFloorPlan = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.graphicTableManagement) && state.tables.floorPlans.length > 0;
