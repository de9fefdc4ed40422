/*
 * Asks for the password of the user who was picked and passes it on, either for an ordinary login
 * or for one as manager. The typed text lives here; the pad changes it, and the pad and the
 * buttons submit it through the same function. The caller checks it and moves on when it is right,
 * so this screen only has to cope with still being there afterwards. The manager button depends on
 * the settings and on the user's rights.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { LYING_PHONE } from '@/components/theme/lyingPhone';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import { fullName } from '@/features/users/rules/names';
import { rightsOf } from '@/features/users/rules/rights';
import { selectLoginRules } from '@/features/users/selectors';
import type { PosUser } from '@/features/users/types';
import { PasswordPad } from '@/features/waiter/PasswordPad';

interface PasswordEntryScreenProps {
  user: PosUser;
  /**
   * Leaves without a login; the close button is wired straight to it, even while a check is
   * running.
   */
  onBack: () => void;
  /** Settles when it is known whether the password is right. */
  onLogIn: (user: PosUser, password: string, asManager: boolean) => Promise<void>;
}

/**
 * With `content-box` the padding comes on top of the 346 of width, so the maximum takes it off on
 * both sides: a padding of 24 would give `calc(100% - 48px)`. Automatic margins centre the block,
 * except that a phone has no bottom margin and the block sinks to the lower edge. On a lying phone
 * it becomes a grid of two columns, where the pad spans both rows on the right, and title and
 * buttons stack on the left.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  screen: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    alignItems: 'center',
    minHeight: 0,
    overflowY: 'auto',
  },
  block: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[50],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.lg,
    boxSizing: 'content-box',
    width: 346,
    maxWidth: `calc(100% - ${2 * sizing.spacing[60]}px)`,
    padding: sizing.spacing[60],
    background: colors.backgroundColors.lighter,
    marginTop: 'auto',
    marginBottom: isMobile ? 0 : 'auto',
    // The keys stand beside the button, so that nobody has to look for it.
    [LYING_PHONE]: { display: 'grid', gridTemplateColumns: '1fr 1fr', alignItems: 'start', width: 640, margin: 'auto' },
  },
  pad: { [LYING_PHONE]: { gridColumn: 2, gridRow: '1 / span 2' } },
  title: { display: 'flex', alignItems: 'center', justifyContent: 'space-between', gap: sizing.spacing[40] },
  buttons: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
}));

/** The company has to allow it, and the user's group too. */
const mayLogInAsManager = (state: RootState, user: PosUser): boolean =>
  !setting(state, 'disableManagerMode') && Boolean(rightsOf(user, selectLoginRules(state))?.SuperUserMode);

/** After a name was picked: its password. */
export function PasswordEntryScreen({ user, onBack, onLogIn }: PasswordEntryScreenProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  // Starts empty for each user only if the screen is mounted anew, which the caller brings about
  // with a key.
  const [password, setPassword] = useState('');
  // Carries the attempt and tells whether it is still running; the buttons show that as loading.
  const { run, isRunning } = useRunGuard();
  // Both conditions have to hold. With `disableManagerMode` set the button is gone even for a user
  // with `SuperUserMode`, and a user for whom no rights are found counts as not allowed.
  const hasManagerButton = useSelector((state) => mayLogInAsManager(state, user));

  const logIn = (asManager: boolean): void => {
    // The buttons are disabled while nothing is typed, but the pad can submit too, so the check is
    // needed here as well.
    if (!password) return;
    // Whoever is still here afterwards has mistyped, and begins anew.
    void run(() => onLogIn(user, password, asManager)).then(() => setPassword(''));
  };
  // Shared by both buttons, so that they are disabled and busy together, whichever was pressed.
  const button = { disabled: !password, loading: isRunning } as const;
  return (
    <main className={styles.screen}>
      <div className={styles.block}>
        <div className={styles.title}>
          <ThemedText as="h1" type="title" size="2xl" fontWeight={600} lineHeight={1.2} numberOfLines={2}>
            {fullName(user)}
          </ThemedText>
          <RoundIconButton icon="close" type="secondary" size="small" label="labels.button.close" onPress={onBack} />
        </div>
        <div className={styles.pad}>
          <PasswordPad password={password} onChange={setPassword} onSubmit={() => logIn(false)} />
        </div>
        <div className={styles.buttons}>
          {hasManagerButton && (
            <Button {...button} type="secondary" label="labels.waiter.loginAsManager" onPress={() => logIn(true)} />
          )}
          <Button {...button} label="labels.button.continue" onPress={() => logIn(false)} />
        </div>
      </div>
    </main>
  );
}
