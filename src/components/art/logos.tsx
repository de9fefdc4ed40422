/*
 * Draws the mark alone or with the name beside it, from the one path in `MARK`. `NameAndMark`
 * places both for a given height, and the logos wrap it or the bare path in an `Art` with a view
 * box that fits. Where `fill` stands after the spread of `props` the caller can't change it, and
 * where it stands before, it is only a default.
 */
import { useAppTheme } from '../theme/ThemeProvider';
import type { ArtProps } from './Art';
import { Art } from './Art';

/** The till's mark on a field of 100 by 100. */
const MARK = 'M4 12h25l21 47 21-47h25L61 90H39z';

/**
 * `size` is the side of the mark's field in units of the outer view box, and the text follows from
 * it. With `x` 1 and `size` 23 the mark is scaled by 0.23, and the text starts at 27.45 with its
 * baseline at 18.4 and a font size of 19.55.
 */
export function NameAndMark({ x, size }: { x: number; size: number }) {
  return (
    <>
      <path transform={`translate(${x}) scale(${size / 100})`} d={MARK} />
      <text
        x={x + size * 1.15}
        y={size * 0.8}
        fontFamily="'Red Hat Display Variable', sans-serif"
        fontSize={size * 0.85}
        fontWeight="700"
      >
        vornex
      </text>
    </>
  );
}

/**
 * The theme decides the colour here, since `fill` comes after `props`.
 */
export function AppLogo(props: ArtProps) {
  const { dark } = useAppTheme();
  return (
    <Art viewBox="0 -3 94 29" {...props} fill={dark ? '#FFF' : '#223B73'}>
      <NameAndMark x={1} size={23} />
    </Art>
  );
}

/**
 * `color` becomes the fill, even when it is undefined. The shadow stays when a caller passes a
 * `style`, unless that sets its own `filter`, but the default shift of 20 to the left is then
 * dropped.
 */
export const LoadingDataLogo = ({ color, style, ...props }: ArtProps & { color?: string }) => (
  <Art
    viewBox="0 0 210 80"
    width={210}
    height={80}
    {...props}
    fill={color}
    style={{ filter: 'drop-shadow(0 10px 10px rgb(0 0 0 / 25%))', ...(style ?? { position: 'relative', left: -20 }) }}
  >
    <NameAndMark x={8} size={50} />
  </Art>
);

/**
 * The shift centres the field of 100: (116.53 - 100) / 2 is about 8.3, and (110.78 - 100) / 2
 * about 5.4.
 */
export const LoadingScreenLogo = (props: ArtProps) => (
  <Art viewBox="0 0 116.53 110.78" {...props}>
    <path transform="translate(8.3 5.4)" d={MARK} />
  </Art>
);

/** The till's mark, beside what it notifies of. */
export function NotificationItemIcon(props: ArtProps) {
  const { dark, palette } = useAppTheme();
  // The mark spans 12 to 90 in height, so its middle, 51, lands at 65.2 after the shift, half of
  // 130.37.
  return (
    <Art viewBox="0 0 130.37 130.37" fill={dark ? '#fff' : palette.vornBlue600} {...props}>
      <path transform="translate(15.2 14.2)" d={MARK} />
    </Art>
  );
}
