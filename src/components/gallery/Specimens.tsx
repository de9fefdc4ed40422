/*
 * Lays out examples of a component under a small muted caption, with the space above taken from
 * the theme.
 */
import type { ReactNode } from 'react';
import { ThemedText } from '../text/ThemedText';
import { makeThemedStyles } from '../theme/makeThemedStyles';

const useStyles = makeThemedStyles((theme) => ({
  group: { marginTop: theme.sizing.spacing[50] },
  row: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: 16, marginTop: 8 },
  column: { display: 'grid', gap: 16, maxWidth: 480, marginTop: 8 },
}));

/** One state, or one kind, of a component under its name. */
export function Specimens({ name, inColumn, children }: { name: string; inColumn?: boolean; children: ReactNode }) {
  const styles = useStyles();
  // Without inColumn the examples stand side by side and wrap; with it they stack, at most 480
  // pixels wide.
  return (
    <div className={styles.group}>
      <ThemedText size="sm" accent="primaryMuted">
        {name}
      </ThemedText>
      <div className={inColumn ? styles.column : styles.row}>{children}</div>
    </div>
  );
}
