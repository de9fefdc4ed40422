import type { ConfigType, Dayjs } from 'dayjs';
import dayjs from 'dayjs';

export type PickerMode = 'date' | 'time' | 'datetime';
export type Rejection = 'minimumTime' | 'maximumTime';

/** The earliest and the latest moment that may be picked. */
export interface Bounds {
  minimumDate?: ConfigType;
  maximumDate?: ConfigType;
}

/** Which bound refuses the moment, compared to the unit given: by whole days where only days are picked. */
export function getRejection(moment: Dayjs, bounds: Bounds, unit?: 'day'): Rejection | null {
  if (bounds.minimumDate && moment.isBefore(dayjs(bounds.minimumDate), unit)) return 'minimumTime';
  if (bounds.maximumDate && moment.isAfter(dayjs(bounds.maximumDate), unit)) return 'maximumTime';
  return null;
}
