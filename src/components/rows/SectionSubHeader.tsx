/*
 * Draws a translated heading of the second level in small bold type, with room above and below it.
 */
import type { PlainTranslationKey } from '@/translations/key';
import { TranslatedText } from '../text/TranslatedText';
import { makeThemedStyles } from '../theme/makeThemedStyles';

/**
 * 20 and 40 are keys into the theme's spacing, not pixels; the flag changes the lower padding
 * alone.
 */
const useStyles = makeThemedStyles(({ sizing }, isPaddingBottomNeeded: boolean) => ({
  header: { paddingTop: sizing.spacing[20], paddingBottom: sizing.spacing[isPaddingBottomNeeded ? 40 : 20] },
}));

export function SectionSubHeader({
  text,
  isPaddingBottomNeeded = false,
}: {
  text: PlainTranslationKey;
  isPaddingBottomNeeded?: boolean;
}) {
  const styles = useStyles(isPaddingBottomNeeded);
  return <TranslatedText as="h2" value={text} capitalized size="sm" fontWeight={700} style={styles.header} />;
}
