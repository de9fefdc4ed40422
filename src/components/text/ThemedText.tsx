import type { ElementType, HTMLAttributes, ReactNode } from 'react';
import { cx } from '../theme/cx';
import type { FontType, ThemeFontSize } from '../theme/fonts';
import { fontFamilies } from '../theme/fonts';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { Theme } from '../theme/theme';
import { cutBesideLetters, ellipsis } from './ellipsis';

export type TextAccent = keyof Theme['colors']['font'];

interface TextLook {
  type?: FontType;
  size?: ThemeFontSize | number;
  /** A role of `colors.font`, or any colour. */
  accent?: TextAccent | (string & {});
  fontWeight?: number;
  fontStyle?: 'normal' | 'italic';
  /** "start" is for messages: each line begins where its language does. */
  textAlign?: 'left' | 'center' | 'right' | 'start';
  /** A factor of the font size. */
  lineHeight?: number;
  /** Longer text ends in an ellipsis. */
  numberOfLines?: number;
}

export interface ThemedTextProps extends TextLook, Omit<HTMLAttributes<HTMLElement>, 'style'> {
  disabled?: boolean;
  style?: string;
  testID?: string;
  /** The element: "h1" to "h3" for a heading, "label" for a field's name, "p" for a paragraph. */
  as?: ElementType;
  htmlFor?: string;
  children?: ReactNode;
}

function clipped(lines: number | undefined) {
  if (!lines) return { whiteSpace: 'pre-wrap' } as const;
  if (lines === 1) return ellipsis;
  return {
    ...cutBesideLetters,
    display: '-webkit-box',
    WebkitBoxOrient: 'vertical',
    WebkitLineClamp: lines,
    whiteSpace: 'pre-wrap',
  } as const;
}

const useStyles = makeThemedStyles((theme, look: TextLook) => {
  const { type = 'body', size = 'md', accent = 'primary', textAlign = 'left' } = look;
  const fontRoles: Record<string, string> = theme.colors.font;
  return {
    text: {
      display: 'block',
      fontFamily: type === 'title' ? `var(--title-face, ${fontFamilies.title})` : fontFamilies.body,
      fontSize: typeof size === 'number' ? size : theme.fontSize[size],
      fontWeight: look.fontWeight ?? 400,
      fontStyle: look.fontStyle,
      lineHeight: look.lineHeight ?? 1.4,
      color: Object.hasOwn(fontRoles, accent) ? fontRoles[accent] : accent,
      textAlign,
      overflowWrap: 'break-word',
      ...clipped(look.numberOfLines),
    },
    disabled: { opacity: 0.5 },
  };
});

/** A text as it is given; `TranslatedText` takes a key of the dictionary. */
export function ThemedText({
  type,
  size,
  accent,
  fontWeight,
  fontStyle,
  textAlign,
  lineHeight,
  numberOfLines,
  disabled = false,
  style,
  testID,
  as: Element = 'span',
  ...rest
}: ThemedTextProps) {
  const styles = useStyles({ type, size, accent, fontWeight, fontStyle, textAlign, lineHeight, numberOfLines });
  return <Element {...rest} className={cx(styles.text, style, disabled && styles.disabled)} data-testid={testID} />;
}
