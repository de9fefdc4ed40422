import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TextInput } from '@/components/inputs/TextInput';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';

interface EditQueuedActionModalProps {
  open: boolean;
  /** The text to begin with. */
  action: string;
  onClose: () => void;
  onConfirmEdit: (edited: object) => void;
}

const useStyles = makeThemedStyles({
  field: {
    maxHeight: '50vh',
    '& textarea': { minHeight: '5lh', maxHeight: '42vh', fontFamily: 'monospace', fontSize: 14 },
  },
});

/** Only a record or a list can be queued; nothing for any other text. */
function parse(text: string): object | null {
  try {
    const value: unknown = JSON.parse(text);
    return typeof value === 'object' ? value : null;
  } catch {
    return null;
  }
}

export function EditQueuedActionModal({ open, action, onClose, onConfirmEdit }: EditQueuedActionModalProps) {
  const styles = useStyles();
  const [text, setText] = useState(action);
  const edited = text === action ? null : parse(text);
  return (
    <ConfirmModal
      visible={open}
      size="large"
      title="labels.offline.editAction"
      primaryButtonLabel="labels.button.save"
      primaryDisabled={!edited}
      onPrimaryPress={() => edited && onConfirmEdit(edited)}
      onSecondaryPress={onClose}
      onClose={onClose}
    >
      <TextInput
        label="json"
        translateLabel={false}
        multiline
        value={text}
        onTextChange={(_, changed) => setText(changed)}
        style={styles.field}
      />
    </ConfirmModal>
  );
}
