import { makeThemedStyles } from '../theme/makeThemedStyles';
import { LoginIllustration } from './LoginIllustration';

const useStyles = makeThemedStyles(({ colors, dark }) => ({
  pattern: {
    position: 'absolute',
    inset: 0,
    zIndex: -1,
    display: 'grid',
    placeContent: 'center',
    overflow: 'hidden',
    color: colors.font.primary,
    opacity: dark ? 0.09 : 0.05,
    pointerEvents: 'none',
  },
}));

/** Behind a screen on which nobody works yet. The screen is `position: 'relative'` and `isolation: 'isolate'`. */
export function BackgroundPattern() {
  const styles = useStyles();
  return (
    <div className={styles.pattern}>
      <LoginIllustration />
    </div>
  );
}
