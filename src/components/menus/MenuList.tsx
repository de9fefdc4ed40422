/*
 * Draws an open menu: a scrolling box, placed at its anchor, that holds buttons only for the
 * options in or near sight. The keyboard moves an active index, an effect scrolls to that row, and
 * the virtualizer then creates its button. The box itself is what the keys act on, and it names
 * the active row by `aria-activedescendant`. A click and a key press both end in `handleSelect`,
 * and closing is left to the owner.
 */
import type { FloatingRootContext, Middleware } from '@floating-ui/react';
import { autoUpdate, useFloating, useInteractions, useListNavigation, useTypeahead } from '@floating-ui/react';
import { useVirtualizer } from '@tanstack/react-virtual';
import type { ButtonHTMLAttributes, KeyboardEvent, RefObject } from 'react';
import { useEffect, useId, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { TAKES_FOCUS } from '../layers/focusReturn';
import type { SheetOverlay } from '../sheets/sheetOverlay';
import { useSheetOverlay } from '../sheets/sheetOverlay';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';
import type { MenuOption } from './MenuItem';
import { MENU_LINE_HEIGHT, MenuItem } from './MenuItem';
import { placeMenu } from './menuPlace';

/**
 * In pixels. It limits the box, and stands for its visible height until that is measured.
 */
const MOST_HEIGHT = 400;

export interface MenuListProps<V extends string | number> {
  options: readonly MenuOption<V>[];
  handleSelect: (value: V) => void;
  /**
   * Undefined makes a menu of actions. A value that no option has still gives radio items, with
   * none of them checked.
   */
  value?: V;
  width: number;
  /**
   * Spread before the list's own props, so an `id` or `onClick` given here is overridden.
   */
  menuItemProps?: ButtonHTMLAttributes<HTMLButtonElement>;
  style?: string;
}

interface AnchorRef {
  /** Holds the anchor as its first child. */
  anchorRef: RefObject<HTMLElement | null>;
}

const useStyles = makeThemedStyles(({ colors, sizing, shadows }) => ({
  menu: {
    position: 'absolute',
    top: 0,
    left: 0,
    maxWidth: 'calc(100vw - 32px)',
    maxHeight: MOST_HEIGHT,
    overflowY: 'auto',
    overscrollBehavior: 'contain',
    padding: sizing.spacing[25],
    borderRadius: sizing.borderRadius.md,
    background: colors.dropdown.background,
    boxShadow: shadows.shadow6,
    '&:focus-visible': { outline: 'none' },
  },
  list: { position: 'relative' },
}));

/**
 * Takes the place of the library's own positioning: the room is the sheet's measured area if there
 * is one, else the whole layer.
 */
const atAnchor = (sheet: SheetOverlay | null): Middleware => ({
  name: 'atAnchor',
  fn({ elements, rects }) {
    const layer = elements.floating.closest('[data-layer]')?.getBoundingClientRect() ?? new DOMRect();
    const room = sheet?.measure() ?? layer;
    const { width, height } = rects.floating;
    // `rects` was measured before this limit is written, so the height is also cut by hand for
    // `placeMenu`. A menu measured at 400 in a room 300 high counts as 300 in both.
    elements.floating.style.maxHeight = `${Math.min(MOST_HEIGHT, room.height)}px`;
    const { x, y } = placeMenu(
      elements.reference.getBoundingClientRect(),
      { width, height: Math.min(height, room.height) },
      room,
    );
    // Turns viewport coordinates into ones counted from the layer's corner: x = 730 in a layer
    // that begins at 20 becomes 710.
    return { x: x - layer.left, y: y - layer.top };
  },
});

/** Arrow keys, Home, End and the first letters of a label move through the menu, past what is disabled. */
function useMenuKeys(context: FloatingRootContext, options: readonly MenuOption<string | number>[], chosen: number) {
  // `chosen` is -1 when no option matches; null then means that no entry is active.
  const [active, setActive] = useState<number | null>(chosen < 0 ? null : chosen);
  const elements = useRef<(HTMLElement | null)[]>([]);
  const labels = { current: useMemo(() => options.map((option) => option.label), [options]) };
  // Only the length is set, as rows out of sight have no element and the keys must still reach
  // them.
  elements.current.length = options.length;
  const isDisabled = (index: number): boolean => options[index]?.disabled ?? false;
  const navigation = useListNavigation(context, {
    listRef: elements,
    activeIndex: active,
    selectedIndex: chosen < 0 ? null : chosen,
    onNavigate: setActive,
    virtual: true,
    loop: true,
    focusItemOnHover: false,
    disabledIndices: isDisabled,
  });
  // A ref, because the key handler needs the present state and a change of it needn't draw the
  // menu again.
  const isSearching = useRef(false);
  const typeahead = useTypeahead(context, {
    listRef: labels,
    activeIndex: active,
    onMatch: setActive,
    onTypingChange: (isTyping) => {
      isSearching.current = isTyping;
    },
  });
  const { getFloatingProps } = useInteractions([navigation, typeahead]);
  return { active, isSearching, getMenuProps: getFloatingProps };
}

function useRows(options: readonly MenuOption<string | number>[], chosen: number, menu: RefObject<HTMLElement | null>) {
  const { sizing } = useAppTheme();
  // Padding above and below, the line of text, and two borders of 1px: a padding of 12 gives 24 +
  // 24 + 2 = 50.
  const rowHeight = 2 * sizing.spacing[40] + MENU_LINE_HEIGHT + 2;
  // Opens with the chosen row in the middle. With rows 50 high, index 100 has its centre at 100.5
  // * 50 = 5025, less half of 400 gives an offset of 4825. Near the start, or at -1, the result is
  // negative and becomes 0.
  return useVirtualizer<HTMLElement, HTMLButtonElement>({
    count: options.length,
    getScrollElement: () => menu.current,
    // A measured height is kept by key, so it follows its option when the order changes.
    getItemKey: (index) => options[index]?.value ?? index,
    estimateSize: () => rowHeight,
    initialRect: { width: 0, height: MOST_HEIGHT },
    initialOffset: Math.max(0, (chosen + 0.5) * rowHeight - MOST_HEIGHT / 2),
    directDomUpdates: true,
  });
}

/** The options themselves, of which only the visible ones exist. */
export function MenuList<V extends string | number>({ anchorRef, ...menu }: MenuListProps<V> & AnchorRef) {
  const { options, value, handleSelect } = menu;
  const styles = useStyles();
  const id = useId();
  const { refs, context, floatingStyles } = useFloating<Element>({
    open: true,
    middleware: [atAnchor(useSheetOverlay())],
    whileElementsMounted: autoUpdate,
  });
  // The first match wins if a value occurs twice.
  const chosen = options.findIndex((option) => option.value === value);
  const rows = useRows(options, chosen, refs.floating);
  const { active, isSearching, getMenuProps } = useMenuKeys(context, options, chosen);

  // The anchor's wrapper has `display: contents` and so no rectangle of its own; its first child
  // is measured instead. A layout effect sets it before the browser paints.
  useLayoutEffect(() => {
    refs.setReference(anchorRef.current?.firstElementChild ?? null);
  }, [refs, anchorRef]);
  useEffect(() => {
    if (active !== null) rows.scrollToIndex(active);
  }, [active, rows]);

  const chooseActive = (event: KeyboardEvent): void => {
    const option = active === null ? undefined : options[active];
    // "Table 5" has a blank in it.
    const isChosen = event.key === 'Enter' || (event.key === ' ' && !isSearching.current);
    if (!option || option.disabled || !isChosen) return;
    // Keeps a blank from also scrolling the box. Keys that choose nothing have returned above and
    // keep their usual effect.
    event.preventDefault();
    handleSelect(option.value);
  };

  // `chooseActive` goes through `getMenuProps` to be merged with the library's key handlers; an
  // `onKeyDown` after the spread would replace them and stop the arrow keys.
  return (
    <div
      {...getMenuProps({ onKeyDown: chooseActive })}
      ref={refs.setFloating}
      {...TAKES_FOCUS}
      role="menu"
      tabIndex={-1}
      aria-activedescendant={active === null ? undefined : `${id}${active}`}
      data-testid="dropdownMenu"
      className={cx(styles.menu, menu.style)}
      style={{ ...floatingStyles, width: menu.width }}
    >
      <div ref={rows.containerRef} role="presentation" className={styles.list}>
        {rows.getVirtualItems().map(({ index, key }) => {
          const option = options[index];
          return (
            option && (
              <MenuItem
                {...menu.menuItemProps}
                key={key}
                id={`${id}${index}`}
                data-index={index}
                ref={rows.measureElement}
                option={option}
                selected={value === undefined ? undefined : index === chosen}
                active={index === active}
                onClick={() => handleSelect(option.value)}
              />
            )
          );
        })}
      </div>
    </div>
  );
}
