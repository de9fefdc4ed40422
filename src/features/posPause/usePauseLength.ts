import dayjs from 'dayjs';
import { useState } from 'react';

export interface PauseLength {
  /** Local time with its offset; nothing while the pause has no end. */
  endTime: string | null;
  minutesText: string;
  /** The quick length that was chosen or typed. */
  activeMinutes: number | null;
  applyQuickMinutes: (minutes: number) => void;
  changeMinutes: (text: string) => void;
  submitEndTime: (time: string) => void;
  clear: () => void;
}

const NO_LENGTH = { endTime: null as string | null, minutesText: '' };

const endAfter = (minutes: number): string => dayjs().add(minutes, 'minute').format();

/** One length, told by quick choices, minutes or an end. */
export function usePauseLength(): PauseLength {
  const [{ endTime, minutesText }, setLength] = useState(NO_LENGTH);
  return {
    endTime,
    minutesText,
    activeMinutes: Number.parseInt(minutesText, 10) || null,
    applyQuickMinutes: (minutes) => setLength({ endTime: endAfter(minutes), minutesText: String(minutes) }),
    changeMinutes(text) {
      const minutes = Number.parseInt(text, 10);
      if (text === '') setLength(NO_LENGTH);
      else setLength((length) => ({ endTime: minutes > 0 ? endAfter(minutes) : length.endTime, minutesText: text }));
    },
    submitEndTime(time) {
      const minutes = Math.round(dayjs(time).diff(dayjs(), 'minute', true));
      setLength({ endTime: time, minutesText: minutes > 0 ? String(minutes) : '' });
    },
    clear: () => setLength(NO_LENGTH),
  };
}
