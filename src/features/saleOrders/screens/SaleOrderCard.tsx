import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { moneyText } from '@/core/utils/money';
import { useTranslate } from '@/translations/useTranslate';
import type { SaleOrder } from '../types';
import { SaleOrderBadge, SaleOrderFacts } from './SaleOrderFacts';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  card: {
    display: 'flex',
    flexDirection: isMobile ? 'row' : 'column',
    alignItems: isMobile ? 'center' : 'stretch',
    justifyContent: 'space-between',
    gap: sizing.spacing[20],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    width: '100%',
    padding: sizing.spacing[isMobile ? 30 : 40],
    textAlign: 'left',
    background: colors.backgroundColors.lighter,
    [PRESSED]: { opacity: 0.6 },
  },
  title: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[20] },
}));

interface SaleOrderCardProps {
  order: SaleOrder;
  onSelect: (orderId: number) => void;
}

export function SaleOrderCard({ order, onSelect }: SaleOrderCardProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const translate = useTranslate();
  const { orderId, docName, clientName, totalSum } = order;
  const name = isMobile ? orderId : docName || orderId;
  const title = (
    <span className={styles.title}>
      <ThemedText fontWeight={700}>{translate('labels.numbered.order', { number: name })}</ThemedText>
      <SaleOrderBadge order={order} />
    </span>
  );
  return (
    <Pressable style={styles.card} onPress={() => onSelect(orderId)} testID={`saleOrder-${orderId}`}>
      {isMobile ? (
        <>
          <span>
            {title}
            {clientName && (
              <ThemedText size="sm" accent="secondary">
                {clientName}
              </ThemedText>
            )}
          </span>
          <ThemedText fontWeight={600}>{moneyText(totalSum ?? 0)}</ThemedText>
        </>
      ) : (
        <>
          {title}
          <SaleOrderFacts isInList order={order} />
        </>
      )}
    </Pressable>
  );
}
