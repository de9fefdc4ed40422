/*
 * Gives each part of the interface its colour by purpose, in a light, a pink and a dark theme. One
 * table holds three shades per role side by side, and `resolve` walks it once per theme to pick
 * one shade and turn its name into the palette's value. The three resulting trees have the shape
 * of the table, with a plain string where a tuple stood. They are built once, when the module
 * loads, so reading a colour later is a plain property access. The type of the result is derived
 * from the same table, so a new role needs an entry there and nowhere else.
 */
import type { ColorName } from './palette';
import { palette } from './palette';

/**
 * A name added here makes the compiler ask for an entry in `colorRoles`, but not for one in
 * `SCHEMES`, nor for a further shade in the tuples: those have to be added by hand.
 */
export type ThemeScheme = 'light' | 'pink' | 'dark';

/**
 * The place of a name is the index of its shade in every `Shades` tuple, so both must keep the
 * same order. With 'pink' and 'dark' swapped here the code would still compile, but the dark theme
 * would get the pink colours.
 */
const SCHEMES: readonly ThemeScheme[] = ['light', 'pink', 'dark'];

/** A role's colour in the light, the pink and the dark theme: a named colour, or one written out. */
type Shades = readonly [
  light: ColorName | `#${string}`,
  pink: ColorName | `#${string}`,
  dark: ColorName | `#${string}`,
];
/**
 * Groups nest to any depth: `general.active` is two names deep, `button.primary.background` three.
 * An array ends a branch, and anything else is a further group.
 */
interface Roles {
  readonly [role: string]: Shades | Roles;
}

/**
 * Every row reads light, pink, dark. `satisfies` checks that each row has three shades and that
 * each name is in the palette, yet keeps the exact role names; a plain annotation as `Roles` would
 * widen them to any string, and a misspelt role would no longer be an error where it is used.
 * Eight digits after the "#" carry the opacity in the last two: '#F5F5F599' has 0x99 = 153 of 255,
 * which is 60 percent.
 */
