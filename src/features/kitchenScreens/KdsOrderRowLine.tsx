import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { setOrderRowViewStatus } from '@/features/kds/operations/rowStatuses';
import { getOrderStatusGroup } from '@/features/kds/rules/attention';
import type { ExtendedRow } from '@/features/kds/rules/extendedRows';
import { ORDER_STATUS_GROUP, ORDER_VIEW_STATUS } from '@/features/kds/rules/states';
import type { KdsOrderRow } from '@/features/kds/types';
import { useTranslate } from '@/translations/useTranslate';
import { getRowBorderColorByOrderStatus, getRowColorByOrderStatus } from './colors';
import { clockText, elapsedText } from './elapsed';

const { SEEN, SEEN_AND_REMOVED, UNSEEN } = ORDER_VIEW_STATUS;
const { READY, CANCELED, REFUSED, HANDED_OVER } = ORDER_STATUS_GROUP;

/** The kitchen has no more to do with it. */
export const FINISHED: readonly number[] = [READY, CANCELED, REFUSED, HANDED_OVER];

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
  },
  texts: { flex: 1, minWidth: 0 },
  action: { display: 'flex', justifyContent: 'flex-end', minWidth: 44 },
}));

interface KdsOrderRowLineProps {
  row: KdsOrderRow | ExtendedRow;
  mayMark: boolean;
  now: number;
}

export function KdsOrderRowLine({ row, mayMark, now }: KdsOrderRowLineProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const dispatch = useDispatch();
  const { dark: isDark } = useAppTheme();
  const group = useSelector(({ kds }) => getOrderStatusGroup(row, kds.statuses));
  const { run, isRunning } = useRunGuard();
  const { orderId, rowId, viewStatus, addedTime, statusChanged, specialWish } = row;
  const mark = (status: number) => () =>
    run(() => dispatch(setOrderRowViewStatus(orderId, rowId, status)).catch(() => {}));
  const isGone = viewStatus === SEEN_AND_REMOVED;
  const times = {
    sent: clockText(addedTime),
    sentElapsed: elapsedText(addedTime, now),
    response: clockText(statusChanged),
    responseElapsed: elapsedText(statusChanged, now),
  };
  const look = isGone
    ? { borderColor: '#4D4D4D', borderLeftColor: '#575757', background: '#575757', color: '#fff' }
    : {
        borderColor: getRowBorderColorByOrderStatus(group, isDark),
        borderLeftColor: getRowColorByOrderStatus(group, isDark),
      };
  const small = { size: 'sm', accent: isGone ? 'inherit' : 'secondary' } as const;
  return (
    <li className={styles.row} style={look} data-testid={`kdsRow-${orderId}-${rowId}`}>
      <div className={styles.texts}>
        <ThemedText accent="inherit" fontWeight={700} numberOfLines={2}>
          {row.productName}
        </ThemedText>
        {'tableNr' in row && <ThemedText {...small}>{`#${row.invoice}`}</ThemedText>}
        {specialWish && <ThemedText accent="inherit">{specialWish}</ThemedText>}
        <ThemedText {...small}>
          {translate(group === ORDER_STATUS_GROUP.NEW ? 'labels.kds.sent' : 'labels.kds.sendAndReceive', times)}
        </ThemedText>
        {'tableNr' in row && row.clientName && (
          <ThemedText {...small}>{translate('labels.kds.client', { client: row.clientName })}</ThemedText>
        )}
        {'tableNr' in row && (
          <ThemedText {...small}>{translate('labels.kds.waiter', { waiter: row.vxUserName })}</ThemedText>
        )}
      </div>
      <ThemedText accent="inherit" size="lg" fontWeight={700}>{`${row.quantity} ${row.measureUnit ?? ''}`}</ThemedText>
      <span className={styles.action}>
        {isRunning && <Spinner size="small" />}
        {!isRunning && mayMark && viewStatus === UNSEEN && (
          <Button type="secondary" size="small" leftIcon="check" label="labels.kds.seen" onPress={mark(SEEN)} />
        )}
        {!isRunning && mayMark && viewStatus === SEEN && FINISHED.includes(group) && (
          <RoundIconButton
            icon="delete-outline"
            label="labels.kds.deleteSeenRows"
            size="small"
            onPress={mark(SEEN_AND_REMOVED)}
          />
        )}
      </span>
    </li>
  );
}
