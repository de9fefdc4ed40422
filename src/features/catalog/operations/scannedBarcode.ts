import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { getProductNumberIndex } from '../rules/productNumbers';
import type { ScannedBarcode } from '../rules/scannedBarcode';
import { resolveScannedBarcode } from '../rules/scannedBarcode';
import { selectBarcodeMasks } from '../selectors';

const NO_NUMBERS: ReadonlyMap<string, number> = new Map();

/** Tells what a scanned code sells. A weight that can't be read is told to the user here. */
export const readScannedBarcode =
  (barcode: string): ThunkAction<ScannedBarcode> =>
  (_dispatch, getState) => {
    const state = getState();
    const { products } = state.products;
    const masks = selectBarcodeMasks(state);
    const result = resolveScannedBarcode(barcode, {
      barcodes: state.barcodes.list,
      products,
      masks,
      productNumberIndex: masks.length > 0 ? getProductNumberIndex(products) : NO_NUMBERS,
    });
    if (result.type === 'invalidWeight') {
      showToaster('labels.invoice.barcodeWeightInvalid', { type: 'danger', i18nOptions: { barcode } });
    }
    return result;
  };
