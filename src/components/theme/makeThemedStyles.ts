import { css } from '@emotion/css';
import type { CSSObject } from '@emotion/css/create-instance';
import type { CSSProperties } from 'react';
import { useAppTheme } from './ThemeProvider';
import type { Theme } from './theme';

/** CSS properties by their DOM names (a bare number is in pixels), and nested selectors such as "&:active". */
export interface Style extends CSSProperties {
  [nested: `&${string}` | `@${string}`]: Style;
}
type ClassNames<Name extends string> = Readonly<Record<Name, string>>;

function toClassNames<Name extends string>(styles: Record<Name, Style>): ClassNames<Name> {
  const named = Object.entries<Style>(styles).map(([name, style]) => [name, css(style as CSSObject)]);
  return Object.fromEntries(named) as ClassNames<Name>;
}

const keyOf = (props: unknown): unknown =>
  typeof props === 'object' && props !== null ? JSON.stringify(props) : props;

function getOrMake<K, V>(map: Map<K, V>, key: K, make: () => V): V {
  const found = map.get(key);
  if (found !== undefined) return found;
  const made = make();
  map.set(key, made);
  return made;
}

/**
 * The styles of a component, written once beside it:
 *
 *   const useStyles = makeThemedStyles((theme, deviceType: DeviceType) => ({
 *     card: { padding: theme.sizing.spacing[40], background: theme.colors.backgroundColors.lighter },
 *     selected: { borderColor: theme.colors.general.active },
 *   }));
 *
 *   const styles = useStyles(useDeviceType());
 *   <div className={cx(styles.card, isSelected && styles.selected, style)}>
 *
 * A component takes the styles of its caller the same way: its `style`, `labelStyle` and the like are class names. The
 * class names for one theme and one value of the argument are made once for the whole page, so the argument must be
 * plain data with few different values: what moves or is measured goes into the element's own `style`.
 */
export function makeThemedStyles<Name extends string, P = void>(
  definition: Record<Name, Style> | ((theme: Theme, props: P) => Record<Name, Style>),
): (props: P) => ClassNames<Name> {
  const byTheme = new Map<Theme, Map<unknown, ClassNames<Name>>>();
  return (props) => {
    const theme = useAppTheme();
    const byProps = getOrMake(byTheme, theme, () => new Map<unknown, ClassNames<Name>>());
    return getOrMake(byProps, keyOf(props), () =>
      toClassNames(typeof definition === 'function' ? definition(theme, props) : definition),
    );
  };
}
