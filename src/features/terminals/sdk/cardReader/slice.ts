import { createReducer, withFields } from '@/core/store/reducer';
import type { CardReaderSlice } from './types';

const atStart: CardReaderSlice = {
  connectionState: null,
  dockState: null,
  firmwareUpdateState: null,
  dockFirmwareUpdateSummary: null,
  firmwareUpdateSeverity: 'none',
  subscribed: false,
  lastFirmwareCheckAt: null,
  firmwarePromptAcknowledged: false,
  deviceManagerOpen: false,
};

export const cardReaderReducer = createReducer(atStart, {
  'CardReader/CHANGE': (state, { fields }) => withFields(state, fields),
  'CardReader/RESET': () => atStart,
});
