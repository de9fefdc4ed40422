import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { NumberInput } from '@/components/inputs/NumberInput';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { guestsUpTo, useGuestsInUse } from './useGuests';

const LAST_GUEST = 1000;
const ALWAYS_OFFERED = 10;

interface ChangeRowClientModalProps {
  clientId: number;
  onClose: () => void;
  onConfirm: (clientId: number) => void;
}

const useStyles = makeThemedStyles(({ colors, sizing, fontSize }) => ({
  grid: {
    display: 'grid',
    gridTemplateColumns: 'repeat(3, 1fr)',
    gap: sizing.spacing[20],
    marginTop: sizing.spacing[50],
  },
  guest: {
    border: `1px solid ${colors.numpad.number.border}`,
    borderRadius: sizing.borderRadius.md,
    minHeight: 52,
    background: colors.numpad.number.background,
    color: colors.numpad.number.text,
    fontSize: fontSize.xl,
    fontWeight: 600,
    textAlign: 'center',
    [PRESSED]: { background: colors.button.secondary.pressedBackground },
  },
  chosen: {
    borderColor: colors.itemToggle.activeBorder,
    background: colors.itemToggle.activeBackground,
    color: colors.itemToggle.activeText,
  },
}));

/** Gives all that one guest has ordered to another. It is there while it is open. */
export function ChangeRowClientModal({ clientId, onClose, onConfirm }: ChangeRowClientModalProps) {
  const styles = useStyles();
  const [text, setText] = useState(String(clientId));
  const guests = guestsUpTo(ALWAYS_OFFERED, ...useGuestsInUse());
  const guest = Number(text);
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.changeClient"
      alwaysShowClose
      onClose={onClose}
      onPrimaryPress={() => onConfirm(guest)}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={!text || guest > LAST_GUEST}
    >
      <NumberInput
        label="labels.client"
        property="clientCode"
        value={text}
        onTextChange={(_property, typed) => setText(typed)}
        allowDecimal={false}
        allowNegative={false}
        maxValue={LAST_GUEST}
        selectTextOnFocus
      />
      <div className={styles.grid}>
        {guests.map((each) => (
          <Pressable
            key={each}
            aria-pressed={each === guest}
            style={cx(styles.guest, each === guest && styles.chosen)}
            onPress={() => setText(String(each))}
          >
            {each}
          </Pressable>
        ))}
      </div>
    </ConfirmModal>
  );
}
