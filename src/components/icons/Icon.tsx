import { css } from '@emotion/css';
import { cx } from '../theme/cx';
import { useAppTheme } from '../theme/ThemeProvider';
import type { IconName } from './glyphs';
import { glyphOf } from './glyphs';

interface IconProps {
  name: IconName;
  /** In pixels; the theme's small icon size when not given. */
  size?: number;
  /** The colour of the text around it when not given. */
  color?: string;
  style?: string;
  testID?: string;
}

const glyphStyle = css({
  display: 'inline-block',
  flexShrink: 0,
  width: '1em',
  height: '1em',
  lineHeight: 1,
  fontWeight: 400,
  fontStyle: 'normal',
  textAlign: 'center',
  whiteSpace: 'nowrap',
});

/** A picture only: whoever shows it without a text beside it gives the control its name. */
export function Icon({ name, size, color, style, testID }: IconProps) {
  const { sizing } = useAppTheme();
  const { fontFamily, character } = glyphOf(name);
  return (
    <span
      aria-hidden
      className={cx(glyphStyle, style)}
      style={{ fontFamily, fontSize: size ?? sizing.iconSize.sm, color }}
      data-testid={testID}
    >
      {character}
    </span>
  );
}
