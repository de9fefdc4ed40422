import type { ReactNode } from 'react';
import { useCallback, useEffect, useRef } from 'react';
import { onKeyboardChange } from '@/core/platform/keyboard';
import type { Clock, TimerId } from '@/core/utils/clock';
import { systemClock } from '@/core/utils/clock';
import { useLatest } from '../hooks/useLatest';
import { useUpdateEffect } from '../hooks/useUpdateEffect';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';

interface InactivityDetectorProps {
  /** Turning true counts as activity. */
  isActive?: boolean;
  /** False once nobody has touched the page for a while, true at the next touch. */
  onAction: (isActive: boolean) => void;
  /** The on-screen keyboard's coming and going is no activity then. */
  skipKeyboard?: boolean;
  timeForInactivity?: number;
  /** A handheld has one that goes on in the background. */
  timeoutHandler?: Pick<Clock, 'setTimeout' | 'clearTimeout'>;
  style?: string;
  children: ReactNode;
}

const useStyles = makeThemedStyles({ area: { width: '100%', height: '100%' } });

function useInactivityTimer({ onAction, timeForInactivity, timeoutHandler }: Required<Timed>): () => void {
  const action = useLatest(onAction);
  const timer = useRef<TimerId>(undefined);
  const isActive = useRef(true);

  const arm = useCallback(() => {
    timeoutHandler.clearTimeout(timer.current);
    timer.current = timeoutHandler.setTimeout(() => {
      isActive.current = false;
      action.current(false);
    }, timeForInactivity);
  }, [action, timeForInactivity, timeoutHandler]);

  useEffect(() => {
    arm();
    return () => timeoutHandler.clearTimeout(timer.current);
  }, [arm, timeoutHandler]);

  return useCallback(() => {
    arm();
    if (isActive.current) return;
    isActive.current = true;
    action.current(true);
  }, [arm, action]);
}

type Timed = Pick<InactivityDetectorProps, 'onAction' | 'timeForInactivity' | 'timeoutHandler'>;

/**
 * Watches touches anywhere on the page, and takes none away: what lies over the content may belong to no screen, such as the
 * sums of a shift that has just ended.
 */
export function InactivityDetector({
  isActive = true,
  onAction,
  skipKeyboard = false,
  timeForInactivity = 10_000,
  timeoutHandler = systemClock,
  style,
  children,
}: InactivityDetectorProps) {
  const styles = useStyles();
  const reset = useInactivityTimer({ onAction, timeForInactivity, timeoutHandler });

  useUpdateEffect(() => {
    if (isActive) reset();
  }, [isActive]);
  useEffect(() => (skipKeyboard ? undefined : onKeyboardChange(reset)), [skipKeyboard, reset]);
  useEffect(() => {
    const onMove = (event: PointerEvent): void => {
      if (event.buttons) reset();
    };
    window.addEventListener('pointerdown', reset, true);
    window.addEventListener('pointermove', onMove, true);
    return () => {
      window.removeEventListener('pointerdown', reset, true);
      window.removeEventListener('pointermove', onMove, true);
    };
  }, [reset]);

  return <div className={cx(styles.area, style)}>{children}</div>;
}
