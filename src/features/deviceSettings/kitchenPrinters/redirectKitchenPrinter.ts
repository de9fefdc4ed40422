/*
 * Saves the new POS and printer of a kitchen through the config update and then writes a log entry
 * about it. The order matters: the entry is only made once the update has gone through.
 */
import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { updateKitchenPrinterNet } from '@/features/config/operations/kitchenPrinters';
import type { KitchenPrinterNet } from '@/features/config/types';
import { deviceFacts } from '@/features/devices/facts';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';

/** From now on the kitchen's orders come out there. Rejects when the back office didn't take it, which the user hears. */
export const redirectKitchenPrinter =
  (kitchen: KitchenPrinterNet, toCashPointId: number, deviceId: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    // A device without a known notation is saved with printer id 0.
    const printerId = deviceFacts(deviceId)?.notation ?? 0;
    try {
      await dispatch(updateKitchenPrinterNet({ ...kitchen, toCashPointId, deviceId, printerId }));
    } catch (error) {
      showToaster('labels.hardware.hwUpdateFailed', { type: 'error' });
      // Passed on after the toast so that the caller knows of the failure; the redirect dialog
      // stays open because of it.
      throw error;
    }
    const { kitchenPrinterName } = kitchen;
    const description = JSON.stringify({ kitchenPrinterName, toCashPointId, printerId });
    dispatch(addLog(composeLog(PosAction.kitchenPrinterChange, { description })));
  };
