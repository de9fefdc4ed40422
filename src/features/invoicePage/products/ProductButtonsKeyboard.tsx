import type { ComponentProps } from 'react';
import { memo, useCallback, useMemo } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { Icon } from '@/components/icons/Icon';
import { VirtualList } from '@/components/lists/VirtualList';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { KeyboardButtonKind } from '@/core/constants/enums';
import { useSelector } from '@/core/store/hooks';
import type { KeyboardLevel } from '@/features/catalog/keyboards/rules/levels';
import { buttonKeyOf, buttonSizeOf, getShownButtons } from '@/features/catalog/keyboards/rules/levels';
import type { Keyboard, KeyboardButton } from '@/features/catalog/keyboards/types';
import { useInvoicePageStore } from '../pageContext';
import { BUTTON_WIDTH, ProductKeyboardButton } from './ProductKeyboardButton';
import { useKeyboardLevels } from './useKeyboardLevels';

const GAP = 6;
/** Five buttons side by side leave a phone's words no room at a larger size. */
const NARROW_FONT = 11;

const useStyles = makeThemedStyles(({ colors, sizing }, columns: number) => ({
  keyboard: { containerType: 'inline-size', display: 'flex', flexDirection: 'column', flex: 1, minHeight: 0 },
  list: { flex: 1, minHeight: 0 },
  few: {
    display: 'flex',
    flexDirection: 'column',
    gap: GAP,
    overflowY: 'auto',
    overscrollBehavior: 'contain',
    paddingBlock: GAP,
  },
  line: {
    display: 'grid',
    gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
    gap: GAP,
    paddingInline: sizing.spacing[20],
    [BUTTON_WIDTH]: `calc((100cqi - ${2 * sizing.spacing[20] + (columns - 1) * GAP}px) / ${columns})`,
  },
  header: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[20],
    margin: `${sizing.spacing[20]}px ${sizing.spacing[20]}px 0`,
    border: `2px solid ${colors.border.medium}`,
    borderRadius: sizing.borderRadius.sm,
    minHeight: 48,
    paddingInline: sizing.spacing[30],
    background: colors.backgroundColors.lighter,
    color: colors.font.primary,
    [PRESSED]: { opacity: 0.6 },
  },
  mark: { width: 12, height: 12, borderRadius: '50%' },
}));

/** Says what is open on top of the keyboard, and closes it. */
function LevelHeader({ level, goBack }: { level: KeyboardLevel; goBack: () => void }) {
  const styles = useStyles(level.size.columns);
  const { sizing } = useAppTheme();
  return (
    <Pressable style={styles.header} onPress={goBack} testID="keyboard-level">
      <Icon name="arrow-back" size={sizing.iconSize.sm} />
      {level.color && <span className={styles.mark} style={{ background: level.color }} />}
      <ThemedText size="lg" fontWeight={600} accent="inherit" numberOfLines={1}>
        {level.label}
      </ThemedText>
    </Pressable>
  );
}

/** As many as a few screens hold. To draw only those in sight their place must be measured, which lays the page out twice. */
const FEW_LINES = 20;

function Lines({ items, renderItem, ...list }: ComponentProps<typeof VirtualList<KeyboardButton[]>>) {
  const styles = useStyles(1);
  if (items.length > FEW_LINES) return <VirtualList items={items} renderItem={renderItem} {...list} />;
  return (
    <ul className={cx(styles.list, styles.few)} data-testid={list.testID}>
      {items.map((line, at) => (
        <li key={list.itemKey(line, at)}>{renderItem(line, at)}</li>
      ))}
    </ul>
  );
}

/** As many buttons as stand side by side. */
function linesOf(buttons: readonly KeyboardButton[], columns: number): KeyboardButton[][] {
  const lines = Math.ceil(buttons.length / columns);
  return Array.from({ length: lines }, (_, at) => buttons.slice(at * columns, (at + 1) * columns));
}

const keyOfLine = ([first]: KeyboardButton[], at: number): string => (first ? buttonKeyOf(first) : String(at));

/** A keyboard of the shop: what it sells, and the way into its groups. Selling something doesn't draw it again. */
export const ProductButtonsKeyboard = memo(function ProductButtonsKeyboard({ keyboard }: { keyboard: Keyboard }) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const page = useInvoicePageStore();
  const products = useSelector((state) => state.products.products);
  const layouts = useSelector((state) => state.keyboards.keyboardLayouts);
  const subPanelButtons = useSelector((state) => state.keyboards.subPanelButtons);
  const { level, open, goBack } = useKeyboardLevels(isMobile);
  const size = useMemo(() => level?.size ?? buttonSizeOf(keyboard, isMobile), [level, keyboard, isMobile]);
  const isNarrow = isMobile && size.columns > 4;
  const fontSize = isNarrow ? Math.min(size.fontSize ?? NARROW_FONT, NARROW_FONT) : size.fontSize;
  const styles = useStyles(size.columns);
  const lines = useMemo(() => {
    const buttons = getShownButtons(keyboard.kbdLayoutId, level, { keyboardLayouts: layouts, subPanelButtons });
    return linesOf(buttons, size.columns);
  }, [keyboard, level, layouts, subPanelButtons, size]);

  const opening = useLatest((button: KeyboardButton) => open(button, { keyboard, size }));
  const press = useCallback(
    (button: KeyboardButton) => {
      const { buttonKind, objectId } = button;
      if (buttonKind === KeyboardButtonKind.product) page.getState().addInvoiceRow(objectId);
      if (buttonKind === KeyboardButtonKind.group || buttonKind === KeyboardButtonKind.subPanel) {
        opening.current(button);
      }
    },
    [page, opening],
  );
  const renderLine = useCallback(
    (line: KeyboardButton[]) => (
      <div className={styles.line}>
        {line.map((button) => (
          <ProductKeyboardButton
            key={buttonKeyOf(button)}
            button={button}
            buttonHeight={size.height}
            fontSize={fontSize}
            asksOnAdd={button.buttonKind === KeyboardButtonKind.product && products[button.objectId]?.askModifiersOnAdd}
            onPress={press}
          />
        ))}
      </div>
    ),
    [styles, size, fontSize, products, press],
  );
  return (
    <div className={styles.keyboard}>
      {level && <LevelHeader level={level} goBack={goBack} />}
      <Lines
        // What is opened begins at its first button.
        key={level ? `${level.isProductGroup}-${level.id}` : 'keyboard'}
        items={lines}
        itemKey={keyOfLine}
        renderItem={renderLine}
        estimatedItemSize={size.height}
        gap={GAP}
        padding={GAP}
        style={styles.list}
        testID="productPanelScrollView"
      />
    </div>
  );
});
