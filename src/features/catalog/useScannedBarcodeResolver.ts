import { useCallback } from 'react';
import { useDispatch } from '@/core/store/hooks';
import { readScannedBarcode } from './operations/scannedBarcode';
import type { ScannedBarcode } from './rules/scannedBarcode';

/** For screens that listen to a scanner: the function stays the same, and reads the catalogue when a code comes. */
export function useScannedBarcodeResolver(): (barcode: string) => ScannedBarcode {
  const dispatch = useDispatch();
  return useCallback((barcode: string) => dispatch(readScannedBarcode(barcode)), [dispatch]);
}
