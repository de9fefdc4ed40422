import { useSelector } from '@/core/store/hooks';
import { getPrintingLanguage } from '@/features/printing/printingLanguage';
import type { translate } from '@/translations/translate';
import { i18n } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';

/** Texts in the shop's own language, whatever the waiter speaks. Drawn again when its dictionary arrives. */
export function usePrinted() {
  useTranslate();
  useSelector((state) => state.config.posConfigV2);
  const locale = getPrintingLanguage();
  const printed: typeof translate = (key, ...[values]) => i18n.t(key, { ...values, locale });
  return printed;
}
