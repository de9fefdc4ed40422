/*
 * Draws a bill row as a pressable line with its quantity, its texts and, where permitted, buttons
 * for one less and one more. The outer component decides whether the line can be swiped away, and
 * Line decides what a press or a hold does. Nothing on the bill is changed here: presses go to
 * handlers from the props. While rows are being picked, the line turns into a checkbox and its
 * press goes to another handler.
 */
import { memo } from 'react';
import { RoundIconButton, roundButtonWidth } from '@/components/buttons/RoundIconButton';
import { CheckMark } from '@/components/controls/CheckMark';
import { useLastPainted } from '@/components/hooks/useLastPainted';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { useDragSafePress } from '@/components/press/useDragSafePress';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { isDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import { useTranslate } from '@/translations/useTranslate';
import { nameOf, Quantity, RowTexts } from './RowTexts';
import type { RowSurroundings } from './rowSurroundings';
import type { RowEntry } from './rules/rowEntries';
import { isSameEntry } from './rules/rowEntries';
import { isOrdered, isServiceCharge } from './rules/rowPermissions';
import { SwipeToDelete } from './SwipeToDelete';

/**
 * Milliseconds that a press must last to count as a hold.
 */
const HOLD_TIME = 200;

export interface InvoiceRowLineProps {
  entry: RowEntry;
  shop: RowSurroundings;
  canIncrease?: boolean;
  canDecrease?: boolean;
  /**
   * Has an effect only together with handleDeleteRow; one without the other gives a line that
   * can't be swiped.
   */
  canDeleteRow?: boolean;
  handleDeleteRow?: () => void;
  onIncreaseQuantity?: () => void;
  onDecreaseQuantity?: () => void;
  /** A press on the line; without it the line only shows the row. */
  selectRow?: () => void;
  /**
   * Not called while rows are already being picked, nor for a row that may not be picked.
   */
  onRowLongPress?: () => void;
  /** The names of the side dishes in one line, in place of a line for each. */
  showCompactSubRows?: boolean;
  /** Rows are being picked: a press picks this one, or lets go of it. */
  rowBulkActionsActive?: boolean;
  isSelected?: boolean;
  toggleRowSelectInBulk?: () => void;
}

/**
 * The widths one and two must follow the real buttons: two is both buttons and the gap between
 * them. With buttons of 40 and a gap of 8 that is 88, the room the pair takes once it is drawn.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  line: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[20],
    borderBottom: `1px solid ${colors.border.light}`,
    paddingInlineEnd: sizing.spacing[30],
    background: colors.backgroundColors.lighter,
  },
  picked: { background: colors.selection.selectedBackground },
  body: {
    display: 'flex',
    flex: 1,
    alignItems: 'flex-start',
    gap: sizing.spacing[30],
    minWidth: 0,
    minHeight: 56,
    padding: `${sizing.spacing[25]}px 0 ${sizing.spacing[25]}px ${sizing.spacing[30]}px`,
    '&:focus-visible': { outlineOffset: -3 },
  },
  pressable: { [PRESSED]: { opacity: 0.7 } },
  invisible: { visibility: 'hidden' },
  buttons: { display: 'flex', gap: sizing.spacing[20] },
  one: { width: roundButtonWidth(sizing) },
  two: { width: 2 * roundButtonWidth(sizing) + sizing.spacing[20] },
}));

/**
 * Line draws this only when at least one of the two permissions is given, so a row without both
 * has exactly one button.
 */
function QuantityButtons({ entry: { row }, shop, ...props }: InvoiceRowLineProps) {
  const styles = useStyles();
  const isInSight = useLastPainted(true, false);
  const name = nameOf(row, shop);
  // An empty box of the final width holds the place until the buttons are drawn; without it the
  // texts would be laid out wider first and then jump.
  if (!isInSight)
    return <div className={cx(styles.buttons, props.canDecrease && props.canIncrease ? styles.two : styles.one)} />;
  // The quantity is part of the id, so it changes with the row: DECREASE-Tea-1-3 becomes
  // DECREASE-Tea-1-2 after one is taken away.
  const idOf = (verb: string) => `${verb}-${name}-${row.clientId}-${row.quantity}`;
  return (
    <div className={styles.buttons}>
      {props.canDecrease && (
        <RoundIconButton
          icon="remove"
          translateLabel={false}
          label={`${name} -1`}
          onPress={props.onDecreaseQuantity}
          testID={idOf('DECREASE')}
        />
      )}
      {props.canIncrease && (
        <RoundIconButton
          icon="add"
          translateLabel={false}
          label={`${name} +1`}
          onPress={props.onIncreaseQuantity}
          testID={idOf('INCREASE')}
        />
      )}
    </div>
  );
}

function Line(props: InvoiceRowLineProps) {
  const styles = useStyles();
  const { entry, shop, selectRow, rowBulkActionsActive: isPicking, isSelected, toggleRowSelectInBulk, ...rest } = props;
  const translate = useTranslate();
  // A service charge and a row deleted for fiscal reasons stay out of picking. Their check mark is
  // hidden but still takes its room, so that the quantities stay in one column.
  const mayBePicked = !isServiceCharge(entry.row, shop) && !isDeletedForFiscal(entry.row.rowStatus);
  const wasSent = isOrdered(entry.row, shop);
  // The handler may be undefined here; isPressable then disables the line.
  const press = useDragSafePress(isPicking ? toggleRowSelectInBulk : selectRow);
  // While picking, selectRow doesn't count: a row that can't be picked is dead to presses even if
  // it could be selected before.
  const isPressable = isPicking ? mayBePicked && !!toggleRowSelectInBulk : !!selectRow;
  // Once picking has begun a hold has no meaning of its own, as a press already picks.
  const canHold = !!rest.onRowLongPress && !isPicking && mayBePicked;
  return (
    <div className={cx(styles.line, isSelected && styles.picked)} data-testid={`product:${nameOf(entry.row, shop)}`}>
      <Pressable
        {...press}
        disabled={!isPressable}
        aria-description={wasSent ? translate('labels.orderSent') : undefined}
        {...(isPicking && { role: 'checkbox', 'aria-checked': !!isSelected })}
        onLongPress={canHold ? rest.onRowLongPress : undefined}
        delayLongPress={HOLD_TIME}
        style={cx(styles.body, isPressable && styles.pressable)}
      >
        {isPicking && (
          <span className={cx(!mayBePicked && styles.invisible)}>
            <CheckMark checked={!!isSelected} />
          </span>
        )}
        <Quantity quantity={entry.row.quantity} isOrdered={wasSent} testID="rowQuantity" />
        <RowTexts entry={entry} shop={shop} showCompactSubRows={rest.showCompactSubRows} />
      </Pressable>
      {(rest.canDecrease || rest.canIncrease) && <QuantityButtons {...props} />}
    </div>
  );
}

/** The handlers do the same for the same row; only whether it can be held changes, with the bill's lock. */
const looksTheSame = (a: InvoiceRowLineProps, b: InvoiceRowLineProps): boolean =>
  isSameEntry(a.entry, b.entry) &&
  a.shop === b.shop &&
  a.canIncrease === b.canIncrease &&
  a.canDecrease === b.canDecrease &&
  a.canDeleteRow === b.canDeleteRow &&
  !a.onRowLongPress === !b.onRowLongPress &&
  a.showCompactSubRows === b.showCompactSubRows &&
  a.isSelected === b.isSelected &&
  a.rowBulkActionsActive === b.rowBulkActionsActive;

/** One row of a bill, wherever bills are shown: how many of what, with which side dishes, for how much. */
export const InvoiceRowLine = memo(function InvoiceRowLine(props: InvoiceRowLineProps) {
  // The two results have different roots, so when the permission to delete comes or goes React
  // mounts Line anew and the quantity buttons start again from their empty box.
  const { canDeleteRow, handleDeleteRow } = props;
  if (!canDeleteRow || !handleDeleteRow) return <Line {...props} />;
  return (
    <SwipeToDelete onDelete={handleDeleteRow}>
      <Line {...props} />
    </SwipeToDelete>
  );
}, looksTheSame);
