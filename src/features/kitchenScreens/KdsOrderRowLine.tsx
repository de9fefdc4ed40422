/*
 * Draws one ordered product on the kitchen screen and lets those with the right to it move it on.
 * The status group, worked out from the store, picks the colours, the wording of the times and
 * whether the row counts as finished. The view status goes from unseen to seen and from there to
 * seen and removed, each step with its own button, and the second step is offered for finished
 * rows only.
 */
import { memo } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { Icon } from '@/components/icons/Icon';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useNow } from '@/components/time/useNow';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { setOrderRowViewStatus } from '@/features/kds/operations/rowStatuses';
import { getOrderStatusGroup } from '@/features/kds/rules/attention';
import type { ExtendedRow } from '@/features/kds/rules/extendedRows';
import { ORDER_STATUS_GROUP, ORDER_VIEW_STATUS } from '@/features/kds/rules/states';
import type { KdsOrderRow } from '@/features/kds/types';
import { useTranslate } from '@/translations/useTranslate';
import { getRowBorderColorByOrderStatus, getRowColorByOrderStatus } from './colors';
import { clockText, elapsedText } from './elapsed';
import { mayMark } from './rights';
import { ShrinkingButton } from './ShrinkingButton';

const { SEEN, SEEN_AND_REMOVED, UNSEEN } = ORDER_VIEW_STATUS;
/**
 * These four make up FINISHED, which decides here on the delete button and in KdsPage on what is
 * removed at once, so a change affects both.
 */
const { READY, CANCELED, REFUSED, HANDED_OVER } = ORDER_STATUS_GROUP;

/** The kitchen has no more to do with it. */
export const FINISHED: readonly number[] = [READY, CANCELED, REFUSED, HANDED_OVER];

/**
 * minWidth 0 lets long texts shrink inside the flex row, and the minimum width of the action keeps
 * its place when no button is drawn.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    border: '1px solid',
    borderLeft: '12px solid',
    borderRadius: sizing.borderRadius.md,
    padding: sizing.spacing[25],
    background: colors.backgroundColors.lighter,
    // What isn't in sight costs nothing until it is scrolled to.
    contentVisibility: 'auto',
    containIntrinsicSize: 'auto 76px',
  },
  texts: { flex: 1, minWidth: 0 },
  action: { display: 'flex', justifyContent: 'flex-end', minWidth: 44 },
}));

interface KdsOrderRowLineProps {
  row: KdsOrderRow | ExtendedRow;
  /** Whose order it is, by the name on it. */
  owner: string | undefined;
}

function Line({ row, owner }: KdsOrderRowLineProps) {
  const styles = useStyles();
  const now = useNow();
  const mayChange = useSelector((state) => mayMark(state, owner));
  const translate = useTranslate();
  const dispatch = useDispatch();
  const { dark: isDark } = useAppTheme();
  const group = useSelector(({ kds }) => getOrderStatusGroup(row, kds.statuses));
  const { run, isRunning } = useRunGuard();
  const { orderId, rowId, viewStatus, addedTime, statusChanged, specialWish } = row;
  // mark(SEEN) sends nothing yet, it returns the handler for the button. The catch turns a failed
  // dispatch into a finished one, so no rejection reaches the guard; the row then keeps the button
  // that fits its view status.
  const mark = (status: number) => () =>
    run(() => dispatch(setOrderRowViewStatus(orderId, rowId, status)).catch(() => {}));
  const isGone = viewStatus === SEEN_AND_REMOVED;
  const times = {
    sent: clockText(addedTime),
    sentElapsed: elapsedText(addedTime, now),
    response: clockText(statusChanged),
    responseElapsed: elapsedText(statusChanged, now),
  };
  // A removed row has fixed greys in light and dark theme alike. borderColor has to stand before
  // borderLeftColor, since the shorthand would otherwise overwrite the thick left edge.
  const look = isGone
    ? { borderColor: '#4D4D4D', borderLeftColor: '#575757', background: '#575757', color: '#fff' }
    : {
        borderColor: getRowBorderColorByOrderStatus(group, isDark),
        borderLeftColor: getRowColorByOrderStatus(group, isDark),
      };
  // On the dark grey of a removed row the small texts inherit its white instead of using the
  // secondary colour.
  const small = { size: 'sm', accent: isGone ? 'inherit' : 'secondary' } as const;
  // A row with tableNr carries its own invoice, client and waiter, and these are drawn only then.
  // At the end stands at most one of spinner, check and delete: a seen row whose group is still
  // NEW, for example, has no button.
  return (
    <li className={styles.row} style={look} data-testid={`kdsRow-${orderId}-${rowId}`}>
      <div className={styles.texts}>
        <ThemedText accent="inherit" fontWeight={700} numberOfLines={'tableNr' in row ? 2 : 1}>
          {row.productName}
        </ThemedText>
        {'tableNr' in row && <ThemedText {...small}>{`#${row.invoice}`}</ThemedText>}
        {specialWish && (
          <ThemedText accent="inherit">
            <Icon name="comment-outline" size={14} /> {specialWish}
          </ThemedText>
        )}
        <ThemedText {...small}>
          {translate(group === ORDER_STATUS_GROUP.NEW ? 'labels.kds.sent' : 'labels.kds.sendAndReceive', times)}
        </ThemedText>
        {'tableNr' in row && row.clientName && (
          <ThemedText {...small}>{translate('labels.kds.client', { client: row.clientName })}</ThemedText>
        )}
        {'tableNr' in row && (
          <ThemedText {...small}>
            {translate('labels.kds.waiter', { waiter: row.vxUserName.replace('\t', ' ') })}
          </ThemedText>
        )}
      </div>
      <ThemedText accent="inherit" size="lg" fontWeight={700}>{`${row.quantity} ${row.measureUnit ?? ''}`}</ThemedText>
      <span className={styles.action}>
        {isRunning && <Spinner size="small" />}
        {!isRunning && mayChange && viewStatus === UNSEEN && (
          <ShrinkingButton icon="check" label="labels.kds.seen" look="quiet" onPress={mark(SEEN)} />
        )}
        {!isRunning && mayChange && viewStatus === SEEN && FINISHED.includes(group) && (
          <RoundIconButton
            icon="delete-outline"
            label="labels.kds.deleteSeenRows"
            type="errorFlat"
            size="small"
            onPress={mark(SEEN_AND_REMOVED)}
          />
        )}
      </span>
    </li>
  );
}

/**
 * With memo a redraw of the list skips lines whose row and owner are the same as before; the clock
 * and the store still redraw a line through its own hooks.
 */
export const KdsOrderRowLine = memo(Line);
