/*
 * Lets the user build a write-off and submit it. The draft and the submitting flag live in the
 * store and come through useWriteOff, while the open question, the row being edited and the last
 * answer are local, so leaving the page drops those three but not the draft. Row edits go out as
 * actions. Submitting and starting over each pass through a question first, and the answer to a
 * submission opens the result modal.
 */
import { useCallback, useState } from 'react';
import { useNavigate } from 'react-router';
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SettingsPageContainer } from '@/components/navigation/SettingsPageContainer';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { resetWriteOffDraft, submitWriteOff } from '../operations/writeOff';
import type { WriteOffResult } from '../types';
import { useWriteOff } from '../useWriteOff';
import { WriteOffHeaderForm } from './WriteOffHeaderForm';
import { WriteOffResultModal } from './WriteOffResultModal';
import { WriteOffRowEditor } from './WriteOffRowEditor';
import { WriteOffRowsTable } from './WriteOffRowsTable';

const useStyles = makeThemedStyles(({ sizing }) => ({
  foot: { display: 'flex', gap: sizing.spacing[30], '& > *': { flex: 1 } },
}));

/**
 * One state field holds the question, so two of these dialogs can't be open together; null stands
 * for none.
 */
type Question = 'continueEditing' | 'startOver' | 'confirmSubmit';

interface QuestionsProps {
  question: Question | null;
  close: () => void;
  startNew: () => void;
  submit: () => void;
  isUnanswered: boolean;
  isOffline: boolean;
}

/**
 * Maps the open question to its dialog. The primary button keeps the draft under 'continueEditing'
 * but discards it under 'startOver', so close and startNew change places between the two.
 */
function Questions({ question, close, startNew, submit, isUnanswered, isOffline }: QuestionsProps) {
  // Whoever enters the same products anew books them twice just as well.
  const warning = isUnanswered && (
    <TranslatedText textAlign="start" value="labels.writeOff.maybeWrittenOff" accent="error" />
  );
  switch (question) {
    // Gets no onClose and is marked as not dismissable, because the user has to choose between the
    // old draft and a new one.
    case 'continueEditing':
      return (
        <ConfirmModal
          visible
          size="small"
          dismissable={false}
          title="labels.writeOff.continueEditing"
          primaryButtonLabel="labels.button.continue"
          secondaryButtonLabel="labels.writeOff.createNew"
          onPrimaryPress={close}
          onSecondaryPress={startNew}
        >
          {warning}
        </ConfirmModal>
      );
    case 'startOver':
      return (
        <ConfirmModal
          visible
          size="small"
          title="labels.writeOff.startOver"
          primaryButtonLabel="labels.writeOff.startOverConfirm"
          secondaryButtonLabel="labels.button.cancel"
          onPrimaryPress={startNew}
          onSecondaryPress={close}
          onClose={close}
        >
          {warning}
        </ConfirmModal>
      );
    // The offline flag is read on each render, so a connection lost while the dialog is open still
    // disables the confirmation.
    case 'confirmSubmit':
      return (
        <ConfirmModal
          visible
          size="small"
          requireNetworkConnection
          title="labels.writeOff.confirmSubmit"
          primaryButtonLabel="labels.button.confirm"
          secondaryButtonLabel="labels.button.cancel"
          primaryDisabled={isOffline}
          onPrimaryPress={submit}
          onSecondaryPress={close}
          onClose={close}
        >
          {warning}
        </ConfirmModal>
      );
    case null:
      return null;
  }
}

/** Takes products off a store's stock without a sale. */
export function WriteOffPage() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles();
  const dispatch = useDispatch();
  const navigate = useNavigate();
  const { draft, storeOptions, submitting, isOffline } = useWriteOff();
  // The initial value counts only on mount: a draft left over from an earlier visit raises the
  // question, whereas touching the draft later on doesn't. A submission still under way raises
  // none.
  const [question, setQuestion] = useState<Question | null>(draft.touched && !submitting ? 'continueEditing' : null);
  // A product id edits that row, 'new' opens the editor for a further one, and null keeps it
  // closed.
  const [edited, setEdited] = useState<number | 'new' | null>(null);
  const [result, setResult] = useState<WriteOffResult | null>(null);
  // Keeps its identity between renders, since the table's renderItem callback depends on it.
  const edit = useCallback((productId: number) => setEdited(productId), []);
  // 'new' equals no product id, so the editor then gets null and begins with an empty row.
  const row = draft.rows.find(({ productId }) => productId === edited) ?? null;

  // Closes the question before sending, so that it can't be confirmed twice. The toast is for a
  // definite failure; an unanswered submission gets the modal alone, because the products may have
  // been written off after all.
  async function submit(): Promise<void> {
    setQuestion(null);
    const answer = await dispatch(submitWriteOff());
    if (!answer.ok && !answer.isUnanswered) showToaster('labels.writeOff.submitFailed', { type: 'error' });
    setResult(answer);
  }

  // Built once and placed either in the page's actions or, on mobile, at the foot below the rows.
  const buttons = (
    <>
      <Button
        type="secondary"
        size={isMobile ? 'medium' : 'small'}
        label="labels.writeOff.startNew"
        disabled={!draft.touched || submitting}
        onPress={() => setQuestion('startOver')}
      />
      <Button
        size={isMobile ? 'medium' : 'small'}
        label="labels.button.confirm"
        disabled={!draft.rows.length || draft.storeId === null || isOffline || submitting}
        onPress={() => setQuestion('confirmSubmit')}
        testID="confirmWriteOff"
      />
    </>
  );
  return (
    <SettingsPageContainer title="labels.writeOff.title" actions={!isMobile && buttons}>
      <WriteOffHeaderForm
        draft={draft}
        storeOptions={storeOptions}
        addRow={() => setEdited('new')}
        disabled={submitting}
      />
      <WriteOffRowsTable rows={draft.rows} edit={edit} disabled={submitting} />
      {isMobile && <div className={styles.foot}>{buttons}</div>}
      {edited !== null && (
        <WriteOffRowEditor
          key={edited}
          row={row}
          onClose={() => setEdited(null)}
          save={(payload) => {
            // The reducer matches rows by product id, so one action serves both new and changed
            // rows. The editor doesn't close itself, hence the next line.
            dispatch({ type: 'WriteOff/UPSERT_ROW', payload });
            setEdited(null);
          }}
          remove={(payload) => {
            dispatch({ type: 'WriteOff/REMOVE_ROW', payload });
            setEdited(null);
          }}
        />
      )}
      <Questions
        question={question}
        close={() => setQuestion(null)}
        startNew={() => {
          dispatch(resetWriteOffDraft());
          setQuestion(null);
        }}
        submit={() => void submit()}
        isUnanswered={draft.isUnanswered}
        isOffline={isOffline}
      />
      {result && (
        <WriteOffResultModal
          result={result}
          onClose={() => setResult(null)}
          onDone={() => {
            setResult(null);
            navigate('/postLogin/bills');
          }}
        />
      )}
    </SettingsPageContainer>
  );
}
