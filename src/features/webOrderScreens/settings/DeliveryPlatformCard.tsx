/*
 * Draws one ordering platform as a card with its badge and name, a spinner while its status is
 * being changed, and a switch if the platform is one of the integrators. Settings passed as
 * children make the head pressable and unfold below it; without children the card can't be
 * expanded. The card reads the busy flag from the store once and gives it to the switch, so
 * spinner and switch change together.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { ThemedSwitch } from '@/components/controls/ThemedSwitch';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { updatePlatformStatus } from '@/features/webOrders/operations/platforms';
import { getPlatformLabel, INTEGRATORS } from '@/features/webOrders/rules/deliveryPlatforms';
import { useTranslate } from '@/translations/useTranslate';
import { DeliveryPlatformBadge } from '../DeliveryPlatformBadge';
import { selectIsPlatformOnline } from '../selectors';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  card: {
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.sm,
    padding: sizing.spacing[25],
  },
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[25], minHeight: 40 },
  head: { display: 'flex', flex: 1, alignItems: 'center', gap: sizing.spacing[25], minWidth: 0, minHeight: 40 },
  more: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20], paddingTop: sizing.spacing[25] },
}));

/**
 * Shows and changes whether the platform takes orders. It is locked while a change is under way
 * and while the till is offline.
 */
function OnlineSwitch({ platform, isBusy }: { platform: number; isBusy: boolean }) {
  const dispatch = useDispatch();
  const translate = useTranslate();
  const { colors } = useAppTheme();
  const isOnline = useSelector((state) => selectIsPlatformOnline(state, platform));
  const isConnected = useSelector((state) => state.offline.online);
  // What was last asked for, shown only while the change is under way. Switching an online
  // platform off sets this to false, and the switch shows off while busy. Then the store's value
  // counts again: still true after a failure that left it alone, so the switch returns to on. If
  // the card is mounted in the middle of a change, this starts from the store's value.
  const [wanted, want] = useState(isOnline);
  // The wish is recorded before the request starts, so that the switch doesn't jump back to the
  // old value once the platform turns busy.
  const change = (active: boolean) => {
    want(active);
    // The switch goes back by itself, but its drawer may be closed by then, and the orders go on coming.
    dispatch(updatePlatformStatus(platform, active)).catch(() =>
      showToaster('labels.webOrders.configUpdateFailed', { type: 'error' }),
    );
  };
  return (
    <ThemedSwitch
      aria-label={translate(getPlatformLabel(platform))}
      value={isBusy ? wanted : isOnline}
      disabled={isBusy || !isConnected}
      color={colors.backgroundColors.success}
      onValueChange={change}
      testID={`platformSwitch-${platform}`}
    />
  );
}

/** One place from which guests order: whether it takes orders now, and what else there is to set. */
export function DeliveryPlatformCard({ platform, children }: { platform: number; children?: ReactNode }) {
  const styles = useStyles();
  // Kept by the card itself, so it is folded again whenever the card is mounted anew.
  const [isExpanded, expand] = useState(false);
  // A platform without an entry in the store counts as not busy.
  const isBusy = useSelector((state) => !!state.webOrders.integrations[platform]?.isLoadingOnlineStatus);
  return (
    <div className={styles.card}>
      <div className={styles.row}>
        <Pressable
          style={styles.head}
          disabled={!children}
          aria-expanded={children ? isExpanded : undefined}
          onPress={() => expand(!isExpanded)}
        >
          <DeliveryPlatformBadge platform={platform} />
          <TranslatedText value={getPlatformLabel(platform)} fontWeight={600} />
          {children && <Icon name={isExpanded ? 'chevron-up' : 'chevron-down'} />}
          {isBusy && <Spinner size="small" />}
        </Pressable>
        {INTEGRATORS.has(platform) && <OnlineSwitch platform={platform} isBusy={isBusy} />}
      </div>
      {isExpanded && <div className={styles.more}>{children}</div>}
    </div>
  );
}
