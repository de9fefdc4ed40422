import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  tiles: { display: 'flex', flexDirection: isMobile ? 'column' : 'row', gap: sizing.spacing[40] },
  tile: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    flex: 1,
    gap: sizing.spacing[30],
    border: `1px solid ${colors.selection.border}`,
    borderRadius: sizing.borderRadius.md,
    minHeight: 140,
    padding: sizing.spacing[40],
    background: colors.selection.background,
    [PRESSED]: { borderColor: colors.selection.pressedBorder, background: colors.selection.pressedBackground },
  },
}));

interface TileProps {
  icon: IconName;
  label: PlainTranslationKey;
  onPress: () => void;
}

function Tile({ icon, label, onPress }: TileProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  return (
    <Pressable style={styles.tile} onPress={onPress} testID={label}>
      <Icon name={icon} size={40} />
      <TranslatedText value={label} fontWeight={600} textAlign="center" />
    </Pressable>
  );
}

interface ClientCardActionModalProps {
  onClose: () => void;
  onRegisterServiceCard: () => void;
  onLoadCard: () => void;
}

/** A client is here with a card: to use a visit, or to put money on it? */
export function ClientCardActionModal({ onClose, onRegisterServiceCard, onLoadCard }: ClientCardActionModalProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  return (
    <ConfirmModal
      visible
      title="labels.clients.cardActionTitle"
      onClose={onClose}
      onSecondaryPress={onClose}
      secondaryButtonLabel="labels.button.cancel"
    >
      <div className={styles.tiles}>
        <Tile icon="person-add" label="labels.serviceCards.registerVisit" onPress={onRegisterServiceCard} />
        <Tile icon="cash-plus" label="labels.clients.topUpCard" onPress={onLoadCard} />
      </div>
    </ConfirmModal>
  );
}
