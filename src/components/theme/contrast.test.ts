/*
 * Holds the colours of every theme to the contrast ratios that WCAG asks for: 4.5 for texts, 3 for
 * outlines. Two tables say which marks stand on which grounds, by functions that take the colours
 * out of a theme's roles. `tooFaint` tries each mark on each ground in all themes and lists the
 * pairs below the limit. `contrast` lays translucent colours over what is behind them before it
 * compares, so that the colour judged is the one seen.
 */
import { expect, test } from 'vitest';
import type { ColorRoles } from './colorRoles';
import { colorRoles } from './colorRoles';

type Rgb = [number, number, number];

/**
 * Index 0 to 2 is red, green and blue, 3 the opacity: in '#F5F5F599' index 3 reads characters 7
 * and 8, "99", which is 153. Colours need six or eight digits; the short form '#FFF' can't be read
 * this way.
 */
const byte = (hex: string, index: number): number => Number.parseInt(hex.slice(1 + 2 * index, 3 + 2 * index), 16);

/** The colour as it looks on its ground, where it lets that show through. */
function over(color: string, ground: Rgb): Rgb {
  // '#' and six digits make 7 characters, and such a colour is opaque. A longer one ends in its
  // opacity: 80 is 128 / 255, about 0.5.
  const alpha = color.length > 7 ? byte(color, 3) / 255 : 1;
  return ground.map((below, index) => byte(color, index) * alpha + below * (1 - alpha)) as Rgb;
}

/**
 * Relative luminance, from 0 for black to 1 for white, as the three weights add up to 1.
 */
