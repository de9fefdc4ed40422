/*
 * Draws each choice as a large tile with an icon above a translated label, and a press calls the
 * handler of that choice. Nothing is remembered here, neither a selection nor which tile was
 * pressed, so whatever follows is up to the handler.
 */
import type { PlainTranslationKey } from '@/translations/key';
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { TranslatedText } from '../text/TranslatedText';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';

export interface Choice {
  icon: IconName;
  /**
   * Also the React key and the test id of the tile, so two choices in one list must not share it.
   */
  label: PlainTranslationKey;
  /** It looks so, and says why when it is pressed. */
  isResting?: boolean;
  /**
   * Called for a resting tile too: `isResting` only fades it to half its opacity and disables
   * nothing. The handler has to tell the two cases apart itself.
   */
  onPress: () => void;
}

/**
 * With `flex: 1` the tiles share the room along the direction of the list, which the phone flag
 * turns from a row into a column.
 */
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
    minHeight: 120,
    padding: sizing.spacing[40],
    background: colors.selection.background,
    [PRESSED]: { borderColor: colors.selection.pressedBorder, background: colors.selection.pressedBackground },
  },
  resting: { opacity: 0.5 },
}));

/** The few ways that a dialog may go on, too large to miss: side by side, or one below the other on a phone. */
export function ChoiceTiles({ choices }: { choices: readonly Choice[] }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  return (
    <div className={styles.tiles}>
      {choices.map(({ icon, label, isResting, onPress }) => (
        <Pressable key={label} style={cx(styles.tile, isResting && styles.resting)} onPress={onPress} testID={label}>
          <Icon name={icon} size={36} />
          <TranslatedText value={label} textAlign="center" fontWeight={600} />
        </Pressable>
      ))}
    </div>
  );
}
