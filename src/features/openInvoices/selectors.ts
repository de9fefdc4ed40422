import { createSelector } from 'reselect';
import { emptyList } from '@/core/constants/empty';
import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { selectOpenInvoices } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { selectAsksDineMode, selectAsksTable, selectHasTakeAway } from '@/features/tables/selectors';
import { fullName } from '@/features/users/rules/names';
import { selectActiveWaiter, selectRights, selectSuperUser } from '@/features/waiter/selectors';
import type { InvoiceGroups } from './rules/grouping';
import { groupInvoices } from './rules/grouping';
import type { Viewer } from './rules/listing';
import { listedInvoices } from './rules/listing';
import type { ListPreferences } from './types';

const selectViewerId = (state: RootState): number | undefined =>
  (selectSuperUser(state) ?? selectActiveWaiter(state))?.vxUserId;

const selectSeesShared = (state: RootState): boolean =>
  selectSuperUser(state) !== null || !!selectRights(state).PickUpSharedInvoices;

/** Nobody without a waiter or a manager. */
const selectViewer = createSelector(
  selectViewerId,
  ({ waiter }: RootState) => waiter.loggedInAsManager,
  selectSeesShared,
  (vxUserId, isManager, seesShared): Viewer | null =>
    vxUserId === undefined ? null : { vxUserId, isManager, seesShared },
);

/** Whoever has stepped in sees their own bills: the waiter must not take the list for theirs, with all tables gone. */
export const selectListedManager = (state: RootState): string | null => {
  const superUser = selectSuperUser(state);
  return superUser && !state.waiter.loggedInAsManager ? fullName(superUser) : null;
};

/** The open bills that whoever is at the till may see, in the order of the list. */
export const selectListedInvoices = createSelector(
  selectOpenInvoices,
  selectViewer,
  (_state: RootState, preferences: ListPreferences) => preferences,
  (invoices, viewer, preferences): readonly Invoice[] =>
    viewer ? listedInvoices(invoices, viewer, preferences) : emptyList,
);

/** The eat-in bills stand under their tables. */
export const selectIsByTable = (state: RootState): boolean => selectAsksTable(state) || selectAsksDineMode(state);

export const selectInvoiceGroups = createSelector(
  selectListedInvoices,
  selectHasTakeAway,
  selectIsByTable,
  (_state: RootState, { withoutTablePosition }: ListPreferences) => withoutTablePosition,
  (invoices, hasTakeAway, isByTable, withoutTablePosition): InvoiceGroups =>
    groupInvoices(invoices, { hasTakeAway, isByTable, withoutTablePosition }),
);

/** Bills may stay open here; else each is finished before the next. */
export const selectMayLeaveOpen = (state: RootState): boolean =>
  setting(state, 'canMakeOpenBills') && isModuleActive(state, ModuleId.openInvoices);
