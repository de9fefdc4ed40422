/*
 * Draws one line of facts, with the label on the left, the value on the right and a badge after it
 * if there is one. The dashed line between them takes up the free width.
 */
import type { ReactNode } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import { ThemedText } from '../text/ThemedText';
import { TranslatedText } from '../text/TranslatedText';
import { makeThemedStyles } from '../theme/makeThemedStyles';

/**
 * The dashed line keeps at least 16 pixels, and the value gets at most half of the row, so a long
 * value wraps instead of crowding out its label.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20], minHeight: 28 },
  leader: { flex: 1, minWidth: 16, borderBottom: `1px dashed ${colors.border.medium}` },
  value: { maxWidth: '50%' },
}));

interface RowProps {
  label: PlainTranslationKey;
  /** Without one a dash stands there. */
  value?: string | null;
  isStrong?: boolean;
  badge?: ReactNode;
}

/** What is known of something: its name, a dashed line, the value. */
export function InfoRow({ label, value, isStrong = false, badge }: RowProps) {
  const styles = useStyles();
  // Label and value share one look, so a strong row is strong on both sides.
  const look = { accent: isStrong ? 'primary' : 'primaryMuted', fontWeight: isStrong ? 700 : 400 };
  return (
    <div className={styles.row}>
      <TranslatedText value={label} size="sm" {...look} />
      <span className={styles.leader} />
      <ThemedText size="sm" textAlign="right" numberOfLines={3} style={styles.value} {...look}>
        {value || '-'}
      </ThemedText>
      {badge}
    </div>
  );
}
