/*
 * Asks for one quantity, typed or stepped by one, and hands it to `onSubmit` as a number. The
 * entry is kept as text so that an empty field stays distinct from 0, and it is turned into a
 * number for stepping and submitting. Closing is left to the caller.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { NumberInput } from '@/components/inputs/NumberInput';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import { roundQuantity } from '@/core/utils/numbers';

interface QuantityLimitEditModalProps {
  initialQuantity?: number;
  onSubmit: (quantity: number) => void;
  /** Without it there is no limit to remove. */
  onRemove?: () => void;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  entry: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  field: { flex: 1 },
}));

/** How many are left. It is there while it is open. */
export function QuantityLimitEditModal({ initialQuantity, onSubmit, onRemove, onClose }: QuantityLimitEditModalProps) {
  const styles = useStyles();
  // Read on mounting only, so a later change of `initialQuantity` doesn't reach the field.
  const [text, setText] = useState(initialQuantity === undefined ? '' : String(initialQuantity));
  // Empty text gives 0, so the first press of +1 makes it 1.
  const quantity = Number(text);
  // Never goes below 0: 0.5 less 1 gives 0. Rounding is for remainders such as 2.3 - 1 =
  // 1.2999999999999998.
  const add = (by: 1 | -1) => setText(String(roundQuantity(Math.max(0, quantity + by))));
  const confirm = (): void => {
    // Submitting from the keyboard doesn't pass through the disabled button, so the check is
    // needed here too; without it an empty field would be sent as 0.
    if (text !== '') onSubmit(quantity);
  };
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.productQuantityLimits.enterAvailableQuantity"
      onClose={onClose}
      onSecondaryPress={onClose}
      secondaryButtonLabel="labels.button.cancel"
      onPrimaryPress={confirm}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={text === ''}
      customFooterComponent={
        onRemove && <Button type="errorSecondary" label="labels.productQuantityLimits.removeLimit" onPress={onRemove} />
      }
    >
      <div className={styles.entry}>
        <RoundIconButton
          icon="remove"
          translateLabel={false}
          label="-1"
          disabled={!(quantity > 0)}
          onPress={() => add(-1)}
        />
        <NumberInput
          label="labels.productQuantityLimits.availableQuantity"
          value={text}
          onTextChange={(_property, typed) => setText(typed)}
          allowNegative={false}
          toFixedDecimal={DECIMALS_TO_ROUND}
          autoFocus
          selectTextOnFocus
          onSubmitEditing={confirm}
          style={styles.field}
        />
        <RoundIconButton icon="add" translateLabel={false} label="+1" onPress={() => add(1)} />
      </div>
    </ConfirmModal>
  );
}