const roles = {
  general: {
    active: ['vornBlue650', 'pink400', 'vornBlue500'],
    tarquelFill: ['tarquelBlue', 'tarquelBlue', 'neutral0'],
  },
  backgroundColors: {
    body: ['neutral50', 'neutral50', 'neutral800'],
    lighter: ['neutral0', 'neutral0', 'neutral750'],
    gray: ['neutral50', 'neutral50', 'neutral650'],
    secondaryOnBody: ['vornBlue200', 'pink100', 'vornBlue800'],
    secondaryOnLighter: ['vornBlue150', 'pink50', 'vornBlue900'],
    primary: ['vornBlue625', 'pink550', 'vornBlue625'],
    primaryDark: ['vornBlue700', 'pink800', 'vornBlue700'],
    warning: ['orange700', 'orange700', 'orange900'],
    error: ['red500', 'red500', 'red500'],
    errorLight: ['red50', 'red50', 'red900'],
    success: ['green800', 'green800', 'greenCyan700'],
    successLight: ['green50', 'green100', 'greenCyan950'],
    admin: ['greenCyan500', 'greenCyan500', 'greenCyan500'],
    grayMedium: ['neutral200', 'neutral200', 'neutral500'],
    transparentBody: ['#F5F5F599', '#F5F5F599', '#19191E99'],
  },
  font: {
    primary: ['neutral800', 'neutral800', 'neutral200'],
    primaryMuted: ['neutral600', 'neutral600', 'neutral200'],
    secondary: ['neutral450', 'neutral450', 'neutral300'],
    link: ['vornBlue650', 'pink550', 'vornBlue400'],
    darkBlue: ['vornBlue700', 'pink700', 'vornBlue300'],
    warning: ['orange950', 'orange950', 'orange300'],
    white: ['neutral0', 'neutral0', 'neutral0'],
    onWarningBackground: ['neutral800', 'neutral800', 'neutral700'],
    onSuccessBackground: ['neutral0', 'neutral0', 'neutral0'],
    onSuccessLightBackground: ['green900', 'green900', 'greenCyan400'],
    error: ['red500', 'red500', 'red300'],
  },
  border: {
    light: ['neutral100', 'neutral100', 'neutral650'],
    medium: ['neutral200', 'pink100', 'neutral500'],
    blue: ['vornBlue200', 'pink100', 'vornBlue925'],
    error: ['red400', 'red400', 'red400'],
    enabledStroke: ['neutral400', 'neutral400', 'neutral400'],
  },
  appBar: {
    backgroundFill: ['vornBlue950', 'pink950', 'neutral800'],
  },
  switch: {
    enabled: ['neutral0', 'neutral0', 'vornBlue900'],
  },
  button: {
    primary: {
      background: ['vornBlue625', 'pink550', 'vornBlue650'],
      border: ['vornBlue650', 'pink600', 'vornBlue700'],
      text: ['neutral0', 'neutral0', 'neutral50'],
      secondaryText: ['vornBlue50', 'pink100', 'vornBlue200'],
      pressedBackground: ['vornBlue700', 'pink600', 'vornBlue625'],
      disabledBackground: ['neutral200', 'neutral200', 'neutral500'],
      disabledText: ['neutral500', 'neutral500', 'neutral200'],
      disabledBorder: ['neutral200', 'neutral200', 'neutral700'],
    },
    secondary: {
      background: ['#FFFFFF80', '#FFFFFF08', 'vornBlue900'],
      border: ['neutral400', 'neutral400', 'neutral400'],
      text: ['vornBlue800', 'pink550', 'vornBlue400'],
      secondaryText: ['vornBlue700', 'pink550', 'vornBlue400'],
      pressedBackground: ['vornBlue200', 'pink100', 'vornBlue800'],
      disabledBackground: ['neutral50', 'neutral50', 'neutral650'],
      disabledText: ['neutral300', 'neutral200', 'neutral300'],
      disabledBorder: ['neutral100', 'neutral50', 'neutral700'],
    },
    errorPrimary: {
      background: ['red500', 'red500', 'red500'],
      backgroundPressed: ['red600', 'red600', 'red600'],
      text: ['neutral0', 'neutral0', 'neutral0'],
    },
    errorSecondary: {
      text: ['red500', 'red500', 'red300'],
      background: ['#FFFFFF80', '#FFFFFF80', '#FFFFFF80'],
      backgroundPressed: ['red50', 'red50', 'red900'],
    },
    success: {
      background: ['green800', 'green800', 'green800'],
      pressedBackground: ['green900', 'green900', 'green900'],
    },
  },
  input: {
    background: ['neutral0', 'neutral0', 'neutral700'],
    backgroundFocused: ['neutral0', 'neutral0', 'neutral700'],
    border: ['neutral400', 'neutral400', 'neutral400'],
    borderFocused: ['vornBlue800', 'pink400', 'vornBlue300'],
    value: ['neutral800', 'neutral800', 'neutral50'],
    label: ['neutral700', 'neutral700', 'neutral100'],
    placeholder: ['neutral500', 'neutral500', 'neutral100'],
    disabledValue: ['neutral500', 'neutral500', 'neutral200'],
    disabledPlaceholder: ['neutral300', 'neutral300', 'neutral500'],
  },
  dropdown: {
    background: ['neutral0', 'neutral0', 'neutral600'],
    elementBackground: ['neutral50', 'neutral50', 'neutral500'],
    elementText: ['vornBlue900', 'pink900', 'neutral50'],
    pressedBackground: ['neutral200', 'neutral200', 'neutral700'],
    selectedBackground: ['vornBlue625', 'pink550', 'vornBlue650'],
    selectedBorder: ['vornBlue650', 'pink600', 'vornBlue700'],
    selectedText: ['neutral0', 'neutral0', 'neutral50'],
  },
  selection: {
    background: ['neutral0', 'neutral0', 'neutral650'],
    border: ['vornBlue150', 'neutral100', 'vornBlue900'],
    iconBackground: ['neutral50', 'neutral50', 'neutral500'],
    icon: ['neutral300', 'neutral300', 'neutral100'],
    selectedBackground: ['vornBlue50', 'pink50', 'vornBlue900'],
    selectedBorder: ['vornBlue650', 'pink550', 'vornBlue500'],
    selectedText: ['vornBlue650', 'pink550', 'vornBlue500'],
    pressedBackground: ['neutral100', 'neutral100', 'neutral600'],
    pressedBorder: ['neutral200', 'neutral200', 'neutral600'],
  },
  badge: {
    background: ['#FFB74D33', '#FFB74D33', '#FFB74D1A'],
    text: ['orange950', 'orange950', 'orange300'],
  },
  disabledSwitch: {
    track: ['#00000014', '#00000014', '#FFFFFF0D'],
    activeTrack: ['#0000001F', '#0000001F', '#FFFFFF1A'],
    thumb: ['#BDBDBD', '#BDBDBD', '#424242'],
  },
  modal: {
    backdrop: ['neutral650', 'pink800', '#000000'],
  },
  navigation: {
    background: ['vornBlue625', 'pink550', 'neutral750'],
    logo: ['neutral0', 'neutral0', 'vornBlue400'],
    element: {
      text: ['neutral50', 'neutral50', 'neutral200'],
      activeBackground: ['vornBlue700', 'pink600', 'neutral600'],
      activeText: ['neutral0', 'pink50', 'neutral0'],
    },
    secondary: {
      text: ['neutral0', 'pink50', 'vornBlue400'],
      border: ['vornBlue700', 'pink700', 'vornBlue950'],
      background: ['vornBlue650', 'pink600', 'vornBlue800'],
    },
    badge: {
      background: ['orange400', 'pink50', 'orange300'],
      text: ['neutral700', 'pink600', 'neutral700'],
    },
  },
  topbar: {
    background: ['vornBlue925', 'pink900', 'neutral750'],
    searchBackground: ['vornBlue950', 'pink800', 'neutral650'],
    secondaryText: ['neutral200', 'pink100', 'neutral300'],
  },
  tab: {
    text: ['neutral450', 'neutral450', 'neutral300'],
    activeText: ['neutral900', 'neutral900', 'neutral0'],
  },
  quickAction: {
    background: ['neutral0', 'neutral0', 'neutral700'],
    text: ['neutral650', 'neutral650', 'neutral200'],
    border: ['neutral100', 'neutral100', 'neutral800'],
    iconFill: ['vornBlue650', 'pink550', 'vornBlue400'],
  },
  itemToggle: {
    background: ['neutral100', 'neutral100', 'neutral650'],
    buttonBackground: ['neutral50', 'neutral50', 'neutral500'],
    text: ['neutral800', 'neutral800', 'neutral0'],
    activeBackground: ['vornBlue800', 'pink800', 'vornBlue300'],
    activeBorder: ['vornBlue900', 'pink950', 'vornBlue400'],
    activeText: ['neutral0', 'neutral0', 'neutral800'],
    activeButton: ['vornBlue800', 'pink700', 'neutral500'],
  },
  numpad: {
    number: {
      background: ['neutral0', 'neutral0', 'vornBlue900'],
      border: ['vornBlue200', 'pink100', 'vornBlue950'],
      text: ['vornBlue650', 'pink550', 'vornBlue400'],
    },
    disabled: {
      background: ['neutral200', 'neutral200', 'neutral600'],
      border: ['neutral300', 'neutral300', 'neutral700'],
      text: ['neutral600', 'neutral600', 'neutral300'],
    },
    other: {
      background: ['neutral50', 'neutral50', 'neutral700'],
      border: ['neutral100', 'pink100', 'neutral600'],
      text: ['neutral800', 'pink600', 'neutral50'],
    },
  },
  functionalButton: {
    background: ['neutral0', 'neutral0', 'vornBlue900'],
    border: ['vornBlue200', 'pink200', 'vornBlue650'],
  },
  verticalTabs: {
    text: ['neutral600', 'pink550', 'vornBlue400'],
    activeText: ['vornBlue650', 'pink600', 'vornBlue300'],
  },
} as const satisfies Roles;

