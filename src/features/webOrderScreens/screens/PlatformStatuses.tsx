/*
 * Shows a strip of badges for the platforms that take orders, in a fixed sequence. isShown asks a
 * different part of the store depending on the platform, and the badge for a platform with
 * channels also tells how many of them are online.
 */
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';
import { DeliveryPlatformBadge } from '../DeliveryPlatformBadge';
import { selectHasQrOrders } from '../selectors';

const { BOLT, WOLT, QR_TABLE, DELIVERECT, VIRU, URBAN_PIPER, GRUBTECH } = OrderDeliveryPlatform;
/**
 * Sets the sequence and also which platforms can appear at all: one that isn't named here gets no
 * badge, even if it is active.
 */
const ORDER = [BOLT, WOLT, QR_TABLE, DELIVERECT, VIRU, URBAN_PIPER, GRUBTECH];

const useStyles = makeThemedStyles(({ sizing }) => ({
  strip: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[25] },
}));

/** From where guests can order now. */
export function WebOrderPlatformStatuses() {
  const styles = useStyles();
  const integrations = useSelector((state) => state.webOrders.integrations);
  const channels = useSelector((state) => state.webOrders.urbanPiperChannelStatuses);
  const hasQrOrders = useSelector(selectHasQrOrders);
  const isShown = (platform: number): boolean => {
    if (platform === QR_TABLE) return hasQrOrders;
    if (platform === URBAN_PIPER) return channels.length > 0;
    // A platform without an entry in integrations gives undefined and stays hidden.
    return integrations[platform]?.active === true;
  };
  // With 2 of 3 channels online the badge adds 2/3. It also shows at 0/3, since isShown asks
  // whether there are channels, not whether one is open.
  const open = channels.filter(({ online }) => online).length;
  return (
    <div className={styles.strip}>
      {ORDER.filter(isShown).map((platform) => (
        <DeliveryPlatformBadge
          key={platform}
          platform={platform}
          showOnlineStatus
          extraText={platform === URBAN_PIPER ? ` ${open}/${channels.length}` : ''}
        />
      ))}
    </div>
  );
}
