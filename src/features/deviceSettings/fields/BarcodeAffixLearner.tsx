/*
 * Finds a scanner's affixes by listening to the keys of the whole window while a known barcode is
 * shown. The keys are collected as hex until the scanner falls silent, then the text is split
 * around the barcode.
 */
import { useEffect } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { TranslatedText } from '@/components/text/TranslatedText';
import { formatHex } from '@/features/devices/readers/affixDetection';
import { convertHexToString, convertStringToHex } from '@/features/devices/readers/hex';
import { getCharacterHex } from '@/features/devices/readers/keys';
import { keepEnterFromButtons } from '@/features/devices/readers/listenToReader';
import { EXAMPLE_BARCODE, ExampleBarcode } from './ExampleBarcode';

/** After so long a scanner has typed all that it types. */
const SILENCE = 500;

const toAffix = (text: string): string => (text ? formatHex(convertStringToHex(text)) : '');

/** Learns from a known barcode what the scanner types before and after each one. */
export function BarcodeAffixLearner({ onSet }: { onSet: (prefix: string, suffix: string) => void }) {
  // Lets `onSet` change between renders without restarting the effect, which would lose what is
  // typed so far.
  const latest = useLatest(onSet);
  useEffect(() => {
    let typed = '';
    let timer: ReturnType<typeof setTimeout> | undefined;
    const learn = (): void => {
      // "A", the barcode and "B" split into "A" and "B". Without the barcode there is one part,
      // `suffix` is undefined and nothing is reported.
      const [prefix = '', suffix, ...more] = convertHexToString(typed).split(EXAMPLE_BARCODE);
      typed = '';
      // Scanned twice, nobody can say which is which.
      if (suffix !== undefined && more.length === 0) latest.current(toAffix(prefix), toAffix(suffix));
    };
    const onKeyDown = (event: KeyboardEvent): void => {
      keepEnterFromButtons(event);
      typed += getCharacterHex(event) ?? '';
      clearTimeout(timer);
      // Each key restarts the wait, so `learn` runs 500 ms after the last one.
      timer = setTimeout(learn, SILENCE);
    };
    window.addEventListener('keydown', onKeyDown, true);
    return () => {
      // Otherwise a scan cut short by unmounting would still be reported.
      clearTimeout(timer);
      window.removeEventListener('keydown', onKeyDown, true);
    };
  }, [latest]);
  return (
    <>
      <TranslatedText value="labels.hardware.barcodeConfHelperText" size="sm" accent="secondary" />
      <ExampleBarcode />
    </>
  );
}
