import type { ComponentProps } from 'react';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';
import { ShrinkingButton } from '../ShrinkingButton';
import type { QueueOrder } from './queueOrders';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  column: { display: 'flex', flex: 1, flexDirection: 'column', gap: sizing.spacing[20], minWidth: 0, minHeight: 0 },
  orders: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    gap: sizing.spacing[20],
    minHeight: 0,
    overflowY: 'auto',
    overscrollBehavior: 'contain',
  },
  card: {
    display: 'flex',
    flexShrink: 0,
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: sizing.spacing[20],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    paddingInlineEnd: sizing.spacing[30],
    background: colors.backgroundColors.lighter,
  },
  number: { flex: 1, padding: sizing.spacing[30], textAlign: 'left', [PRESSED]: { opacity: 0.6 } },
  buttons: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[20], paddingBlock: sizing.spacing[20] },
}));

interface Step extends Pick<ComponentProps<typeof ShrinkingButton>, 'icon' | 'look'> {
  label: PlainTranslationKey;
  /** Missing where the shop has no such status. */
  press: ((order: QueueOrder) => void) | undefined;
}

interface QdsOrderCardProps {
  order: QueueOrder;
  steps: readonly Step[];
  show: (order: QueueOrder) => void;
}

function QdsOrderCard({ order, steps, show }: QdsOrderCardProps) {
  const styles = useStyles();
  return (
    <article className={styles.card}>
      <Pressable style={styles.number} onPress={() => show(order)}>
        <ThemedText size={36} fontWeight={700}>
          {`#${order.queueNumber}`}
        </ThemedText>
      </Pressable>
      <div className={styles.buttons}>
        {steps.map(({ press, ...step }) => (
          <ShrinkingButton key={step.label} {...step} disabled={!press} onPress={() => press?.(order)} />
        ))}
      </div>
    </article>
  );
}

interface QdsColumnProps extends Omit<QdsOrderCardProps, 'order'> {
  title: PlainTranslationKey;
  orders: readonly QueueOrder[];
}

export function QdsColumn({ title, orders, steps, show }: QdsColumnProps) {
  const styles = useStyles();
  return (
    <section className={styles.column}>
      <TranslatedText as="h2" value={title} size="xl" fontWeight={700} />
      {orders.length === 0 && <TranslatedText value="labels.qds.noOrders" accent="secondary" />}
      <div className={styles.orders}>
        {orders.map((order) => (
          <QdsOrderCard key={order.headerId} order={order} steps={steps} show={show} />
        ))}
      </div>
    </section>
  );
}
