import type { RootState } from '@/core/store/state';
import type { Device } from './types';

/** This cashpoint's printers, scales, readers, drawers and terminals. */
export const selectDevices = (state: RootState): readonly Device[] => state.devices.list;
