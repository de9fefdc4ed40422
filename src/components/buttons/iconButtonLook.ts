/*
 * Maps the type of a round icon button to its colours at rest, pressed and disabled. Unlike the
 * look of a labelled button, each state here has a border colour too, so a type has to say what
 * its border does while pressed. The flat types share one disabled look, and the filled ones go
 * through `disabledOf`.
 */
import type { Theme } from '../theme/theme';

export type IconButtonType = 'primary' | 'secondary' | 'success' | 'errorFlat' | 'flat' | 'header';

interface Colors {
  background: string;
  text: string;
  border: string;
}

interface Look extends Colors {
  pressed: Colors;
  disabled: Colors;
}

/**
 * Renames the theme's disabled fields to the three that a state needs. `success` passes in
 * `primary`, so both look alike when disabled.
 */
const disabledOf = (colors: { disabledBackground: string; disabledText: string; disabledBorder: string }): Colors => ({
  background: colors.disabledBackground,
  text: colors.disabledText,
  border: colors.disabledBorder,
});

/** The colours of a round icon button, by what it stands for. */
export function iconButtonLook({ colors }: Theme, type: IconButtonType): Look {
  const { primary, secondary, errorSecondary, success } = colors.button;
  // Both are transparent rather than missing, so the border keeps its width and a flat button is
  // as large as a filled one.
  const flat = { background: 'transparent', border: 'transparent' };
  const disabledFlat = {
    background: secondary.disabledBackground,
    text: colors.font.secondary,
    border: secondary.disabledBorder,
  };
  switch (type) {
    case 'primary':
      // The pressed state repeats the colours at rest and replaces only the background, so the
      // spread has to come first.
      return {
        ...primary,
        pressed: { ...primary, background: primary.pressedBackground },
        disabled: disabledOf(primary),
      };
    case 'secondary':
      return {
        ...secondary,
        pressed: { ...secondary, background: secondary.pressedBackground },
        disabled: disabledOf(secondary),
      };
    case 'success': {
      const pressed = {
        background: success.pressedBackground,
        text: primary.text,
        border: success.pressedBackground,
      };
      // At rest the button already has the text and the border of the pressed state, and only the
      // background differs. The border therefore shows as a darker or lighter ring until a press
      // makes the background match it.
      return { ...pressed, background: success.background, pressed, disabled: disabledOf(primary) };
    }
    case 'errorFlat':
      return {
        ...flat,
        text: errorSecondary.text,
        pressed: {
          background: errorSecondary.backgroundPressed,
          text: errorSecondary.text,
          border: 'transparent',
        },
        disabled: disabledFlat,
      };
    // On the dark bar over a phone's main screens.
    case 'header': {
      // Mixing a colour with `transparent` lowers its opacity and keeps its hue: an opaque
      // background is half see-through while pressed, and white text keeps 40% of its opacity when
      // disabled. The bar behind the button shows through in both cases.
      const { searchBackground } = colors.topbar;
      const white = { text: colors.font.white, border: 'transparent' };
      return {
        ...white,
        background: searchBackground,
        pressed: { ...white, background: `color-mix(in srgb, ${searchBackground} 50%, transparent)` },
        disabled: { ...flat, text: `color-mix(in srgb, ${white.text} 40%, transparent)` },
      };
    }
    case 'flat':
      // At rest only the icon is visible, in the colour of a link. A press brings in the
      // background and text of `secondary`, still without a border.
      return {
        ...flat,
        text: colors.font.link,
        pressed: { background: secondary.pressedBackground, text: secondary.text, border: 'transparent' },
        disabled: disabledFlat,
      };
  }
}