/**
 * The counterpart of `resolve` in types: a tuple of shades becomes a string, a group is mapped
 * again. `resolve` itself only promises an `object`, so the two must be changed together, or the
 * cast in `build` would hide the difference.
 */
type Resolved<T> = { readonly [K in keyof T]: T[K] extends Shades ? string : Resolved<T[K]> };

/**
 * All themes share this one shape, so a component can read a role without knowing which theme is
 * on.
 */
export type ColorRoles = Resolved<typeof roles>;

/**
 * Makes a new tree for the shade at index `scheme` and leaves the table as it is, since the other
 * themes are still to be read from it. For index 2, `general.active` picks 'vornBlue500' from its
 * row and returns what the palette has under that name.
 */
function resolve(group: Roles, scheme: number): object {
  return Object.fromEntries(
    Object.entries(group).map(([role, value]) => {
      // A group is resolved by the same function with the same index, so one call at the top
      // settles the theme for the whole tree. `Array.isArray` doesn't narrow a readonly tuple in
      // the types, hence the casts here and below.
      if (!Array.isArray(value)) return [role, resolve(value as Roles, scheme)];
      // The index has to be 0, 1 or 2. For any other the shade would be undefined, and
      // `startsWith` on the next line would throw while the module loads.
      const color = (value as Shades)[scheme] as string;
      // A colour that is written out goes through as it stands, with its opacity if it has one:
      // `transparentBody` in the dark theme stays '#19191E99'. Everything else is looked up as a
      // name, so a written colour must begin with "#".
      return [role, color.startsWith('#') ? color : palette[color as ColorName]];
    }),
  );
}

/**
 * Turns the name of a theme into its column: 'light' is 0, 'pink' 1, 'dark' 2. `indexOf` gives -1
 * for a name that isn't in `SCHEMES`, which is no index of a shade, so each `ThemeScheme` has to
 * be listed there.
 */
const build = (scheme: ThemeScheme) => resolve(roles, SCHEMES.indexOf(scheme)) as ColorRoles;

/** What each colour is for, in each theme. */
export const colorRoles: Record<ThemeScheme, ColorRoles> = {
  light: build('light'),
  pink: build('pink'),
  dark: build('dark'),
};
