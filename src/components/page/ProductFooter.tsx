/*
 * Draws one row with the version text at its start and the logo, 94 wide, at its end; the gap
 * keeps them apart when the row gets narrow.
 */
import { AppLogo } from '../art/logos';
import { VersionText } from '../small/VersionText';
import { makeThemedStyles } from '../theme/makeThemedStyles';

const useStyles = makeThemedStyles(({ sizing }) => ({
  footer: { display: 'flex', alignItems: 'center', justifyContent: 'space-between', gap: sizing.spacing[40] },
}));

/** Closes the screens that a new till begins with. */
export function ProductFooter() {
  const styles = useStyles();
  return (
    <div className={styles.footer}>
      <VersionText />
      <AppLogo width={94} />
    </div>
  );
}
