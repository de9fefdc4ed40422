/*
 * Lets support edit a queued write as JSON and hands the parsed result to the caller. Each
 * keystroke is parsed anew, and saving stays disabled until the text differs from the original and
 * has the parts that parse asks for. Nothing is dispatched here.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TextInput } from '@/components/inputs/TextInput';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { QueuedAction } from '@/core/outbox/types';

interface EditQueuedActionModalProps {
  open: boolean;
  /** The text to begin with. */
  action: string;
  onClose: () => void;
  onConfirmEdit: (edited: QueuedAction) => void;
}

const useStyles = makeThemedStyles({
  field: {
    maxHeight: '50vh',
    '& textarea': { minHeight: '5lh', maxHeight: '42vh', fontFamily: 'monospace', fontSize: 14 },
  },
});

/** Nothing for a text that the outbox couldn't send. */
function parse(text: string): QueuedAction | null {
  try {
    // Looks for a type and an effect, not at what they contain. The text "null" parses well but
    // has neither, so it gives null like broken JSON does.
    const value = JSON.parse(text);
    return value?.type && value.meta?.offline?.effect ? value : null;
  } catch {
    return null;
  }
}

export function EditQueuedActionModal({ open, action, onClose, onConfirmEdit }: EditQueuedActionModalProps) {
  const styles = useStyles();
  // The prop counts at mounting; if the entry changes in the queue meanwhile, the typed text
  // stays.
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
