import { css } from '@emotion/css';
import { cx } from '../theme/cx';
import { useAppTheme } from '../theme/ThemeProvider';
import type { IconName } from './glyphs';
import { pictureOf } from './glyphs';

interface IconProps {
  name: IconName;
  /** In pixels; the theme's small icon size when not given. */
  size?: number;
  /** The colour of the text around it when not given. */
  color?: string;
  style?: string;
  testID?: string;
}

/** Nothing is drawn outside the picture: to clip it all the same would make each icon dearer to paint. */
const iconStyle = css({ display: 'inline-block', flexShrink: 0, width: '1em', height: '1em', overflow: 'visible' });

/** A picture only: whoever shows it without a text beside it gives the control its name. */
export function Icon({ name, size, color, style, testID }: IconProps) {
  const { sizing } = useAppTheme();
  const { width = 24, body = '' } = pictureOf(name) ?? {};
  return (
    <svg
      aria-hidden
      viewBox={`0 0 ${width} ${width}`}
      className={cx(iconStyle, style)}
      style={{ fontSize: size ?? sizing.iconSize.sm, color }}
      data-testid={testID}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: the drawings are a part of the page
      dangerouslySetInnerHTML={{ __html: body }}
    />
  );
}
