import type { ReactNode } from 'react';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';

const CORNERS = [
  { top: 0, insetInlineStart: 0, borderBlockStartWidth: 3, borderInlineStartWidth: 3 },
  { top: 0, insetInlineEnd: 0, borderBlockStartWidth: 3, borderInlineEndWidth: 3 },
  { bottom: 0, insetInlineStart: 0, borderBlockEndWidth: 3, borderInlineStartWidth: 3 },
  { bottom: 0, insetInlineEnd: 0, borderBlockEndWidth: 3, borderInlineEndWidth: 3 },
];

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  frame: {
    position: 'relative',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[30],
    width: '100%',
    height: 142,
    padding: sizing.spacing[40],
  },
  corner: {
    position: 'absolute',
    borderWidth: 0,
    borderStyle: 'solid',
    borderColor: colors.border.enabledStroke,
    width: 24,
    height: 24,
  },
}));

/** Where something is to be scanned: the corners of a viewfinder around a hint, or around how the search went. */
export function ScanFrame({ children }: { children: ReactNode }) {
  const styles = useStyles();
  return (
    <div className={styles.frame} role="status">
      {CORNERS.map((corner, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are always the same four
        <span key={at} className={styles.corner} style={corner} />
      ))}
      {children}
    </div>
  );
}
