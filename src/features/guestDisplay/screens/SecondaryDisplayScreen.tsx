/*
 * Asks the till for its state, shows a blank page until the first answer, then follows the bill
 * number it is told. Only the arrival of a sync is noted here; its payload isn't read.
 */
import { useEffect, useState } from 'react';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { listen, MessageType, post } from '../channel';
import { SecondaryDisplayLayout } from './SecondaryDisplayLayout';
import { useDisplayScaleFactor, useDisplaySize } from './useDisplaySize';

interface ScreenProps {
  /** The till has told what there is to show. */
  onReady: () => void;
}

export function SecondaryDisplayScreen({ onReady }: ScreenProps) {
  const [isReady, setReady] = useState(false);
  const [invoiceNo, setInvoiceNo] = useState<number | null>(null);
  const size = useDisplaySize();
  const scale = useDisplayScaleFactor();
  const { palette } = useAppTheme();
  useEffect(() => {
    const stop = listen((message) => {
      if (message.type === MessageType.STATE_SYNC) setReady(true);
      // The number travels as text: "125" becomes 125, and null means no bill.
      if (message.type === MessageType.ROUTE_UPDATE) setInvoiceNo(message.invoiceNo ? Number(message.invoiceNo) : null);
    });
    // Sent only once listen has been called, or the answer could come unheard.
    post({ type: MessageType.REQUEST_STATE_SYNC });
    return stop;
  }, []);
  useEffect(() => {
    if (isReady) onReady();
  }, [isReady, onReady]);
  if (!isReady) return <div style={{ width: '100vw', height: '100vh', background: palette.neutral100 }} />;
  return <SecondaryDisplayLayout invoiceNo={invoiceNo} {...size} scale={scale} />;
}
