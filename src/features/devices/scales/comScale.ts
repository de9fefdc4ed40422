import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { hostApi } from '@/core/platform/hostApi';
import { isStreamProtocol } from '@/core/platform/scales/protocols';
import type { ScaleReadResult } from '@/core/platform/scales/reading';
import { usbSerial } from '@/core/platform/usbSerial';
import { roundQuantity } from '@/core/utils/numbers';
import { translate } from '@/translations/translate';
import { COM_SCALE } from '../rules/models';
import type { Device } from '../types';
import { errorOfStatus, ScaleError, scaleError } from './ScaleError';
import { primeComScaleStreamOverUsb, readComScaleWeightOverUsb } from './usbScales';

/** The scale on a serial line, where this till has a way to it. */
export const findComScale = (devices: readonly Device[]): Device | undefined =>
  hostApi || usbSerial() ? devices.find(({ deviceId }) => deviceId === COM_SCALE) : undefined;

const WINDOWS_ONLY = 'COM_SCALE_WINDOWS_ONLY';

async function readByHost(device: Device): Promise<ScaleReadResult> {
  const answer = await hostApi?.hardware.scale.readWeight(device);
  if (answer?.success) return answer.data;
  const text = answer?.error || 'COM scale read returned failure';
  if (text.includes(WINDOWS_ONLY)) throw scaleError('labels.hardware.comScaleWindowsOnly');
  throw scaleError('labels.scale.weightRetrievalFailed', false, text);
}

const describe = (result: ScaleReadResult): string =>
  result.status === 'ok'
    ? `weight ${result.weight}${result.unit}`
    : `read failed (${result.status}): ${result.raw ?? 'no response'}`;

/** One answer of the scale; rejects where it can't be asked at all. */
export async function readComScaleWeight(device: Device): Promise<ScaleReadResult> {
  try {
    const result = await (hostApi ? readByHost(device) : readComScaleWeightOverUsb(device));
    void addPosLog(`COM scale (${device.port}) ${describe(result)}`);
    return result;
  } catch (error) {
    const { details } = error instanceof ScaleError ? error : {};
    void addPosLog(`COM scale (${device.port}) error: ${details ?? messageOf(error)}`);
    throw error;
  }
}

/** Opens the line of a scale that sends by itself before the first weight is asked for. */
export function primeComScaleStream(device: Device): void {
  if (!isStreamProtocol(device.protocolVersion)) return;
  const prime = hostApi ? hostApi.hardware.scale.primeStream(device) : primeComScaleStreamOverUsb(device);
  prime.catch((error) => addPosLog(`COM scale stream prime failed: ${messageOf(error)}`));
}

/** A scale that weighs in grams would sell a thousand times as much. */
function refuseOtherUnits(unit: string): void {
  if (unit && unit.toLowerCase() !== 'kg') throw new ScaleError(translate('labels.scale.wrongUnit', { unit }));
}

/** Kilograms, or why there are none. */
export function kilogramsOf(result: ScaleReadResult): number {
  if (result.status !== 'ok') throw errorOfStatus(result.status);
  refuseOtherUnits(result.unit);
  return roundQuantity(result.weight);
}

/** The same of goods: nothing weighs nothing. */
export function weightOf(result: ScaleReadResult): number {
  const weight = kilogramsOf(result);
  if (weight <= 0) throw scaleError('labels.scale.comScaleZeroWeight', true);
  return weight;
}
