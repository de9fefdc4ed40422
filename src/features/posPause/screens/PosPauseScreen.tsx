/*
 * Lets the user pick cashpoints and a length, then pauses or resumes them through usePosPause. The
 * two buttons act on the selection, while a row of the list acts on its own cashpoint and leaves
 * the chosen length alone. Every pause goes through ask, which parks a request that includes this
 * cashpoint in held until the dialog is confirmed, and passes others straight to run. Resuming
 * needs no confirmation and goes to resumeAll. Both report the outcome with a toaster and change
 * the selection only after success.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SettingsPageContainer } from '@/components/navigation/SettingsPageContainer';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { showToaster } from '@/core/toaster/toaster';
import { usePauseLength } from '../usePauseLength';
import { usePosPause } from '../usePosPause';
import { PosPauseForm } from './PosPauseForm';
import { PosPauseList } from './PosPauseList';

/**
 * A pause as it was at the moment of the press, so that confirming later sends the same ids and
 * end.
 */
interface PauseRequest {
  ids: readonly number[];
  end: string | null;
  /**
   * Decides whether success empties the selection and the length; a pause from a row must not wipe
   * what is being prepared in the form.
   */
  isFromSelection: boolean;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  foot: { display: 'flex', gap: sizing.spacing[30], '& > *': { flex: 1 } },
}));

const tellFailure = () => showToaster('labels.posPause.otherPosSaveFailed', { type: 'error' });

/** Pauses and resumes this cashpoint and those that it looks after. */
export function PosPauseScreen() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles();
  const { statuses, ownCashpointId, loading, saving, pause, resume } = usePosPause();
  const length = usePauseLength();
  const [selected, setSelected] = useState<readonly number[]>([]);
  // Doubles as the dialog's visibility: null means closed.
  const [held, setHeld] = useState<PauseRequest | null>(null);
  // With 1 and 2 selected and only 2 paused, removing the pause sends just [2], and with none
  // paused the button is disabled.
  const pausedOnes = statuses.filter(({ cashpointId, posPaused }) => posPaused && selected.includes(cashpointId));

  // Catches its own failure, so callers can drop the promise. After a failure the selection and
  // the length stay, ready for another try.
  async function run({ ids, end, isFromSelection }: PauseRequest): Promise<void> {
    try {
      await pause(ids, end);
    } catch {
      tellFailure();
      return;
    }
    showToaster('labels.posPause.pauseSaved', { type: 'success' });
    if (!isFromSelection) return;
    setSelected([]);
    length.clear();
  }

  /** Who pauses this till is logged out by it, and had better know. */
  function ask(request: PauseRequest): void {
    // An empty request matches neither branch, so nothing is sent.
    if (ownCashpointId !== null && request.ids.includes(ownCashpointId)) setHeld(request);
    else if (request.ids.length) void run(request);
  }

  async function resumeAll(ids: readonly number[]): Promise<void> {
    try {
      await resume(ids);
    } catch {
      tellFailure();
      return;
    }
    showToaster('labels.posPause.pauseRemoved', { type: 'success' });
    // Filters the selection as it is when the answer arrives, not as it was at the press: [1, 2]
    // becomes [1] after resuming [2].
    setSelected((now) => now.filter((id) => !ids.includes(id)));
  }

  const removeButton = (
    <Button
      type="errorSecondary"
      size={isMobile ? 'medium' : 'small'}
      label="labels.posPause.removePause"
      disabled={!pausedOnes.length || saving}
      onPress={() => resumeAll(pausedOnes.map(({ cashpointId }) => cashpointId))}
      testID="removePause"
    />
  );
  const pauseButton = (
    <Button
      type="primary"
      size={isMobile ? 'medium' : 'small'}
      label="labels.posPause.pausePos"
      disabled={!selected.length || saving}
      onPress={() => ask({ ids: selected, end: length.endTime, isFromSelection: true })}
      testID="pausePos"
    />
  );
  return (
    <SettingsPageContainer
      title="labels.posPause.title"
      actions={
        !isMobile && (
          <>
            {removeButton}
            {pauseButton}
          </>
        )
      }
    >
      <PosPauseForm length={length} disabled={saving} />
      <PosPauseList
        statuses={statuses}
        ownCashpointId={ownCashpointId}
        selected={selected}
        select={setSelected}
        pauseOne={(id) => ask({ ids: [id], end: null, isFromSelection: false })}
        resumeOne={(id) => void resumeAll([id])}
        loading={loading}
        disabled={saving}
      />
      {isMobile && (
        <div className={styles.foot}>
          {pauseButton}
          {removeButton}
        </div>
      )}
      <ConfirmModal
        visible={held !== null}
        size="small"
        title="labels.posPause.confirmOwnPause"
        primaryButtonLabel="labels.button.continue"
        secondaryButtonLabel="labels.button.cancel"
        onClose={() => setHeld(null)}
        onSecondaryPress={() => setHeld(null)}
        onPrimaryPress={() => {
          // This handler still sees the request of its own render, so closing the dialog first
          // doesn't lose it.
          setHeld(null);
          if (held) void run(held);
        }}
      />
    </SettingsPageContainer>
  );
}
