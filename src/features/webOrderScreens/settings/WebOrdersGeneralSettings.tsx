/*
 * Fills the drawer with a card for each active delivery platform, for QR ordering and for the
 * hub's channels, followed by the till's own settings. The switches on the platform cards and the
 * till's settings are sent at once. The QR suspension and the channels are gathered in a draft
 * instead, which the cards show laid over the store's values. The draft is sent when the drawer's
 * content is unmounted, and saveIntake first compares it with the store.
 */
import { useEffect, useState } from 'react';
import { Checkbox } from '@/components/controls/Checkbox';
import { Drawer } from '@/components/drawer/Drawer';
import { useLatest } from '@/components/hooks/useLatest';
import { DateTimePickerInput } from '@/components/pickers/DateTimePickerInput';
import { LabelledSwitch } from '@/components/rows/LabelledSwitch';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { getQrOrdersStatus } from '@/features/webOrders/operations/qrOrders';
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';
import { selectHasQrOrders, suspensionEnd } from '../selectors';
import { DeliveryPlatformCard } from './DeliveryPlatformCard';
import type { IntakeChanges } from './intake';
import { saveIntake, withSwitched } from './intake';
import { WebOrdersSettings } from './WebOrdersSettings';

const { BOLT, WOLT, VIRU, QR_TABLE, URBAN_PIPER } = OrderDeliveryPlatform;

const useStyles = makeThemedStyles(({ sizing }) => ({
  settings: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[25] },
}));

/**
 * The draft is held by Settings, and both cards with a draft get the same one. Each passes only
 * the field it changes.
 */
interface DraftProps {
  changes: IntakeChanges;
  change: (fields: Partial<IntakeChanges>) => void;
}

/** Until when guests can't order at their tables. */
function QrOrders({ changes, change }: DraftProps) {
  const { qrOrdersActive, qrOrdersSuspendedUntil } = useSelector((state) => state.webOrders);
  const wanted = changes.qrSuspendedUntil;
  // Untouched, the store decides. Otherwise the draft does: null means guests can order again, a
  // time means suspended. With QR ordering inactive in the store the box starts ticked; unticking
  // it puts null in the draft, and the box is clear although the store hasn't changed.
  const isSuspended = wanted === undefined ? !qrOrdersActive : wanted !== null;
  // A null in the draft falls through to the stored time as well, but the box is then clear and
  // the picker isn't drawn.
  const until = wanted ?? qrOrdersSuspendedUntil;
  // Ticking proposes the start of the shop's next day, which the picker can then change. The state
  // is read at that moment, so the component needn't subscribe to the whole store.
  const suspend = (isWanted: boolean) =>
    change({ qrSuspendedUntil: isWanted ? suspensionEnd(store.getState()) : null });
  return (
    <>
      <Checkbox label="labels.webOrders.suspendAllQrOrders" checked={isSuspended} onChange={suspend} />
      {isSuspended && (
        <DateTimePickerInput
          label="labels.webOrders.suspendedUntil"
          pickerMode="datetime"
          pickerProps={{ pickerMode: 'datetime', minimumDate: new Date() }}
          value={until ?? undefined}
          error={!until}
          onSubmit={(time) => change({ qrSuspendedUntil: time })}
        />
      )}
    </>
  );
}

function Channels({ changes, change }: DraftProps) {
  const switchProps = { color: useAppTheme().colors.backgroundColors.success };
  const held = useSelector((state) => state.webOrders.urbanPiperChannelStatuses);
  const isConnected = useSelector((state) => state.offline.online);
  const channels = withSwitched(held, changes.channels);
  // With no channels this would be true, but Settings draws the card only when there is at least
  // one.
  const areAllOpen = channels.every(({ online }) => online);
  // Later entries win in a Map, so a new switch overrides an earlier one for the same name. With A
  // switched off before, turning A and B on gives A on and B on; channels not named keep their
  // place in the draft or stay out of it. A new Map is built because the old one is the current
  // state.
  const turn = (names: readonly string[], online: boolean) =>
    change({ channels: new Map([...changes.channels, ...names.map((name) => [name, online] as const)]) });
  const all = channels.map(({ aggregator }) => aggregator);
  return (
    <>
      <LabelledSwitch
        label="labels.webOrders.urbanPiperChannelStatusToggleAll"
        switchProps={switchProps}
        value={areAllOpen}
        disabled={!isConnected}
        onValueChange={() => turn(all, !areAllOpen)}
      />
      {channels.map(({ aggregator, online }) => (
        <LabelledSwitch
          key={aggregator}
          translateLabel={false}
          label={aggregator}
          switchProps={switchProps}
          value={online}
          disabled={!isConnected}
          onValueChange={(isWanted) => turn([aggregator], isWanted)}
        />
      ))}
      <TranslatedText value="labels.webOrders.urbanPiperChannelStatusesDescription" size="sm" fontStyle="italic" />
    </>
  );
}

/** Lives as long as the drawer is open. Whoever closes it, or leaves the page, has meant what they switched. */
function Settings() {
  const styles = useStyles();
  const dispatch = useDispatch();
  const [changes, setChanges] = useState<IntakeChanges>({ channels: new Map() });
  const latest = useLatest(changes);
  const integrations = useSelector((state) => state.webOrders.integrations);
  const hasQrOrders = useSelector(selectHasQrOrders);
  const hasChannels = useSelector((state) => state.webOrders.urbanPiperChannelStatuses.length > 0);
  // The cleanup does the saving. It reads the draft through latest because it was created with the
  // first render and would otherwise send the empty draft of that time. Putting changes among the
  // dependencies instead would run the cleanup, and so save, after each switch.
  useEffect(() => {
    void dispatch(getQrOrdersStatus());
    return () => void dispatch(saveIntake(latest.current));
  }, [dispatch, latest]);
  const draft = { changes, change: (fields: Partial<IntakeChanges>) => setChanges({ ...changes, ...fields }) };
  return (
    <div className={styles.settings}>
      {[BOLT, WOLT, VIRU]
        .filter((platform) => integrations[platform]?.active)
        .map((platform) => (
          <DeliveryPlatformCard key={platform} platform={platform} />
        ))}
      {hasQrOrders && (
        <DeliveryPlatformCard platform={QR_TABLE}>
          <QrOrders {...draft} />
        </DeliveryPlatformCard>
      )}
      {hasChannels && (
        <DeliveryPlatformCard platform={URBAN_PIPER}>
          <Channels {...draft} />
        </DeliveryPlatformCard>
      )}
      <WebOrdersSettings />
    </div>
  );
}

/**
 * Settings must go when the drawer closes: its unmounting sends the draft, and the next opening
 * starts with an empty one.
 */
export const WebOrdersGeneralSettings = ({ open, onClose }: { open: boolean; onClose: () => void }) => (
  <Drawer open={open} onClose={onClose} title="labels.webOrders.generalSettings">
    {open && <Settings />}
  </Drawer>
);
