/*
 * Draws the time at the end of an order's row. DeliveryTimeLabel takes the courier's estimated
 * arrival, or else the delivery time, as the deadline, lets wordsOf turn the order's status into a
 * caption and a value, and adds MinutesRing for an order in progress. One reading from useNow goes
 * into both, so the words and the ring agree. Where a status has no words or lacks the deadline it
 * needs, the label gets shorter or stays empty.
 */
import dayjs from 'dayjs';
import { Icon } from '@/components/icons/Icon';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { TimeAgo } from '@/components/time/TimeAgo';
import { useNow } from '@/components/time/useNow';
import { DATE_TIME_FORMAT } from '@/core/constants/formats';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import type { WebOrder } from '@/features/webOrders/types';
import { translate } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';
import { minutesLeft } from '../rules/minutesLeft';

/**
 * With a stroke of 2 the ring reaches 23 + 1 = 24 from the centre, which fits into the box of 50
 * by 50.
 */
const RADIUS = 23;
/**
 * The circumference, about 144.5. Used as the dash length, it lets a single dash cover the whole
 * circle.
 */
const LENGTH = 2 * Math.PI * RADIUS;
/** A full ring. */
const DIAL = 30;

/**
 * An SVG circle starts at three o'clock; turning the dial by -90 degrees lets the arc begin at the
 * top.
 */
const useStyles = makeThemedStyles(({ sizing }) => ({
  label: { display: 'flex', flexDirection: 'column', alignItems: 'end', maxWidth: 150 },
  beside: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
  ring: {
    position: 'relative',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    width: 50,
    height: 50,
  },
  dial: { position: 'absolute', inset: 0, transform: 'rotate(-90deg)' },
  arc: { fill: 'none', strokeWidth: 2, strokeLinecap: 'round', transition: 'stroke-dashoffset 0.5s' },
  late: { display: 'flex', alignItems: 'center', gap: 4 },
}));

function MinutesRing({ minutes }: { minutes: number }) {
  const styles = useStyles();
  const { colors } = useAppTheme();
  // Zero is late already: minutesLeft rounds up, so 20 seconds before the deadline still give 1,
  // and 0 comes with the deadline itself.
  const isLate = minutes <= 0;
  if (isLate) {
    return (
      <span className={styles.late}>
        <ThemedText fontWeight={600} accent="error">
          {translate('labels.nMinutes', { minutes })}
        </ThemedText>
        <Icon name="error" size={20} color={colors.font.error} />
      </span>
    );
  }
  // The part of the ring that is hidden. 15 minutes give 144.5 * (1 - 15 / 30), about 72.3, so
  // half of the ring shows; 45 minutes are capped at a full ring.
  const offset = LENGTH * (1 - Math.min(minutes / DIAL, 1));
  return (
    <span className={styles.ring}>
      <svg className={styles.dial} viewBox="0 0 50 50" aria-hidden="true">
        <circle
          className={styles.arc}
          cx={25}
          cy={25}
          r={RADIUS}
          stroke={colors.general.active}
          strokeDasharray={LENGTH}
          strokeDashoffset={offset}
        />
      </svg>
      <ThemedText size="xs" fontWeight={600} lineHeight={1.1} textAlign="center" accent={colors.general.active}>
        {`${minutes}\n${translate('labels.kds.minutesAbbreviation')}`}
      </ThemedText>
    </span>
  );
}

interface Words {
  caption?: string;
  value?: string;
  isLate?: boolean;
}

/**
 * The word new is reserved and can't name a variable, so it is renamed here.
 */
const { new: isNew, inProgress, preOrder, waitingForPickUp, inDelivery } = WebOrderDeliveryStatus;

/**
 * A status without a case of its own, such as ready or declined, gets no words.
 */
function wordsOf({ deliveryStatus, added, courier }: WebOrder, deadline: string | null, now: number): Words {
  // Falsy without an estimate, so that the || further down falls back to the usual caption.
  const courierArrives = courier?.estimatedArrival && translate('labels.webOrders.deliveryTimeLabel.courierArrives');
  switch (deliveryStatus) {
    case isNew:
      return { caption: translate('labels.webOrders.deliveryTimeLabel.orderArrived'), value: TimeAgo(added, true) };
    case inProgress:
      // There is no value here, because the ring beside the caption shows the minutes. Without a
      // deadline there is no ring either, so the caption goes as well.
      return deadline
        ? { caption: courierArrives || translate('labels.webOrders.deliveryTimeLabel.preparationTime') }
        : {};
    case preOrder: {
      if (!deadline) return {};
      // Cuts off the begun minute, where minutesLeft rounds up: 90.5 minutes give 90 here.
      const minutes = Math.trunc((Date.parse(deadline) - now) / 60_000);
      return { caption: translate('labels.nMinutes', { minutes }), value: dayjs(deadline).format(DATE_TIME_FORMAT) };
    }
    // Late once the deadline lies before now. Without a deadline the caption stands alone and
    // nothing counts as late.
    case waitingForPickUp:
      return {
        caption: courierArrives || translate('labels.webOrders.deliveryTimeLabel.waitingForPickUp'),
        value: deadline ? TimeAgo(deadline) : undefined,
        isLate: !!deadline && Date.parse(deadline) < now,
      };
    case inDelivery:
      return { caption: translate('labels.webOrders.deliveryTimeLabel.inDelivery') };
    default:
      return {};
  }
}

/** How long the guest has been waiting, or how long the kitchen still has. */
export function DeliveryTimeLabel({ order }: { order: WebOrder }) {
  const styles = useStyles();
  useTranslate();
  const now = useNow();
  // With || instead of ?? an empty arrival falls back to the delivery time, too.
  const wanted = order.courier?.estimatedArrival || order.deliveryTime;
  // Date.parse gives NaN for a text it can't read. Such a time counts as no deadline, which keeps
  // NaN out of the minutes and the ring.
  const deadline = wanted && !Number.isNaN(Date.parse(wanted)) ? wanted : null;
  const { caption, value, isLate } = wordsOf(order, deadline, now);
  const hasRing = order.deliveryStatus === inProgress && deadline;
  return (
    <span className={hasRing ? styles.beside : styles.label}>
      {caption && (
        <ThemedText size="xs" accent={hasRing ? 'secondary' : 'primaryMuted'} textAlign="right">
          {caption}
        </ThemedText>
      )}
      {value && (
        <ThemedText
          size="sm"
          fontWeight={600}
          textAlign="right"
          numberOfLines={2}
          accent={isLate ? 'error' : 'primary'}
        >
          {value}
        </ThemedText>
      )}
      {hasRing && <MinutesRing minutes={minutesLeft(deadline, now)} />}
    </span>
  );
}
