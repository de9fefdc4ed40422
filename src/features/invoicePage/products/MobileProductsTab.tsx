import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { GuestAndCourse } from '../guests/GuestAndCourse';
import { LastAddedRows } from '../rows/LastAddedRows';
import { ProductPanelTabs } from './ProductPanelTabs';

const useStyles = makeThemedStyles({
  tab: { display: 'flex', flexDirection: 'column', flex: 1, minHeight: 0 },
});

/** What a phone sells from, with the rows that were just added above it. */
export function MobileProductsTab({ isCompactMode = false }: { isCompactMode?: boolean }) {
  const styles = useStyles();
  return (
    <div className={styles.tab}>
      {!isCompactMode && <LastAddedRows />}
      <GuestAndCourse />
      <ProductPanelTabs />
    </div>
  );
}
