/*
 * Shows one cashpoint's pause state as a badge: active, paused, or paused until a time.
 */
import { Badge } from '@/components/small/Badge';
import { useTimeHasPassed } from '@/components/time/useTimeHasPassed';
import { useTranslate } from '@/translations/useTranslate';
import { formatPauseEnd } from '../rules/pauseEnd';
import type { PauseStatus } from '../types';

/** Turns red once the planned end has passed: nobody has ended the pause. */
export function PosPauseStatusLabel({ status: { posPaused, pausedUntil } }: { status: PauseStatus }) {
  const translate = useTranslate();
  // Hooks must run on every render, so this comes before the early return and gets null when there
  // is no pause to watch.
  const isOver = useTimeHasPassed(posPaused ? pausedUntil : null);
  if (!posPaused) return <Badge type="success" label={translate('labels.posPause.status.active')} />;
  // Without a formatted end the label falls back to plain "paused".
  const time = formatPauseEnd(pausedUntil);
  const label = time
    ? translate('labels.posPause.status.pausedUntil', { time })
    : translate('labels.posPause.status.paused');
  return <Badge type={isOver ? 'error' : 'warning'} label={label} />;
}
