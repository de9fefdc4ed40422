import { PROBLEMATIC_SOCKET_ACTION } from '@/core/constants/codes';
import { byActionWord } from '@/core/hub/byActionWord';
import type { HubListener } from '@/core/hub/types';
import { readShifts } from '../api';
import type { ShiftRecord } from '../types';

const changed = byActionWord<ShiftRecord[]>(
  { close: (content) => ({ type: 'Socket/SHIFT_DELETED', payload: readShifts(content, 'Shift') }) },
  (content) => ({ type: 'Socket/SHIFT_UPDATE', payload: readShifts(content, 'Shift') }),
);

/** What the back office did to the shifts of this till. */
export const handleShiftChange: HubListener['handle'] = (message) =>
  message?.action && !Array.isArray(message.content) ? { type: PROBLEMATIC_SOCKET_ACTION } : changed(message);
