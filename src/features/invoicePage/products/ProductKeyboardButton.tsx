import { memo } from 'react';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { useDragSafePress } from '@/components/press/useDragSafePress';
import { fittingSize } from '@/components/text/fittingSize';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import type { Theme } from '@/components/theme/theme';
import { KeyboardButtonKind } from '@/core/constants/enums';
import { isDarkColor } from '@/core/utils/colors';
import { getButtonColors } from '@/features/catalog/keyboards/rules/buttonColors';
import type { KeyboardButton } from '@/features/catalog/keyboards/types';

interface ProductKeyboardButtonProps {
  button: KeyboardButton;
  buttonHeight: number;
  /** Null: as the theme has it. */
  fontSize: number | null;
  /** Its product comes with a choice of side dishes. */
  asksOnAdd?: boolean;
  /** Gets the button, and so is the same function for all of them. */
  onPress: (button: KeyboardButton) => void;
}

/** The keyboard says how wide its buttons are, so that each fits its letters without measuring. */
export const BUTTON_WIDTH = '--button-width';

/** The shop has few colours and sizes, however many buttons. */
interface ButtonLook {
  color: string | null;
  height: number;
  isOpener: boolean;
}

/** What opens more buttons has an outline of its colour, what sells is filled with it. */
function coloursOf({ colors, palette }: Theme, { color, isOpener }: ButtonLook) {
  const edge = 'rgba(0, 0, 0, 0.1)';
  const { lighter } = colors.backgroundColors;
  if (isOpener) return { border: `2px solid ${color ?? edge}`, background: lighter, color: colors.font.link };
  const text = color ? (isDarkColor(color) ? palette.neutral0 : palette.neutral800) : colors.font.primary;
  return { border: `1px solid ${edge}`, background: color ?? lighter, color: text };
}

const useLook = makeThemedStyles((theme, look: ButtonLook) => ({
  button: {
    position: 'relative',
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    borderRadius: theme.sizing.borderRadius.sm,
    minWidth: 0,
    height: look.height,
    padding: '4px 1px',
    ...coloursOf(theme, look),
    [PRESSED]: { opacity: 0.6 },
  },
}));

const useStyles = makeThemedStyles(({ palette }) => ({
  text: {
    display: '-webkit-box',
    WebkitBoxOrient: 'vertical',
    /** Narrow buttons break long names, which are then known by their beginning. */
    WebkitLineClamp: 3,
    hyphens: 'auto',
    overflow: 'hidden',
    maxWidth: '100%',
    fontWeight: 600,
    lineHeight: 1.2,
    overflowWrap: 'anywhere',
    textAlign: 'center',
    /** "200 g" stays in one line. */
    textWrap: 'balance',
  },
  oneLine: { WebkitLineClamp: 1 },
  picture: { flex: 1, minHeight: 0, maxWidth: '100%', objectFit: 'contain' },
  behind: { position: 'absolute', inset: 0, display: 'grid', placeItems: 'center', opacity: 0.2 },
  corner: { position: 'absolute', top: 4, right: 4, display: 'flex', opacity: 0.4 },
  onPicture: { borderRadius: '50%', padding: 3, background: palette.neutral0, opacity: 1 },
}));

function LayersIcon({ color, height, hasPicture }: { color: string; height: number; hasPicture: boolean }) {
  const styles = useStyles();
  return (
    <span className={hasPicture ? cx(styles.corner, styles.onPicture) : styles.behind}>
      <Icon name="layers" size={hasPicture ? 14 : height - 16} color={color} />
    </span>
  );
}

/** A button of the shop's own keyboard, in the shop's own colours. */
export const ProductKeyboardButton = memo(function ProductKeyboardButton(props: ProductKeyboardButtonProps) {
  const { button, buttonHeight: height, fontSize, asksOnAdd, onPress } = props;
  const { buttonKind, btnImage, displayText } = button;
  const styles = useStyles();
  const theme = useAppTheme();
  const { color, icon } = getButtonColors(button, theme);
  const isOpener = buttonKind === KeyboardButtonKind.group || buttonKind === KeyboardButtonKind.subPanel;
  const look = useLook({ color, height, isOpener });
  const press = useDragSafePress(() => onPress(button));
  if (buttonKind === KeyboardButtonKind.emptyButton) return <span style={{ height }} />;
  return (
    <Pressable {...press} style={look.button} testID={`productButton-${displayText}`}>
      {isOpener && <LayersIcon color={icon} height={height} hasPicture={!!btnImage} />}
      {asksOnAdd && (
        <span className={styles.corner}>
          <Icon name="tune" size={14} color="black" />
        </span>
      )}
      {btnImage && <img src={`data:image/png;base64,${btnImage}`} alt="" className={styles.picture} />}
      <span
        className={cx(styles.text, !!btnImage && styles.oneLine)}
        style={{ fontSize: fittingSize(displayText, fontSize ?? theme.fontSize.sm, `(var(${BUTTON_WIDTH}) - 4px)`) }}
      >
        {displayText}
      </span>
    </Pressable>
  );
});
