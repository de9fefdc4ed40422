/*
 * Draws a strip of paper with toothed edges around its children, by CSS gradients alone. The
 * caller's style sets width and margins.
 */
import type { CSSProperties, ReactNode } from 'react';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addAlphaToColor } from '@/core/utils/colors';

/**
 * One tooth fills one tile: a wedge of 90 degrees is 24 wide at a depth of 12, so neighbours meet
 * without a gap. Change one size and the other must follow.
 */
const TEETH = { height: 12, backgroundSize: '24px 12px', backgroundRepeat: 'repeat-x', backgroundPosition: 'center' };

const useStyles = makeThemedStyles(({ colors }) => {
  const paper = colors.backgroundColors.lighter;
  return {
    paper: { position: 'relative', display: 'flex', flexDirection: 'column', flexShrink: 0, boxSizing: 'border-box' },
    top: { ...TEETH, backgroundImage: `conic-gradient(from 135deg at 50% 0, ${paper} 90deg, transparent 0)` },
    bottom: { ...TEETH, backgroundImage: `conic-gradient(from -45deg at 50% 100%, ${paper} 90deg, transparent 0)` },
    content: { flex: 1, minHeight: 0, overflow: 'hidden', background: paper },
    /** The oldest rows leave softly. */
    fade: {
      position: 'absolute',
      top: 24,
      left: 0,
      right: 0,
      height: 80,
      pointerEvents: 'none',
      background: `linear-gradient(${paper}, ${addAlphaToColor('#FFFFFF', 0.1)})`,
    },
  };
});

/** A strip torn from a receipt printer. */
export function ReceiptPaper({ style, children }: { style: CSSProperties; children: ReactNode }) {
  // The fade lies over the content, starting 12 below the upper teeth, and lets presses through.
  const styles = useStyles();
  return (
    <div className={styles.paper} style={style}>
      <div className={styles.top} />
      <div className={styles.content}>{children}</div>
      <div className={styles.bottom} />
      <div className={styles.fade} />
    </div>
  );
}
