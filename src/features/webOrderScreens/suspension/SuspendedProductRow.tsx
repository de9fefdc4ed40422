import dayjs from 'dayjs';
import { memo } from 'react';
import { Button } from '@/components/buttons/Button';
import { Checkbox } from '@/components/controls/Checkbox';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { ProductSuspension } from '@/features/webOrders/types';
import { useTranslate } from '@/translations/useTranslate';

const TIME_FORMAT = 'HH:mm DD.MM.YYYY';

export const endText = (time: string | null | undefined): string => (time ? dayjs(time).format(TIME_FORMAT) : '-');

interface RowProps {
  productId: number;
  suspension: ProductSuspension | undefined;
  /** Nobody knows yet what is paused: there is nothing to press. */
  isUnknown: boolean;
  press: (productId: number) => void;
  /** Left out where only one product is changed at a time. */
  tick?: (productId: number) => void;
  isTicked: boolean;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: sizing.spacing[30],
    borderBottom: `1px solid ${colors.border.light}`,
    minHeight: 60,
    paddingBlock: sizing.spacing[20],
  },
  name: { flex: 1, minWidth: 120 },
}));

function Row({ productId, suspension, isUnknown, press, tick, isTicked }: RowProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const name = useSelector((state) => state.products.products[productId]?.productName);
  const isOnline = useSelector((state) => state.offline.online);
  const shownName = name || translate('labels.unknownProductNameLabel');
  return (
    <div className={styles.row}>
      {tick && (
        <Checkbox
          aria-label={shownName}
          checked={isTicked}
          disabled={!!suspension || isUnknown}
          onChange={() => tick(productId)}
        />
      )}
      <ThemedText style={styles.name}>{shownName}</ThemedText>
      <ThemedText size="sm" accent="secondary">
        {endText(suspension?.suspendedUntil)}
      </ThemedText>
      {!isUnknown && (
        <Button
          size="small"
          type={suspension ? 'errorSecondary' : 'primary'}
          label={suspension ? 'labels.webOrders.clearSuspension' : 'labels.webOrders.suspendProduct'}
          disabled={!isOnline}
          onPress={() => press(productId)}
          testID={`suspend-${productId}`}
        />
      )}
    </div>
  );
}

export const SuspendedProductRow = memo(Row);
