/*
 * Draws a ring with a gap on its right that turns once in 0.8 seconds, without end. Its lengths
 * are in `em`, so the font size set on the element scales width and border together: at 36 the
 * border is about 4 pixels.
 */
import { keyframes } from '@emotion/css';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';

interface SpinnerProps {
  size?: 'small' | 'large' | number;
  color?: string;
  style?: string;
}

/**
 * Without a `from`, the turn starts at the element's own, unturned state.
 */
const turn = keyframes({ to: { transform: 'rotate(360deg)' } });

const useStyles = makeThemedStyles({
  ring: {
    display: 'inline-block',
    flexShrink: 0,
    border: '0.11em solid currentColor',
    borderRightColor: 'transparent',
    borderRadius: '50%',
    width: '1em',
    height: '1em',
    animation: `${turn} 0.8s linear infinite`,
  },
});

const SIZES = { small: 20, large: 36 };

/** A picture only: what it stands for says that it is busy. */
export function Spinner({ size = 'small', color, style }: SpinnerProps) {
  const { colors } = useAppTheme();
  const styles = useStyles();
  return (
    <span
      aria-hidden
      className={cx(styles.ring, style)}
      style={{ fontSize: typeof size === 'number' ? size : SIZES[size], color: color ?? colors.general.active }}
    />
  );
}
