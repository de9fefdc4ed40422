/*
 * Finds the identity card or magnet card reader among a till's devices, by the model lists of the
 * platform it runs on.
 */
import type { Device } from '../types';
import { DEDICATED_ID_CARD_READERS, ID_CARD_READERS, MAGNET_CARD_READERS } from './modelLists';

type Devices = readonly Device[];

/**
 * The order of the devices decides, not that of the models.
 */
const findOneOf = (devices: Devices, models: readonly number[]): Device | undefined =>
  devices.find(({ deviceId }) => models.includes(deviceId));

/** A payment terminal that reads identity cards as well. */
export const getIdCardReaderDevice = (devices: Devices): Device | undefined => findOneOf(devices, ID_CARD_READERS);

export const getDedicatedIdCardReaderDevice = (devices: Devices): Device | undefined =>
  findOneOf(devices, DEDICATED_ID_CARD_READERS);

/**
 * A dedicated reader wins wherever it stands: of 27 and 32, in that order, 32 is taken.
 */
export const getPreferredIdCardReaderDevice = (devices: Devices): Device | undefined =>
  getDedicatedIdCardReaderDevice(devices) ?? getIdCardReaderDevice(devices);

export const getMagnetCardReaderDevice = (devices: Devices): Device | undefined =>
  findOneOf(devices, MAGNET_CARD_READERS);
