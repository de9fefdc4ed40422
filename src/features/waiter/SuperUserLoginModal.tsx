/*
 * Runs a login in two steps, first a choice among the users who may step in, then a password for
 * the one picked. The hook below holds the pick, the password and the count of attempts, while the
 * failure and the busy state come from the store. Success closes the dialog. Going back or closing
 * gives the login up and clears its error, so the next person starts afresh.
 */
import { useEffect, useMemo, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { latest } from '@/core/utils/latest';
import { fullName } from '@/features/users/rules/names';
import { mayStepIn } from '@/features/users/rules/rights';
import { selectLoginRules, selectUsers } from '@/features/users/selectors';
import type { PosUser } from '@/features/users/types';
import { clearWaiterError } from './actions';
import { giveUpSuperUserLogin, superUserLogin } from './operations/superUser';
import { PasswordPad } from './PasswordPad';
import { useCurrentUser } from './useCurrentUser';

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[25] },
  password: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40], margin: 'auto', maxWidth: 346 },
}));

/** Everybody here who may step in, but whoever is in charge already. */
function useSuperUsers(): PosUser[] {
  const users = useSelector(selectUsers);
  const rules = useSelector(selectLoginRules);
  const { vxUserId } = useCurrentUser().currentUser;
  // Filtering builds a new array, so it is kept until the users, the rules or the current user
  // change.
  return useMemo(
    () => users.filter((user) => user.vxUserId !== vxUserId && mayStepIn(user, rules)),
    [users, rules, vxUserId],
  );
}

function Choice({ onPick }: { onPick: (user: PosUser) => void }) {
  const styles = useStyles();
  const users = useSuperUsers();
  if (users.length === 0) {
    return <TranslatedText value="labels.waiter.noSuperUsersFound" as="p" textAlign="center" accent="secondary" />;
  }
  return (
    <div className={styles.list}>
      {users.map((user) => (
        <SelectableListItem
          key={user.vxUserId}
          title={fullName(user)}
          onSelect={() => onPick(user)}
          hideUnselectedMarker
          testID={`superuser-${user.vxUserId}`}
        />
      ))}
    </div>
  );
}

/**
 * Keeps the steps of the login together, so that leaving the password step and leaving the dialog
 * share the same clean-up.
 */
function useSuperUserLogin(onDone: () => void) {
  const dispatch = useDispatch();
  const [picked, setPicked] = useState<PosUser | null>(null);
  const [password, setPassword] = useState('');
  // The function is passed uncalled, so React calls it once and the same counter lasts for the
  // life of the dialog.
  const [attempts] = useState(latest);
  // Starting a new attempt makes the pending one outdated, so its late failure can't empty the
  // password field. The error in the store has to go too, as it would outlive the dialog and greet
  // the next person.
  const giveUp = (): void => {
    attempts();
    dispatch(giveUpSuperUserLogin());
    dispatch(clearWaiterError());
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: when the dialog goes away, however that comes about
  useEffect(() => giveUp, []);

  const logIn = async (): Promise<void> => {
    // The primary button is disabled in these cases, but Enter in the password field gets here
    // without it.
    if (!picked || !password) return;
    // Taken before the request, so the answer can be matched to its attempt. If one manager's
    // login fails after a step back and another has begun to type, this tells that it is no longer
    // the latest.
    const isLatest = attempts();
    try {
      await dispatch(superUserLogin(picked, password));
      onDone();
    } catch (error) {
      // The error stops here and only goes to the log; what the user reads comes from the store's
      // error flag.
      void addPosLog(`SuperUserLoginModal handleLogin error: ${messageOf(error)}`);
      // Somebody else may be typing theirs by now.
      if (isLatest()) setPassword('');
    }
  };
  // Without emptying the password, the next person picked would find the previous one's still in
  // the field.
  const goBack = (): void => {
    giveUp();
    setPicked(null);
    setPassword('');
  };
  return { picked, setPicked, password, setPassword, logIn, goBack };
}

/** A manager chooses their name and types their password, to step in over the waiter. It is there while it is open. */
export function SuperUserLoginModal({ onClose }: { onClose: () => void }) {
  const styles = useStyles();
  const { picked, setPicked, password, setPassword, logIn, goBack } = useSuperUserLogin(onClose);
  // Any error in the waiter state shows as a failed login here, whatever its cause.
  const hasFailed = useSelector((state) => state.waiter.errors);
  const isChecking = useSelector((state) => state.waiter.fetching);
  return (
    <ConfirmModal
      visible
      size="small"
      title={picked ? 'labels.waiter.submitLogin' : 'labels.waiter.selectWaiter'}
      primaryButtonLabel="labels.waiter.submitLogin"
      primaryDisabled={!picked || !password}
      primaryButtonProps={{ loading: isChecking }}
      onPrimaryPress={logIn}
      secondaryButtonLabel={picked ? 'labels.button.back' : 'labels.button.cancel'}
      onSecondaryPress={picked ? goBack : onClose}
      onClose={onClose}
      testID="superuser-login"
    >
      {picked ? (
        <div className={styles.password}>
          <ThemedText as="p" size="lg" fontWeight={600} textAlign="center">
            {fullName(picked)}
          </ThemedText>
          <PasswordPad
            password={password}
            onChange={setPassword}
            onSubmit={() => void logIn()}
            error={hasFailed ? 'labels.waiter.loginFailed' : undefined}
          />
        </div>
      ) : (
        <Choice onPick={setPicked} />
      )}
    </ConfirmModal>
  );
}
