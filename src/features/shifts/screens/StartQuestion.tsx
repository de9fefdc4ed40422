/*
 * Puts a yes-or-leave question on a card in the middle of the screen. Yes runs the caller's onYes,
 * and the other button dispatches exitWaiter, so nobody gets past the card without one of the two.
 * The card keeps no state: which shift begins, and with what cash, is up to the caller.
 */
import type { ReactNode } from 'react';
import { Button } from '@/components/buttons/Button';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { exitWaiter } from '@/features/waiter/operations/exitWaiter';
import type { PlainTranslationKey } from '@/translations/key';

interface StartQuestionProps {
  title: PlainTranslationKey;
  /**
   * The card doesn't close itself afterwards; what follows depends on what the caller does here.
   */
  onYes: () => void;
  /**
   * Goes to the yes button alone, so a waiter can still log out while the sum is being fetched.
   */
  isLoading?: boolean;
  /**
   * Stands between the title and the buttons, like the previous cash in ShiftScreen.
   */
  children?: ReactNode;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  place: {
    display: 'flex',
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 0,
    padding: sizing.spacing[50],
  },
  card: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[60],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.lg,
    width: '100%',
    maxWidth: 500,
    padding: sizing.spacing[60],
    background: colors.backgroundColors.lighter,
  },
  buttons: { display: 'flex', gap: sizing.spacing[40] },
}));

/** Nothing has to be counted: the shift begins, or the waiter goes. */
export function StartQuestion({ title, onYes, isLoading, children }: StartQuestionProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  return (
    <div className={styles.place}>
      <section className={styles.card}>
        <TranslatedText value={title} as="h1" type="title" size="2xl" fontWeight={600} textAlign="center" />
        {children}
        <div className={styles.buttons}>
          <Button maxWidth type="secondary" label="labels.logOut" onPress={() => dispatch(exitWaiter())} />
          <Button maxWidth label="labels.button.yes" loading={isLoading} onPress={onYes} testID="startShiftButton" />
        </div>
      </section>
    </div>
  );
}
