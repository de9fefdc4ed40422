import type { ReactNode } from 'react';
import { useState } from 'react';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { setLastReceiptPrinterRowId } from '@/features/devices/actions';
import { reconcileLastReceiptPrinterRowId } from '@/features/devices/rules/printers';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import { ReceiptPrinterSelectList } from './ReceiptPrinterSelectList';
import { getIpReceiptPrinterCandidates, shouldPromptForIpReceiptPrinterSelection } from './rules/printerChoice';

type Print = (printer?: Device) => unknown;

interface ReceiptPrinterSelection {
  /** Prints at once, or asks on which printer first. */
  requestPrint: (print: Print) => void;
  /** Draw it: it shows while somebody has to choose. */
  printerSelectModal: ReactNode;
}

/** For screens with a print button, in shops that have several receipt printers. */
export function useReceiptPrinterSelection(): ReceiptPrinterSelection {
  const dispatch = useDispatch();
  const devices = useSelector(selectDevices);
  const lastRowId = useSelector((state) => state.devices.lastReceiptPrinterRowId);
  const [waiting, setWaiting] = useState<{ print: Print } | null>(null);

  const requestPrint = (print: Print): void => {
    if (shouldPromptForIpReceiptPrinterSelection(store.getState())) setWaiting({ print });
    else void print();
  };
  const choose = (printer: Device): void => {
    dispatch(setLastReceiptPrinterRowId(printer.rowId ?? null));
    void waiting?.print(printer);
    setWaiting(null);
  };
  return {
    requestPrint,
    printerSelectModal: waiting && (
      <ReceiptPrinterSelectList
        candidates={getIpReceiptPrinterCandidates(devices)}
        initialRowId={reconcileLastReceiptPrinterRowId(devices, lastRowId)}
        onSelect={choose}
        onClose={() => setWaiting(null)}
      />
    ),
  };
}
