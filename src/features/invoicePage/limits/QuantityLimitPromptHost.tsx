import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TranslatedText } from '@/components/text/TranslatedText';
import type { QuantityPrompt } from './prompts';
import { resolvePrompt, usePromptQueue } from './prompts';

interface QuantityLimitUnavailableModalProps {
  prompt: QuantityPrompt;
  onConfirm: () => void;
  onCancel: () => void;
}

function QuantityLimitUnavailableModal({ prompt, onConfirm, onCancel }: QuantityLimitUnavailableModalProps) {
  const { okOnly, productName, available } = prompt;
  return (
    <ConfirmModal
      visible
      size="small"
      dismissable={false}
      title="labels.productQuantityLimits.unavailableTitle"
      primaryButtonLabel={okOnly ? 'labels.productQuantityLimits.acknowledge' : 'labels.button.add'}
      onPrimaryPress={onConfirm}
      {...(!okOnly && {
        secondaryButtonLabel: 'labels.productQuantityLimits.cancelAdd',
        onSecondaryPress: onCancel,
      })}
      onClose={okOnly ? onConfirm : onCancel}
    >
      <TranslatedText
        textAlign="start"
        value={`labels.productQuantityLimits.${okOnly ? 'unavailableModifierMessage' : 'unavailableMessage'}`}
        i18nOptions={{ productName, available }}
      />
    </ConfirmModal>
  );
}

/** Asks the waiter about products that are running out, one after the other. */
export function QuantityLimitPromptHost() {
  const [prompt] = usePromptQueue();
  if (!prompt) return null;
  return (
    <QuantityLimitUnavailableModal
      // A button of its own: the second half of a double press would answer the next question.
      key={prompt.id}
      prompt={prompt}
      onConfirm={() => resolvePrompt(true)}
      onCancel={() => resolvePrompt(false)}
    />
  );
}
