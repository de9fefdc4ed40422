/*
 * Asks for a container's weight in kilograms and hands it on in grams. The typed text is the only
 * state; the number and its validity are derived from it on each render, and both the primary
 * button and the keyboard's submit depend on that validity.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { NumberInput } from '@/components/inputs/NumberInput';
import { precisionRound } from '@/core/utils/numbers';
import { useTranslate } from '@/translations/useTranslate';

interface ManualTareModalProps {
  visible: boolean;
  onClose: () => void;
  onSetDigitalTare: (grams: number) => void;
}

/**
 * In kilograms, and itself still allowed.
 */
const HEAVIEST_TARE = 6;
/**
 * Counts characters, the decimal separator included: "1.234" just fits.
 */
const LONGEST_ENTRY = 5;

/** For a container that the shop has no name for. */
export function ManualTareModal({ visible, onClose, onSetDigitalTare }: ManualTareModalProps) {
  const translate = useTranslate();
  const [text, setText] = useState('');
  const kilograms = Number(text);
  // An empty text gives 0 and an unreadable one NaN; both fail here.
  const isValid = kilograms > 0 && kilograms <= HEAVIEST_TARE;
  const confirm = (): void => {
    // 0.35 becomes 350. The product needs rounding, as 1.005 * 1000 is 1004.9999999999999 in
    // floating point.
    onSetDigitalTare(precisionRound(kilograms * 1000, 1));
    onClose();
    setText('');
  };
  return (
    <ConfirmModal
      visible={visible}
      size="small"
      title="labels.scale.enterTare"
      onClose={onClose}
      onSecondaryPress={onClose}
      onPrimaryPress={confirm}
      primaryDisabled={!isValid}
    >
      <NumberInput
        label="labels.scale.tareQuantity"
        value={text}
        maxLength={LONGEST_ENTRY}
        autoFocus
        onSubmitEditing={() => isValid && confirm()}
        error={text !== '' && !isValid}
        hintMessage={text !== '' && !isValid ? translate('labels.scale.tareHint') : ''}
        onTextChange={(_, typed) => setText(typed)}
      />
    </ConfirmModal>
  );
}
