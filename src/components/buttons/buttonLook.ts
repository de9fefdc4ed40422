/*
 * Maps the type of a labelled button to its colours at rest, pressed and disabled. It only reads
 * the theme and keeps no state, so the same theme and type give the same colours. The disabled and
 * pressed sets that several types share are built first, and the switch then combines them with
 * the colours of the type.
 */
import type { Theme } from '../theme/theme';

export type ButtonType = 'primary' | 'secondary' | 'errorPrimary' | 'errorSecondary' | 'success' | 'text';

interface Colors {
  background: string;
  text: string;
}

/**
 * A pressed look has no border colour, so the border stays as it is at rest.
 */
interface Look extends Colors {
  border: string;
  pressed: Colors;
  disabled: Colors & { border: string };
}

/** The colours of a labelled button, by what it stands for. */
export function buttonLook({ colors }: Theme, type: ButtonType): Look {
  const { primary, secondary, errorPrimary, errorSecondary, success } = colors.button;
  // Used by the filled types and by `errorSecondary`, so those look the same once disabled,
  // whatever their colour at rest.
  const disabled = {
    background: primary.disabledBackground,
    text: primary.disabledText,
    border: primary.disabledBorder,
  };
  const disabledSecondary = {
    background: secondary.disabledBackground,
    text: secondary.disabledText,
    border: secondary.disabledBorder,
  };
  const pressedSecondary = { background: secondary.pressedBackground, text: secondary.text };
  // No default case: a new `ButtonType` needs a case here to get any colours.
  switch (type) {
    case 'primary':
      return { ...primary, pressed: { background: primary.pressedBackground, text: primary.text }, disabled };
    case 'secondary':
      return { ...secondary, pressed: pressedSecondary, disabled: disabledSecondary };
    case 'errorPrimary':
      return {
        ...errorPrimary,
        border: 'transparent',
        pressed: { background: errorPrimary.backgroundPressed, text: errorPrimary.text },
        disabled,
      };
    case 'errorSecondary':
      // Takes the background and the border from `secondary`. The red text has to come after the
      // spread, which would otherwise put back the text colour of `secondary`.
      return {
        ...secondary,
        text: errorSecondary.text,
        pressed: { background: errorSecondary.backgroundPressed, text: errorSecondary.text },
        disabled,
      };
    case 'success':
      return {
        background: success.background,
        text: primary.text,
        border: 'transparent',
        pressed: { background: success.pressedBackground, text: primary.text },
        disabled,
      };
    case 'text':
      // Looks like a link at rest but gets the background of a secondary button while pressed.
      // Disabled, it borrows only the text colour of `secondary`, as a background or border would
      // make it look like another type.
      return {
        background: 'transparent',
        text: colors.font.link,
        border: 'transparent',
        pressed: pressedSecondary,
        disabled: { ...disabledSecondary, background: 'transparent', border: 'transparent' },
      };
  }
}
