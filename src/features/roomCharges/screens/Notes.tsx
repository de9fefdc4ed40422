/*
 * Shows the states of a room charge that are not its form: a spinner while something runs, a
 * single note in place of the content, and the list of failures. Waiting and OnlyNote take
 * translation keys, whereas Failures prints its texts as they come, so callers must hand it texts
 * ready to be read. Nothing here keeps state or dispatches.
 */
import { Icon } from '@/components/icons/Icon';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import type { PlainTranslationKey } from '@/translations/key';

const useStyles = makeThemedStyles(({ sizing: { spacing } }) => ({
  waiting: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: spacing[30], padding: spacing[40] },
  failures: { display: 'flex', flexDirection: 'column', gap: spacing[20] },
  failure: { display: 'flex', alignItems: 'center', gap: spacing[20] },
}));

/**
 * The status role lets a screen reader announce the wait without interrupting; without a text the
 * spinner stands alone.
 */
export function Waiting({ text }: { text?: PlainTranslationKey }) {
  const styles = useStyles();
  return (
    <div className={styles.waiting} role="status">
      <Spinner size="large" />
      {text && <TranslatedText value={text} accent="secondary" textAlign="center" />}
    </div>
  );
}

/** Why nothing else is shown. */
export const OnlyNote = ({ text }: { text: PlainTranslationKey }) => (
  <TranslatedText value={text} accent="error" size="lg" textAlign="center" testID="roomChargeNote" />
);

/** What the hotel, or the back office, has said against a charge or a search. */
export function Failures({ texts }: { texts: readonly string[] }) {
  // Both hooks come before the test for an empty list, because React needs the same hooks in each
  // render, also when failures come and go.
  const styles = useStyles();
  const { colors } = useAppTheme();
  // An empty list gives false, for which React renders nothing: the alert enters the page only
  // together with its first text.
  return (
    texts.length > 0 && (
      <div className={styles.failures} role="alert" data-testid="roomChargeFailure">
        {texts.map((text) => (
          <div key={text} className={styles.failure}>
            <Icon name="error-outline" color={colors.font.error} />
            <ThemedText textAlign="start" accent="error">
              {text}
            </ThemedText>
          </div>
        ))}
      </div>
    )
  );
}