function luminance(color: Rgb): number {
  const [red, green, blue] = color.map((channel) => {
    const share = channel / 255;
    // Undoes the sRGB curve, since only linear light may be added up. The straight part is for the
    // darkest channels: 10 / 255 is 0.039 and falls under it, 11 / 255 is 0.043 and doesn't.
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  }) as Rgb;
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function contrast(text: string, ground: string, page: string): number {
  // From the back to the front: the page on black, then the ground on the page. The mark is laid
  // on the result, not on the bare ground, as it may be translucent too.
  const behind = over(ground, over(page, [0, 0, 0]));
  // Sorted, because a text may be lighter or darker than its ground. The zeros only satisfy the
  // type; there are two values.
  const [dark = 0, light = 0] = [luminance(behind), luminance(over(text, behind))].sort((a, b) => a - b);
  // Runs from 1 for equal colours to 21 for white on black, which is 1.05 / 0.05.
  return (light + 0.05) / (dark + 0.05);
}

/**
 * The order matters: the check of the tabs takes the first two and so leaves out `gray`.
 */
const surfaces = ({ backgroundColors: { body, lighter, gray } }: ColorRoles) => [body, lighter, gray];

/**
 * Every mark is checked on every ground of its entry, so marks that stand on different grounds
 * need entries of their own.
 */
type Pairs = Record<string, (roles: ColorRoles) => [marks: string[], grounds: string[]]>;

/** Which texts stand on which grounds. */
const texts: Pairs = {
  'texts of a page': (roles) => {
    const { primary, primaryMuted, secondary, link, darkBlue, warning, error } = roles.font;
    return [[primary, primaryMuted, secondary, link, darkBlue, warning, error], surfaces(roles)];
  },
  'links and icons on tinted blocks': ({ font, backgroundColors }) => [
    [font.link, font.primary],
    [backgroundColors.secondaryOnBody, backgroundColors.secondaryOnLighter],
  ],
  'white on accents and errors': ({ font, backgroundColors }) => [
    [font.white],
    [backgroundColors.primary, backgroundColors.primaryDark, backgroundColors.error],
  ],
  'on a warning': ({ font, backgroundColors }) => [[font.onWarningBackground], [backgroundColors.warning]],
  'on a success': ({ font, backgroundColors }) => [[font.onSuccessBackground], [backgroundColors.success]],
  'on a light success': ({ font, backgroundColors }) => [
    [font.onSuccessLightBackground],
    [backgroundColors.successLight],
  ],
  'on a light error': ({ font, backgroundColors }) => [[font.error], [backgroundColors.errorLight]],
  'primary button': ({ button: { primary } }) => [[primary.text], [primary.background, primary.pressedBackground]],
  'second text of a primary button': ({ button: { primary } }) => [[primary.secondaryText], [primary.background]],
  'second text of a secondary button': ({ button: { secondary } }) => [
    [secondary.secondaryText],
    [secondary.background],
  ],
  'secondary button': ({ button: { secondary } }) => [
    [secondary.text],
    [secondary.background, secondary.pressedBackground],
  ],
  'success button': ({ button: { success, primary } }) => [
    [primary.text],
    [success.background, success.pressedBackground],
  ],
  'error button': ({ button: { errorPrimary } }) => [
    [errorPrimary.text],
    [errorPrimary.background, errorPrimary.backgroundPressed],
  ],
  'secondary error button': ({ button: { errorSecondary, secondary } }) => [
    [errorSecondary.text],
    [errorSecondary.backgroundPressed, secondary.background],
  ],
  field: ({ input, font }) => [[input.value, input.label, input.placeholder, font.error], [input.background]],
  menu: ({ dropdown }) => [[dropdown.elementText], [dropdown.background, dropdown.pressedBackground]],
  'chosen in a menu': ({ dropdown }) => [[dropdown.selectedText], [dropdown.selectedBackground]],
  'row to pick': ({ selection, font }) => [
    [font.primary, font.primaryMuted],
    [selection.background, selection.pressedBackground, selection.selectedBackground],
  ],
  'picked row': ({ selection }) => [[selection.selectedText], [selection.selectedBackground]],
  'warning tag': ({ badge }) => [[badge.text], [badge.background]],
  navigation: ({ navigation: { element, background } }) => [[element.text], [background]],
  'current place in the navigation': ({ navigation: { element } }) => [
    [element.activeText],
    [element.activeBackground],
  ],
  'second part of the navigation': ({ navigation: { secondary } }) => [[secondary.text], [secondary.background]],
  'count in the navigation': ({ navigation: { badge } }) => [[badge.text], [badge.background]],
  'top bar': ({ topbar, font }) => [
    [topbar.secondaryText, font.white],
    [topbar.background, topbar.searchBackground],
  ],
  tabs: (roles) => [[roles.tab.text, roles.tab.activeText], surfaces(roles).slice(0, 2)],
  'quick action': ({ quickAction }) => [[quickAction.text, quickAction.iconFill], [quickAction.background]],
  'item that is on or off': ({ itemToggle }) => [[itemToggle.text], [itemToggle.background]],
  'item that is on': ({ itemToggle }) => [[itemToggle.activeText], [itemToggle.activeBackground]],
  'digit key': ({ numpad: { number }, font }) => [[number.text, font.link], [number.background]],
  'function key': ({ numpad: { other } }) => [[other.text], [other.background]],
  'side tabs': ({ verticalTabs, backgroundColors }) => [
    [verticalTabs.text, verticalTabs.activeText],
    [backgroundColors.body, backgroundColors.secondaryOnBody],
  ],
};

/** What shows where a control is, or which of several is chosen. */
const outlines: Pairs = {
  // An outline has to stand out on both sides: from the surface around the field and from the
  // field's own filling.
  field: (roles) => {
    const { border, borderFocused, background } = roles.input;
    return [
      [border, borderFocused, roles.border.error],
      [...surfaces(roles), background],
    ];
  },
  'secondary button': (roles) => {
    const { border, background } = roles.button.secondary;
    return [[border], [...surfaces(roles), background]];
  },
  'box to tick, ring of a row to pick, chosen segment, switch': (roles) => [
    [roles.border.enabledStroke, roles.general.active],
    [...surfaces(roles), roles.selection.background],
  ],
  'picked row': (roles) => [[roles.selection.selectedBorder], surfaces(roles)],
};

/**
 * Returns the failing pairs as text, such as "dark: (mark) on (ground)" with the colours' values,
 * so that a failed test shows what to change. A ratio of exactly `least` passes.
 */
function tooFaint(find: Pairs[string], least: number): string[] {
  return Object.entries(colorRoles).flatMap(([scheme, roles]) => {
    const [marks, grounds] = find(roles);
    return marks.flatMap((mark) =>
      grounds
        .filter((ground) => contrast(mark, ground, roles.backgroundColors.lighter) < least)
        .map((ground) => `${scheme}: ${mark} on ${ground}`),
    );
  });
}

test.each(Object.entries(texts))('%s: every text is readable on its ground in every theme', (_, find) => {
  expect(tooFaint(find, 4.5)).toEqual([]);
});

test.each(Object.entries(outlines))('%s: every outline can be seen in every theme', (_, find) => {
  expect(tooFaint(find, 3)).toEqual([]);
});
