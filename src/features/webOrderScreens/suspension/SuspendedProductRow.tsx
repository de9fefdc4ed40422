import dayjs from 'dayjs';
import { memo } from 'react';
import { Button } from '@/components/buttons/Button';
import { Checkbox } from '@/components/controls/Checkbox';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { ProductSuspension } from '@/features/webOrders/types';
import { useTranslate } from '@/translations/useTranslate';

const TIME_FORMAT = 'HH:mm DD.MM.YYYY';

/** Where the end of a pause stands, with the button that changes it. */
export const END_COLUMN = 300;

export const endText = (time: string | null | undefined): string => (time ? dayjs(time).format(TIME_FORMAT) : '-');

interface RowProps {
  productId: number;
  suspension: ProductSuspension | undefined;
  /** Nobody knows yet what is paused: there is nothing to press. */
  isUnknown: boolean;
  /** The back office has been asked to pause it, or to sell it again. */
  isChanging: boolean;
  press: (productId: number) => void;
  /** Left out where only one product is changed at a time. */
  tick?: (productId: number) => void;
  isTicked: boolean;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    borderBottom: `1px solid ${colors.border.light}`,
    minHeight: 60,
    paddingBlock: sizing.spacing[20],
  },
  name: { flex: 1, minWidth: 0 },
  end: { display: 'flex', alignItems: 'center', justifyContent: 'space-between', width: END_COLUMN },
}));

function Row({ productId, suspension, isUnknown, isChanging, press, tick, isTicked }: RowProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const name = useSelector((state) => state.products.products[productId]?.productName);
  const isOnline = useSelector((state) => state.offline.online);
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const shownName = name || translate('labels.unknownProductNameLabel');
  const end = endText(suspension?.suspendedUntil);
  const button = !isUnknown && (
    <Button
      size="small"
      type={suspension ? 'errorSecondary' : 'primary'}
      label={suspension ? 'labels.webOrders.clearSuspension' : 'labels.webOrders.suspendProduct'}
      disabled={!isOnline}
      loading={isChanging}
      onPress={() => press(productId)}
      testID={`suspend-${productId}`}
    />
  );
  return (
    <div className={styles.row}>
      {tick && (
        <Checkbox
          aria-label={shownName}
          checked={isTicked}
          disabled={!!suspension || isUnknown || isChanging}
          onChange={() => tick(productId)}
        />
      )}
      <div className={styles.name}>
        <ThemedText>{shownName}</ThemedText>
        {isMobile && (
          <ThemedText size="sm" accent="secondary">
            {`${translate('labels.webOrders.suspendedUntil')}: ${end}`}
          </ThemedText>
        )}
      </div>
      {isMobile ? (
        button
      ) : (
        <div className={styles.end}>
          <ThemedText size="sm" accent="secondary">
            {end}
          </ThemedText>
          {button}
        </div>
      )}
    </div>
  );
}

export const SuspendedProductRow = memo(Row);
