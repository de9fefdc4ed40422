import type { IconName } from '@/components/icons/glyphs';
import { platformName } from '@/core/platform/platform';
import type { PlainTranslationKey } from '@/translations/key';
import { deviceFacts } from '../facts';
import { HARDWARE_TYPE_ICONS, HardwareType } from './hardwareTypes';

export const getTitleKey = (model: number): PlainTranslationKey =>
  deviceFacts(model)?.title ?? 'labels.hardware.unknownDevice';

/** Of a device that this till can use, or "unknown". */
export function getDeviceIconName(model: number): IconName {
  const { type, platforms } = deviceFacts(model) ?? {};
  if (type === undefined || !(platforms?.includes(platformName) ?? true)) return 'device-unknown';
  return type === HardwareType.Printer ? 'printer' : HARDWARE_TYPE_ICONS[type];
}
