import type { AnyAction } from '@/core/store/actions';
import { onActions } from '@/core/store/middleware';
import { applyWaiterFunctionPanelButtons, rebuildFunctionPanelButtons } from './operations/panels';

const CHANGES_WHO_WORKS: ReadonlySet<AnyAction['type']> = new Set([
  'Waiter/SELECT_SUCCESS',
  'Waiter/SELECT_SUPERUSER_SUCCESS',
  'Waiter/EXIT_SUPERUSER',
]);

/** The panel follows the rights of whoever works here, and the devices that its functions need. */
export const functionPanelMiddleware = onActions((action, next, { dispatch }) => {
  const result = next(action);
  if (action.type === 'Devices/ADD_DEVICE') dispatch(rebuildFunctionPanelButtons());
  else if (CHANGES_WHO_WORKS.has(action.type)) dispatch(applyWaiterFunctionPanelButtons());
  return result;
});
