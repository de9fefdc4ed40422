/*
 * Draws one toast and decides when it asks to be taken away. Its time running out, a swipe and the
 * close button all end in the same call to `removeToast`; the parent does the removing, and the
 * toast stays drawn until then. The colours are worked out from the theme and the toast's type in
 * one place, which the message line uses as well. One fade time is shared by the styles and the
 * timers, so that removal comes just as the movement ends.
 */
import { keyframes } from '@emotion/css';
import { useEffect, useState } from 'react';
import type { Toaster, ToasterType } from '@/core/toaster/types';
import { RoundIconButton } from '../buttons/RoundIconButton';
import { useLatest } from '../hooks/useLatest';
import { useSwipe } from '../hooks/useSwipe';
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import { Pressable } from '../press/Pressable';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';
import type { Theme } from '../theme/theme';

interface ToastMessageProps {
  toast: Toaster;
  removeToast: (toast: Toaster) => void;
  isMobile: boolean;
  /** The edge from which it comes in. */
  from?: 'top' | 'bottom';
  /**
   * A class name for the message and the smaller line below it.
   */
  textStyle?: string;
  /**
   * A class name for the outermost element. It comes last in `cx`, so it holds over the toast's
   * own styles.
   */
  style?: string;
}

/**
 * Milliseconds, for a toast that names no duration.
 */
const SHOWN_FOR = 3000;
/**
 * Milliseconds, for the entrance, the transitions and the timers that wait for them. If a timer
 * were shorter than its transition, the toast would vanish half faded.
 */
const FADE_TIME = 250;

/**
 * Gives only the starting state; the browser animates from there to the element's normal one. From
 * the top it starts 20px higher, from the bottom 20px lower.
 */
const comeFrom = (edge: 'top' | 'bottom'): string =>
  keyframes({ from: { opacity: 0, transform: `translateY(${edge === 'top' ? -20 : 20}px)` } });
/**
 * Made once on loading, so that the styles only refer to them by name.
 */
const entrances = { top: comeFrom('top'), bottom: comeFrom('bottom') };

/** The colours tell what kind of message it is. */
export function toastLook({ colors, palette }: Theme, type: ToasterType) {
  const { success, warning, error } = colors.backgroundColors;
  const { onSuccessBackground, onWarningBackground, white } = colors.font;
  // Translucent black, so it darkens whichever background it lies on. `MessageLine` also uses the
  // border colour as the background of its pressed line.
  const border = 'rgba(0, 0, 0, 0.15)';
  // There is no default: a new `ToasterType` needs a case of its own, as callers read the fields
  // of the result straight away.
  switch (type) {
    case 'success':
      return { background: success, border, text: onSuccessBackground, icon: onSuccessBackground };
    case 'warning':
      return { background: warning, border, text: onWarningBackground, icon: onWarningBackground };
    case 'danger':
      return { background: error, border, text: white, icon: white };
    case 'normal':
      return {
        background: palette.neutral0,
        border: colors.border.blue,
        text: palette.neutral750,
        icon: colors.general.active,
      };
  }
}

const useStyles = makeThemedStyles((theme, { type, from }: { type: ToasterType; from: 'top' | 'bottom' }) => {
  const look = toastLook(theme, type);
  const { spacing, borderRadius } = theme.sizing;
  // The host lets presses through to the page, so the toast has to turn pointer events on again
  // for itself.
  return {
    toast: {
      maxWidth: 600,
      pointerEvents: 'auto',
      animation: `${entrances[from]} ${FADE_TIME}ms ease-out`,
      '@media (prefers-reduced-motion: reduce)': { animation: 'none' },
    },
    mobile: { width: '100%' },
    box: {
      display: 'flex',
      alignItems: 'center',
      touchAction: 'pan-y',
      gap: spacing[30],
      padding: `${spacing[25]}px ${spacing[40]}px`,
      border: `1px solid ${look.border}`,
      borderRadius: borderRadius.md,
      background: look.background,
      color: look.text,
      boxShadow: theme.shadows.shadow8,
      transition: `opacity ${FADE_TIME}ms, translate ${FADE_TIME}ms`,
    },
    leaving: { opacity: 0 },
    texts: { flex: 1, minWidth: 0 },
  };
});

/** True from the moment when the toast's time is over; it is gone once it has faded. */
function useLeaving(duration: number, onGone: () => void): boolean {
  const [isLeaving, setLeaving] = useState(false);
  // The callback is new on every render. As a dependency it would restart the fade timer each
  // time; read through this ref, the newest one is called without that.
  const gone = useLatest(onGone);
  useEffect(() => {
    // Zero means no time limit, so no timer starts.
    if (duration === 0) return;
    const timer = setTimeout(() => setLeaving(true), duration);
    return () => clearTimeout(timer);
  }, [duration]);
  useEffect(() => {
    if (!isLeaving) return;
    // Counts from the render that began the fading: a duration of 500 gives a fade from 500 and
    // the removal at 750. Unmounting earlier clears the timer.
    const timer = setTimeout(() => gone.current(), FADE_TIME);
    return () => clearTimeout(timer);
  }, [isLeaving, gone]);
  return isLeaving;
}

function Texts({ toast, textStyle }: Pick<ToastMessageProps, 'toast' | 'textStyle'>) {
  return (
    <>
      <ThemedText accent="inherit" fontWeight={600} textAlign="start" style={textStyle}>
        {toast.message}
      </ThemedText>
      {toast.subMessage && (
        <ThemedText accent="inherit" size="xs" textAlign="start" style={textStyle}>
          {toast.subMessage}
        </ThemedText>
      )}
    </>
  );
}

export function ToastMessage({ toast, removeToast, isMobile, from = 'top', textStyle, style }: ToastMessageProps) {
  const styles = useStyles({ type: toast.type, from });
  const theme = useAppTheme();
  const iconColor = toastLook(theme, toast.type).icon;
  // Does not call the toast's `onClose`; `ToasterHost` does so once the toast has left the store.
  const remove = (): void => removeToast(toast);
  // `??` and not `||`, since a duration of 0 must stay 0 and not become the default.
  const isLeaving = useLeaving(toast.duration ?? SHOWN_FOR, remove);
  const swipe = useSwipe((direction, element) => {
    // Written straight onto the element, so no render is needed; the box's transition on
    // `translate` turns it into a slide. A positive direction goes right, a negative one left.
    element.style.translate = `${direction * 90}vw`;
    setTimeout(remove, FADE_TIME);
  });
  // The same texts go into a pressable when the toast has an `onPress`, otherwise into a plain
  // element, so that it does not pass for a button. A press hands over the id and does not remove
  // the toast.
  const texts = <Texts toast={toast} textStyle={textStyle} />;
  return (
    <div className={cx(styles.toast, isMobile && styles.mobile, style)}>
      <div {...swipe} role="presentation" className={cx(styles.box, isLeaving && styles.leaving)}>
        {toast.icon && <Icon name={toast.icon as IconName} size={theme.sizing.iconSize.lg} color={iconColor} />}
        {toast.onPress ? (
          <Pressable style={styles.texts} onPress={() => toast.onPress?.(toast.id)}>
            {texts}
          </Pressable>
        ) : (
          <div className={styles.texts}>{texts}</div>
        )}
        <RoundIconButton
          icon="close"
          type="flat"
          size="small"
          iconColor={iconColor}
          label="labels.button.close"
          onPress={remove}
        />
      </div>
    </div>
  );
}
