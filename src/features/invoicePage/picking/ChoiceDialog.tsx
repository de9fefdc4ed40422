import type { ReactNode } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import type { IconName } from '@/components/icons/glyphs';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';

interface ChoiceDialogProps {
  title: PlainTranslationKey;
  icon: IconName;
  choices: readonly { value: number; label: string; testID?: string }[];
  chosen: readonly number[];
  onChoose: (value: number) => void;
  /** How many must be chosen before it can be confirmed. */
  atLeast?: number;
  onConfirm: () => void;
  onClose: () => void;
  children?: ReactNode;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

/** Asks for one of a few, or for several of them. */
export function ChoiceDialog({ title, icon, choices, chosen, onChoose, atLeast = 1, ...dialog }: ChoiceDialogProps) {
  const styles = useStyles();
  return (
    <ConfirmModal
      visible
      size="small"
      title={title}
      onClose={dialog.onClose}
      onSecondaryPress={dialog.onClose}
      secondaryButtonLabel="labels.button.cancel"
      onPrimaryPress={dialog.onConfirm}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={chosen.length < atLeast}
    >
      <div className={styles.list}>
        {choices.map(({ value, label, testID }) => (
          <SelectableListItem
            key={value}
            icon={icon}
            title={label}
            selected={chosen.includes(value)}
            onSelect={() => onChoose(value)}
            testID={testID}
          />
        ))}
        {dialog.children}
      </div>
    </ConfirmModal>
  );
}
