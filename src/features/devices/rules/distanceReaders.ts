/*
 * Ties the model numbers of the distance readers to the names that the desktop host uses, and
 * picks the label of each reader's switch by that name.
 */
import type { PlainTranslationKey } from '@/translations/key';
import { IRONLOGIC_Z2USB, IRONLOGIC_Z2USB_ARGOS, ROSSLARE_WIEGAND_32 } from './models';

/** The names by which the desktop host knows the readers. */
export const DistanceReaderModel = {
  IRONLOGIC_Z2USB: 'IRONLOGIC_Z2USB',
  IRONLOGIC_Z2USB_ARGOS: 'IRONLOGIC_Z2USB_ARGOS',
  ROSSLARE_WIEGAND_32: 'ROSSLARE_WIEGAND_32',
} as const;

type DistanceReaderModelName = keyof typeof DistanceReaderModel;

/**
 * The ids below come from these keys, so a reader added here also gets the base config for
 * distance readers.
 */
const NAMES: ReadonlyMap<number, DistanceReaderModelName> = new Map([
  [IRONLOGIC_Z2USB, DistanceReaderModel.IRONLOGIC_Z2USB],
  [IRONLOGIC_Z2USB_ARGOS, DistanceReaderModel.IRONLOGIC_Z2USB_ARGOS],
  [ROSSLARE_WIEGAND_32, DistanceReaderModel.ROSSLARE_WIEGAND_32],
]);

export const DISTANCE_READER_DEVICE_IDS: readonly number[] = [...NAMES.keys()];

/**
 * Null for a model that is no distance reader, which the label function accepts.
 */
export const distanceReaderModelOf = (model: number): DistanceReaderModelName | null => NAMES.get(model) ?? null;

/** What the switch of a reader's settings does. */
export function distanceReaderFlagLabelKey(name: DistanceReaderModelName | null): PlainTranslationKey {
  // Two names have a label of their own; IRONLOGIC_Z2USB and null share the last one.
  if (name === DistanceReaderModel.IRONLOGIC_Z2USB_ARGOS) return 'labels.hardware.distanceReaderUsePlainHex';
  if (name === DistanceReaderModel.ROSSLARE_WIEGAND_32) return 'labels.hardware.distanceReaderReadHex';
  return 'labels.hardware.distanceReaderOnlyNumbers';
}
