import type { ReactNode } from 'react';
import { useRef } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { Layer } from '../layers/Layer';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { MenuOption } from './MenuItem';
import type { MenuListProps } from './MenuList';
import { MenuList } from './MenuList';

type Options<V extends string | number> =
  | { translateOptions?: false; options: readonly MenuOption<V>[] }
  | { translateOptions: true; options: readonly MenuOption<V, PlainTranslationKey>[] };

type DropdownMenuProps<V extends string | number> = Options<V> &
  Omit<MenuListProps<V>, 'options' | 'width'> & {
    visible: boolean;
    /** A press outside, or Escape. The menu never closes itself, not even after a choice. */
    onDismiss: () => void;
    /** The control that opens the menu, drawn where the menu's owner stands. */
    anchor: ReactNode;
    width?: number;
  };

const useStyles = makeThemedStyles({
  anchor: { display: 'contents' },
  /** Gone at once: a closing layer only keeps the second half of a double press from what lies below. */
  layer: { '&[data-closed]': { opacity: 0 } },
});

export function DropdownMenu<V extends string | number>({
  visible,
  onDismiss,
  anchor,
  width = 250,
  translateOptions,
  options,
  ...menu
}: DropdownMenuProps<V>) {
  const styles = useStyles();
  const translate = useTranslate();
  const anchorRef = useRef<HTMLDivElement>(null);
  // Hundreds of closed menus stand on the screens; only an open one needs its texts.
  const labelled =
    visible && translateOptions ? options.map((option) => ({ ...option, label: translate(option.label) })) : options;
  return (
    <>
      <div ref={anchorRef} className={styles.anchor}>
        {anchor}
      </div>
      <Layer open={visible} onDismiss={() => onDismiss()} closingTime={150} className={styles.layer}>
        <MenuList {...menu} anchorRef={anchorRef} options={labelled} width={width} />
      </Layer>
    </>
  );
}
