import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import { Pressable } from '../press/Pressable';
import { touchTarget } from '../press/touchTarget';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';

interface FieldIconProps {
  name: IconName | undefined;
  color?: string;
  size?: number;
  onPress?: () => void;
  disabled?: boolean;
  /** What the field is for; the icon's button is read out with it when its picture has no words of its own. */
  fieldLabel: string;
}

/** What the icons at a field's end do wherever they stand. */
const ACTIONS: Partial<Record<IconName, PlainTranslationKey>> = {
  close: 'labels.button.clearAll',
  clear: 'labels.button.clearAll',
  'close-circle-outline': 'labels.button.clearAll',
  visibility: 'labels.button.hide',
  'visibility-off': 'labels.button.show',
};

const useStyles = makeThemedStyles({
  button: { ...touchTarget, display: 'flex', borderRadius: 4 },
  disabled: { opacity: 0.5 },
});

/** The icon at an end of a field, a button when it does something. */
export function FieldIcon({ name, color, size, onPress, disabled, fieldLabel }: FieldIconProps) {
  const translate = useTranslate();
  const { colors } = useAppTheme();
  const styles = useStyles();
  if (!name) return null;
  const icon = (
    <Icon name={name} size={size} color={color ?? colors.input.placeholder} style={disabled ? styles.disabled : ''} />
  );
  if (!onPress) return icon;
  const action = ACTIONS[name];
  return (
    <Pressable
      style={styles.button}
      disabled={disabled}
      aria-label={action ? translate(action) : fieldLabel}
      // Whoever goes on to the next field by the Tab key would stop here, and empty this one by the first blank.
      tabIndex={action === 'labels.button.clearAll' ? -1 : undefined}
      // The text keeps the focus, and with it the on-screen keyboard.
      onMouseDown={(event) => event.preventDefault()}
      onPress={onPress}
    >
      {icon}
    </Pressable>
  );
}
