import { addPosErrorLog } from '@/core/log/appLogger';
import { onActions } from '@/core/store/middleware';
import { handleAdyenSDKIdentityChange } from './sdk/lifecycle';

/** A device that takes cards itself does so for one shop: it hears at once when that is another one. */
export const terminalsMiddleware = onActions((action, next) => {
  const result = next(action);
  if (action.type === 'Cashpoint/LOAD_SALES_POINT_ATTRIBUTES') {
    handleAdyenSDKIdentityChange().catch((error) => addPosErrorLog(`Payments on the device: ${error}`));
  }
  return result;
});
