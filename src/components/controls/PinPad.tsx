/*
 * Lays out rows of keys and hands each press to one callback as the key itself. `PinPad` walks
 * through the rows and gives every `Key` its handlers; `Key` decides how it looks, an icon on an
 * action key or the bare character. What has been typed is not kept here, so the owner has to
 * append, delete and clear.
 */
import type { ReactNode } from 'react';
import { useTranslate } from '@/translations/useTranslate';
import { Icon } from '../icons/Icon';
import type { PressHandlers } from '../press/Pressable';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { LYING_PHONE } from '../theme/lyingPhone';
import { makeThemedStyles } from '../theme/makeThemedStyles';

type PinPadKey = number | string;

interface PinPadProps {
  /** A long press on "backspace" gives the empty text: clear all. */
  onButtonPress: (key: PinPadKey) => void;
  /** Rows of keys; an empty text leaves its place free. */
  buttons?: readonly (readonly PinPadKey[])[];
  /** The field that they fill takes digits itself: nobody wants to pass the keys on the way of Tab. */
  outsideTabOrder?: boolean;
  /** Shown above the keys. */
  customContent?: ReactNode;
  containerStyle?: string;
}

const DIGITS = [
  [1, 2, 3],
  [4, 5, 6],
  [7, 8, 9],
];

/**
 * The digits are numbers and the keys at the sides are texts, so an owner that compares keys
 * strictly must look for 0 and not for '0'.
 */
const KEYS: readonly (readonly PinPadKey[])[] = [...DIGITS, ['keyboard', 0, 'backspace']];

/** For sums and quantities. */
export const DECIMAL_KEYS: readonly (readonly PinPadKey[])[] = [...DIGITS, ['.', 0, 'backspace']];

/**
 * The gap depends on the device, so `PinPad` and `Key` both have to pass the device type to get
 * their styles.
 */
const useStyles = makeThemedStyles(({ colors, sizing, fontSize }, deviceType: DeviceType) => {
  const { number, other } = colors.numpad;
  const gap = sizing.spacing[deviceType === DeviceType.Mobile ? 20 : 10];
  return {
    pad: { display: 'flex', flexDirection: 'column', gap },
    row: { display: 'flex', flex: 1, gap },
    key: {
      display: 'flex',
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      border: `1px solid ${number.border}`,
      borderRadius: sizing.borderRadius.lg,
      minWidth: 0,
      minHeight: 56,
      [LYING_PHONE]: { minHeight: 46 },
      background: number.background,
      color: colors.font.link,
      fontSize: fontSize['3xl'],
      fontWeight: 600,
      [PRESSED]: { background: colors.button.secondary.pressedBackground },
    },
    action: { borderColor: other.border, background: other.background },
    missing: { visibility: 'hidden' },
  };
});

/**
 * The tab index and the press handlers travel together in `press` and reach the button in both
 * branches. The two named keys show only an icon, so they need a translated name for screen
 * readers.
 */
function Key({ name, ...press }: { name: PinPadKey; tabIndex?: number } & PressHandlers) {
  const styles = useStyles(useDeviceType());
  const translate = useTranslate();
  if (name === 'backspace' || name === 'keyboard') {
    return (
      <Pressable
        {...press}
        aria-label={translate(`labels.button.${name}`)}
        style={cx(styles.key, styles.action)}
        testID={`pinPadBtn-${name}`}
      >
        <Icon name={name} size={32} />
      </Pressable>
    );
  }
  // A free place is still a button, only hidden: it keeps its share of the width but can be
  // neither clicked nor focused. In a row of '', 0 and 'backspace' the 0 therefore stays in the
  // middle, under the 8.
  return (
    <Pressable {...press} style={cx(styles.key, name === '' && styles.missing)} testID={`pinPadBtn${name}`}>
      {name}
    </Pressable>
  );
}

/**
 * A row is known to React by its joined keys, such as "1,2,3", or by its index if that text is
 * empty. Free places are told apart by position: two of them at 0 and 2 become "empty0" and
 * "empty2". Other keys must not repeat within a row, nor whole rows within the pad. The long press
 * on "backspace" takes 1000 milliseconds.
 */
export function PinPad({ onButtonPress, buttons = KEYS, outsideTabOrder, customContent, containerStyle }: PinPadProps) {
  const styles = useStyles(useDeviceType());
  return (
    <div className={cx(styles.pad, containerStyle)}>
      {customContent}
      {buttons.map((row, index) => (
        <div key={row.join() || index} className={styles.row}>
          {row.map((key, place) => (
            <Key
              key={key === '' ? `empty${place}` : key}
              name={key}
              tabIndex={outsideTabOrder ? -1 : undefined}
              onPress={() => onButtonPress(key)}
              onLongPress={key === 'backspace' ? () => onButtonPress('') : undefined}
              delayLongPress={1000}
            />
          ))}
        </div>
      ))}
    </div>
  );
}
