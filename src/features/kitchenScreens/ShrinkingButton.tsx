import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import type { IconName } from '@/components/icons/glyphs';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import type { PlainTranslationKey } from '@/translations/key';

/** How the label and the bare icon look for the same kind of step. */
const LOOKS = {
  back: ['secondary', 'secondary'],
  on: ['success', 'success'],
  away: ['errorSecondary', 'errorFlat'],
  quiet: ['text', 'secondary'],
} as const;

interface ShrinkingButtonProps {
  icon: IconName;
  label: PlainTranslationKey;
  look: keyof typeof LOOKS;
  /** On a phone, the main screens' header is dark. */
  isInHeader?: boolean;
  disabled?: boolean;
  onPress: () => unknown;
  testID?: string;
}

/** A button with an icon and a text, of which a phone has room for the icon only. */
export function ShrinkingButton({ icon, look, isInHeader = false, ...button }: ShrinkingButtonProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const [labelled, bare] = LOOKS[look];
  return isMobile ? (
    <RoundIconButton icon={icon} type={isInHeader ? 'header' : bare} {...button} />
  ) : (
    <Button leftIcon={icon} type={labelled} size="small" {...button} />
  );
}
