import { KeyboardButtonKind } from '@/core/constants/enums';
import { changeRGBColorByOffset, darkenColor } from '@/core/utils/colors';
import type { KeyboardButton } from '../types';

/** The strong colours that the back office offers, and the calm ones in which the till shows them. */
const PANEL_BUTTONS_COLOR_MATCHES: ReadonlyMap<string, string> = new Map([
  ['#2196f3', '#D4EDFF'],
  ['#ffc107', '#FFEECC'],
  ['#ff9800', '#FFEECC'],
  ['#795548', '#EDD8C2'],
  ['#00bcd4', '#DEF5F4'],
  ['#f40400', '#F18C8E'],
  ['#e91e63', '#ffbbcc'],
  ['#9c27b0', '#ab93c9'],
  ['#673ab7', '#ab93c9'],
  ['#3f51b5', '#69779b'],
  ['#009688', '#78b0a0'],
  ['#4caf50', '#bbeaa6'],
  ['#8bc34a', '#bbeaa6'],
  ['#ff5722', '#ffd19a'],
  ['#607d8b', '#b1bed5'],
  ['#5d5d5d', '#b1bed5'],
]);

function getButtonColor({ buttonKind, backgroundColor }: KeyboardButton, scheme: string): string | null {
  if (!backgroundColor || buttonKind === KeyboardButtonKind.emptyButton) return null;
  const color = PANEL_BUTTONS_COLOR_MATCHES.get(backgroundColor) ?? backgroundColor;
  if (scheme === 'dark') return darkenColor(color, 0.15);
  return scheme === 'pink' ? changeRGBColorByOffset(color, 'green', -47) : color;
}

/** A button's own colour, if it has one, and that of the icons on it. */
export function getButtonColors(
  button: KeyboardButton,
  { scheme, dark }: { scheme: string; dark: boolean },
): { color: string | null; icon: string } {
  const color = getButtonColor(button, scheme);
  if (button.btnImage || !color) return { color, icon: 'black' };
  return { color, icon: dark ? darkenColor(color, 0.45) : color };
}
