/*
 * Shows the answer to a submission in one of two dialogs, chosen by the result's ok field. That
 * check also narrows the union, so each branch can spread the result into the component that fits
 * it. A success lists the document's details and is left through onDone, a failure lists its
 * reasons and is left through onClose.
 */
import dayjs from 'dayjs';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DATE_TIME_FORMAT } from '@/core/constants/formats';
import type { WriteOffResult } from '../types';

const useStyles = makeThemedStyles(({ sizing }) => ({
  lines: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  line: { display: 'flex', justifyContent: 'space-between', gap: sizing.spacing[30] },
}));

function DocumentLines({ document, isDouble }: Extract<WriteOffResult, { ok: true }>) {
  const styles = useStyles();
  // dayjs takes undefined for the current time, so a missing date is turned into NaN first. That
  // gives an invalid date, which shows as a dash instead of as today.
  const date = dayjs(document?.documentDate || Number.NaN);
  // The const assertion keeps the captions as literal keys and the weights as 600 or 400, not just
  // any string and number.
  const lines = [
    ['labels.writeOff.documentNumber', document?.documentName || '-', 600],
    ['labels.writeOff.documentDate', date.isValid() ? date.format(DATE_TIME_FORMAT) : '-', 400],
    ['labels.writeOff.rowCount', String(document?.rows?.length ?? 0), 400],
  ] as const;
  return (
    <div className={styles.lines}>
      {lines.map(([caption, value, fontWeight]) => (
        <div key={caption} className={styles.line}>
          <TranslatedText value={caption} accent="secondary" />
          <ThemedText fontWeight={fontWeight}>{value}</ThemedText>
        </div>
      ))}
      {isDouble && <TranslatedText textAlign="start" value="labels.writeOff.maybeTwice" accent="error" />}
    </div>
  );
}

/**
 * Without messages a translated sentence takes their place. An unanswered submission gets its own,
 * as it can't be said to have failed.
 */
function Reasons({ messages, isUnanswered }: Extract<WriteOffResult, { ok: false }>) {
  const styles = useStyles();
  return (
    <div className={styles.lines}>
      {messages.map((message) => (
        <ThemedText textAlign="start" key={message}>
          {message}
        </ThemedText>
      ))}
      {!messages.length && (
        <TranslatedText
          textAlign="start"
          value={isUnanswered ? 'labels.writeOff.maybeWrittenOff' : 'labels.writeOff.submitFailedGeneric'}
        />
      )}
    </div>
  );
}

interface WriteOffResultModalProps {
  result: WriteOffResult;
  /** After a success. */
  onDone: () => void;
  onClose: () => void;
}

export function WriteOffResultModal({ result, onDone, onClose }: WriteOffResultModalProps) {
  if (!result.ok) {
    return (
      <ConfirmModal
        visible
        size="small"
        title={result.isUnanswered ? 'labels.writeOff.unanswered' : 'labels.writeOff.submitFailed'}
        primaryButtonLabel="labels.button.close"
        onPrimaryPress={onClose}
        onClose={onClose}
      >
        <Reasons {...result} />
      </ConfirmModal>
    );
  }
  // onClose isn't used after a success: the dialog offers onDone as its one button.
  return (
    <ConfirmModal
      visible
      size="small"
      dismissable={false}
      title="labels.writeOff.submitSucceeded"
      primaryButtonLabel="labels.writeOff.goToInvoices"
      onPrimaryPress={onDone}
    >
      <DocumentLines {...result} />
    </ConfirmModal>
  );
}
