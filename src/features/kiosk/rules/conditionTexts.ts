/*
 * Turns a kiosk condition into two texts, one for the value found and one for the limit it is held
 * against. Both go by the condition's unit, which decides the rounding, the unit word and the
 * translation key.
 */
import type { translate as Translate } from '@/translations/translate';
import type { KioskCondition } from '../types';

export const KIOSK_ELIGIBILITY_LABEL_ROOT = 'labels.hardware.transactionUi.kioskEligibility';

/** What the device has. */
export function formatKioskConditionValue(condition: KioskCondition, translate: typeof Translate): string {
  switch (condition.unit) {
    case 'apiLevel':
      return condition.value.toFixed(0);
    case 'nfc':
      return translate(`${KIOSK_ELIGIBILITY_LABEL_ROOT}.nfc.${condition.valueToken}`);
    case 'toggle':
      return translate(`${KIOSK_ELIGIBILITY_LABEL_ROOT}.toggle.${condition.valueToken}`);
    case 'density':
      return condition.value.toFixed(1);
    default:
      return `${condition.value.toFixed(1)} ${translate(`${KIOSK_ELIGIBILITY_LABEL_ROOT}.units.${condition.unit}`)}`;
  }
}

/** What it needs; nothing for a condition that is just met or not. */
export function formatKioskConditionThreshold(condition: KioskCondition, translate: typeof Translate): string {
  // The nfc and toggle conditions carry no threshold; leaving here also narrows the type to the
  // units that have one.
  if (!('threshold' in condition)) return '';
  const { unit } = condition;
  const threshold = condition.threshold.toFixed(unit === 'apiLevel' ? 0 : 1);
  // Density is the one condition with an upper limit, so 5 goes as "5.0" into the text for a
  // maximum.
  if (unit === 'density') return translate(`${KIOSK_ELIGIBILITY_LABEL_ROOT}.thresholdMax`, { threshold });
  const withUnit =
    unit === 'apiLevel' ? threshold : `${threshold} ${translate(`${KIOSK_ELIGIBILITY_LABEL_ROOT}.units.${unit}`)}`;
  return translate(`${KIOSK_ELIGIBILITY_LABEL_ROOT}.thresholdMin`, { threshold: withUnit });
}
