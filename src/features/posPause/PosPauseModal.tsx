/*
 * Raises the question of pauses that still hold: first this till's own, then those of self-service
 * cashpoints. The root component has the statuses fetched, waits for the outcome, and then walks
 * through its steps, passing over a question whose condition isn't met. Both dialogs read the
 * store themselves and send their answers through the resume operations; a toaster tells how that
 * went.
 */
import { useEffect, useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TranslatedText } from '@/components/text/TranslatedText';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { fetchCashpointStatuses, resumeCashpoints, resumeOwnCashpoint } from './operations/pause';
import { formatPauseEnd } from './rules/pauseEnd';
import { PosPauseCompactRow } from './screens/PosPauseRow';
import { isPosPauseEnabled, selectOwnPauseDisplay, selectPausedSelfServiceStatuses } from './selectors';

const tellResumed = () => showToaster('labels.posPause.pauseRemoved', { type: 'success' });
const tellFailure = () => showToaster('labels.posPause.saveFailed', { type: 'error' });

function EndPauseQuestion({ onAnswer }: { onAnswer: () => void }) {
  const dispatch = useDispatch();
  const time = formatPauseEnd(useSelector(selectOwnPauseDisplay).pausedUntil);
  return (
    <ConfirmModal
      visible
      dismissable={false}
      size="small"
      title="labels.posPause.endPauseQuestion"
      primaryButtonLabel="labels.button.yes"
      secondaryButtonLabel="labels.button.no"
      onPrimaryPress={async () => {
        // The second handler takes up a rejection, so the question closes after a failure too and
        // isn't put again.
        await dispatch(resumeOwnCashpoint()).then(tellResumed, tellFailure);
        onAnswer();
      }}
      onSecondaryPress={onAnswer}
    >
      {time && <TranslatedText value="labels.posPause.pausedUntilInfo" i18nOptions={{ time }} textAlign="center" />}
    </ConfirmModal>
  );
}

/**
 * Stays open when the last pause is gone and then says that all are resumed; closing it is what
 * leads on to 'done'.
 */
function SelfServicePausedModal({ onClose }: { onClose: () => void }) {
  const dispatch = useDispatch();
  const statuses = useSelector(selectPausedSelfServiceStatuses);
  const isSaving = useSelector((state) => state.posPause.saving);
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.posPause.selfServicePausedTitle"
      primaryButtonLabel="labels.button.close"
      onPrimaryPress={onClose}
      onClose={onClose}
    >
      {!statuses.length && <TranslatedText value="labels.posPause.allResumed" accent="secondary" fontStyle="italic" />}
      {statuses.map((status) => (
        <PosPauseCompactRow
          key={status.cashpointId}
          status={status}
          action={
            <RoundIconButton
              icon="play"
              type="success"
              size="small"
              label="labels.posPause.removePauseNow"
              disabled={isSaving}
              onPress={() => dispatch(resumeCashpoints([status.cashpointId])).then(tellResumed, tellFailure)}
              testID={`resume-${status.cashpointId}`}
            />
          }
        />
      ))}
    </ConfirmModal>
  );
}

/**
 * 'afterOwn' shows nothing: it is the point where the second question is decided, whether or not
 * the first was asked.
 */
type Step = 'idle' | 'own' | 'afterOwn' | 'selfService' | 'done';

/** Asks whoever begins to work whether the pauses shall go on; once for each log-in. */
export function PosPauseModal() {
  const dispatch = useDispatch();
  const isEnabled = useSelector(isPosPauseEnabled);
  const isPaused = useSelector(selectOwnPauseDisplay).paused;
  const hasPausedOthers = useSelector(selectPausedSelfServiceStatuses).length > 0;
  const [isReady, setReady] = useState(false);
  const [step, setStep] = useState<Step>('idle');
  // A failed fetch counts as ready as well, so the questions then rest on what the store already
  // holds. The flag keeps an answer that comes after the cleanup from setting state.
  useEffect(() => {
    let isGone = false;
    const done = () => {
      if (!isGone) setReady(true);
    };
    if (isEnabled) dispatch(fetchCashpointStatuses()).then(done, done);
    else done();
    return () => {
      isGone = true;
    };
  }, [dispatch, isEnabled]);
  // With both kinds paused it goes idle, own, afterOwn, selfService, done; with neither, idle,
  // afterOwn, done. Pauses are looked at in 'idle' and 'afterOwn' alone, so a change while a
  // dialog is open doesn't close or swap it.
  useEffect(() => {
    if (step === 'idle' && isReady) setStep(isPaused ? 'own' : 'afterOwn');
    if (step === 'afterOwn') setStep(hasPausedOthers ? 'selfService' : 'done');
  }, [step, isReady, isPaused, hasPausedOthers]);
  if (!isEnabled) return null;
  if (step === 'own') return <EndPauseQuestion onAnswer={() => setStep('afterOwn')} />;
  if (step === 'selfService') return <SelfServicePausedModal onClose={() => setStep('done')} />;
  return null;
}
