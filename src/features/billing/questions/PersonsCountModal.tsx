import { useState } from 'react';
import { PinPad } from '@/components/controls/PinPad';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { NumberInput } from '@/components/inputs/NumberInput';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';

const LONGEST = 4;

const KEYS = [
  [1, 2, 3],
  [4, 5, 6],
  [7, 8, 9],
  ['', 0, 'backspace'],
] as const;

interface Count {
  text: string;
  /** It was there before: the next key begins another number. */
  isReplaced: boolean;
}

function withKey({ text, isReplaced }: Count, key: number | string): Count {
  const kept = isReplaced || key === '' ? '' : text;
  const changed = typeof key === 'number' ? `${kept}${key}` : kept.slice(0, -1);
  return { text: changed.slice(0, LONGEST), isReplaced: false };
}

const useStyles = makeThemedStyles(({ sizing }) => ({ pad: { marginTop: sizing.spacing[40] } }));

interface PersonsCountModalProps {
  value: string;
  onConfirm: (count: string) => void;
  onClose: () => void;
}

/** For parties that are larger than the list of numbers. It is there while it is open. */
export function PersonsCountModal({ value, onConfirm, onClose }: PersonsCountModalProps) {
  const styles = useStyles();
  const [count, setCount] = useState<Count>({ text: value, isReplaced: true });
  const isMissing = !Number(count.text);
  const confirm = (): void => {
    if (!isMissing) onConfirm(count.text);
  };
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.statistics.personsCount"
      onClose={onClose}
      onSecondaryPress={onClose}
      secondaryButtonLabel="labels.button.cancel"
      onPrimaryPress={confirm}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={isMissing}
    >
      <NumberInput
        label="labels.statistics.personsCount"
        value={count.text}
        onTextChange={(_property, text) => setCount({ text, isReplaced: false })}
        allowDecimal={false}
        allowNegative={false}
        maxLength={LONGEST}
        keyboardType="none"
        autoFocus
        selectTextOnFocus
        onSubmitEditing={confirm}
        testID="statisticsClients"
      />
      <PinPad
        buttons={KEYS}
        onButtonPress={(key) => setCount((held) => withKey(held, key))}
        containerStyle={styles.pad}
      />
    </ConfirmModal>
  );
}
