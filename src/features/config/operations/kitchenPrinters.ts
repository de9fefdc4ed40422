import { sendData } from '@/core/api/fetchData';
import type { ThunkAction } from '@/core/store/thunk';
import type { KitchenPrinterNet } from '../types';

/** Sends a kitchen printer's orders to another till or printer. */
export const updateKitchenPrinterNet =
  (record: KitchenPrinterNet): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const data = await sendData<KitchenPrinterNet>('put', `KitchenPrinterNet/${record.rowId}`, record);
    dispatch({ type: 'Printing/UPDATE_PRINTER_CONFIG_SUCCESS', data });
  };
