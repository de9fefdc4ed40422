import type { ButtonHTMLAttributes, KeyboardEvent, MouseEvent, PointerEvent, Ref } from 'react';
import { createContext, useContext, useEffect, useRef } from 'react';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { RETENTION_ATTRIBUTE } from './pressFeedback';

type PressStart = PointerEvent<HTMLButtonElement> | KeyboardEvent<HTMLButtonElement>;

export interface PressHandlers {
  onPress?: (event: MouseEvent<HTMLButtonElement>) => void;
  onPressIn?: (event: PressStart) => void;
  onPressOut?: () => void;
  /** Takes the place of the press once the button was held for `delayLongPress` milliseconds. */
  onLongPress?: () => void;
  delayLongPress?: number;
}

/** One without a handler is only a picture, and shows no press. */
export const takesPresses = ({ onPress, onPressIn, onPressOut, onLongPress }: PressHandlers): boolean =>
  Boolean(onPress || onPressIn || onPressOut || onLongPress);

type ButtonAttributes = Omit<ButtonHTMLAttributes<HTMLButtonElement>, 'style' | 'className' | 'onClick'>;

export interface PressableProps extends PressHandlers, ButtonAttributes {
  /** Keeps the focus but takes no presses: what the last one started isn't done yet. */
  busy?: boolean;
  style?: string;
  testID?: string;
  ref?: Ref<HTMLButtonElement>;
}

/** How far a finger may slide off a button and still press it, in pixels; a sheet that moves under the finger sets it. */
export const PressRetentionContext = createContext<number | undefined>(undefined);

const useStyles = makeThemedStyles({
  root: { cursor: 'pointer', touchAction: 'manipulation', '&:disabled': { cursor: 'default' } },
});

function useHold({ onPress, onPressIn, onPressOut, onLongPress, delayLongPress = 500 }: PressHandlers) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isHeld = useRef(false);
  const wasLong = useRef(false);
  useEffect(() => () => clearTimeout(timer.current), []);

  const holdLong = () => {
    wasLong.current = true;
    onLongPress?.();
  };
  const start = (event: PressStart) => {
    isHeld.current = true;
    wasLong.current = false;
    if (onLongPress) timer.current = setTimeout(holdLong, delayLongPress);
    onPressIn?.(event);
  };
  const end = () => {
    if (!isHeld.current) return;
    isHeld.current = false;
    clearTimeout(timer.current);
    onPressOut?.();
  };
  return {
    // Of a disabled button the browser keeps back only the click.
    onPointerDown: (event: PointerEvent<HTMLButtonElement>) =>
      event.button === 0 && !event.currentTarget.disabled && start(event),
    onPointerUp: end,
    onPointerLeave: end,
    onPointerCancel: end,
    onKeyDown: (event: KeyboardEvent<HTMLButtonElement>) => {
      if (event.key !== ' ' && event.key !== 'Enter') return;
      // The browser would press again and again while Enter is held down.
      if (event.repeat) event.preventDefault();
      else start(event);
    },
    onKeyUp: end,
    onBlur: end,
    onClick: (event: MouseEvent<HTMLButtonElement>) => !wasLong.current && onPress?.(event),
    onContextMenu: (event: MouseEvent) => onLongPress && event.preventDefault(),
  };
}

/** The button under all buttons: it has no look of its own. */
export function Pressable(props: PressableProps) {
  const { onPress, onPressIn, onPressOut, onLongPress, delayLongPress, busy, style, testID, ...button } = props;
  const styles = useStyles();
  const hold = useHold({ onPress, onPressIn, onPressOut, onLongPress, delayLongPress });
  return (
    <button
      type="button"
      {...button}
      {...(busy ? { 'aria-busy': true, 'aria-disabled': true } : hold)}
      {...{ [RETENTION_ATTRIBUTE]: useContext(PressRetentionContext) }}
      className={cx(styles.root, style)}
      data-testid={testID}
    />
  );
}
