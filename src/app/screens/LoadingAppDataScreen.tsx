import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  screen: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[60],
    height: '100%',
    background: colors.backgroundColors.lighter,
  },
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
}));

/** Stands while it is decided where to go, and while a screen is fetched for the first time. */
export function LoadingAppDataScreen() {
  const styles = useStyles();
  return (
    <output className={styles.screen} aria-busy>
      <img src="/images/logo.svg" alt="" width={160} height={160} />
      <span className={styles.row}>
        <Spinner />
        <TranslatedText value="labels.loadingAppData" fontWeight={600} accent="primaryMuted" />
      </span>
    </output>
  );
}
