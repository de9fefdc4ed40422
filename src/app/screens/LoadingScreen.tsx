import { LoadingScreenLogo } from '@/components/art/logos';
import { Spinner } from '@/components/small/Spinner';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';

const useStyles = makeThemedStyles(({ palette }) => ({
  screen: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 24,
    height: '100%',
    background: palette.neutral0,
  },
}));

/** Stands while the disk gives back what the till held. */
export function LoadingScreen() {
  const styles = useStyles();
  const { palette } = useAppTheme();
  return (
    <output className={styles.screen} aria-busy>
      <LoadingScreenLogo width={300} height={300} fill={palette.vornBlue650} />
      <Spinner size="large" color={palette.vornBlue650} />
    </output>
  );
}
