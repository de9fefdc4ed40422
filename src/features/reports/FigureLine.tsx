import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { isRightToLeft } from '@/translations/direction';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  line: { display: 'flex', alignItems: 'baseline', gap: sizing.spacing[20], minHeight: 28 },
  leader: { flex: 1, borderBottom: `1px dotted ${colors.border.enabledStroke}` },
}));

/** "Expected cash ........ 160.25 €": both texts are ready to be shown. */
export function FigureLine({ label, value }: { label: string; value: string | number }) {
  const styles = useStyles();
  const name = label.trim().replace(/:$/, '');
  return (
    <div className={styles.line}>
      <ThemedText accent="secondary">
        {/* An Arabic one ends on the left, where its colon would point away from the figure. */}
        {isRightToLeft(name) ? name : `${name}:`}
      </ThemedText>
      <span className={styles.leader} />
      <ThemedText fontWeight={700} textAlign="right">
        {value}
      </ThemedText>
    </div>
  );
}
