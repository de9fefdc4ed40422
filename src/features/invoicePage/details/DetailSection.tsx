/*
 * Draws a titled block for the row details: a heading with an optional button at the far end of
 * its line, and the content below.
 */
import type { ReactNode } from 'react';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';

interface DetailSectionProps {
  title: PlainTranslationKey;
  /** Stands at the end of the title's line. */
  button?: ReactNode;
  children: ReactNode;
}

/**
 * The minimum height of the top line keeps headings with and without a button equally tall, as
 * long as the button itself is no taller than 44.
 */
const useStyles = makeThemedStyles(({ sizing }) => ({
  section: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  top: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: sizing.spacing[30],
    minHeight: 44,
  },
}));

/** Something of a row that takes more than a line. */
export function DetailSection({ title, button, children }: DetailSectionProps) {
  const styles = useStyles();
  return (
    <section className={styles.section}>
      <div className={styles.top}>
        <TranslatedText as="h3" value={title} size="lg" fontWeight={600} />
        {button}
      </div>
      {children}
    </section>
  );
}
