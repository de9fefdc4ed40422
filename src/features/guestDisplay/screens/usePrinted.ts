import { useSelector } from '@/core/store/hooks';
import { getPrintingLanguage } from '@/features/printing/printingLanguage';
import { translateIn } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';

/** Texts in the shop's own language, whatever the waiter speaks. Drawn again when its dictionary arrives. */
export function usePrinted() {
  useTranslate();
  useSelector((state) => state.config.posConfigV2);
  return translateIn(getPrintingLanguage());
}
