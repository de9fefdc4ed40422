import { LYING_PHONE } from '@/components/theme/lyingPhone';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { GuestAndCourse } from '../guests/GuestAndCourse';
import { LastAddedRows } from '../rows/LastAddedRows';
import { ProductPanelTabs } from './ProductPanelTabs';

const useStyles = makeThemedStyles({
  tab: { display: 'flex', flexDirection: 'column', flex: 1, minHeight: 0, [LYING_PHONE]: { flexDirection: 'row' } },
  /** Above the products, or beside them where they would get no room. */
  order: { display: 'contents', [LYING_PHONE]: { display: 'block', flexShrink: 0, width: '40%' } },
  products: { display: 'flex', flexDirection: 'column', flex: 1, minWidth: 0, minHeight: 0 },
});

/** What a phone sells from, with the rows that were just added. */
export function MobileProductsTab({ isCompactMode = false }: { isCompactMode?: boolean }) {
  const styles = useStyles();
  return (
    <div className={styles.tab}>
      <div className={styles.order}>
        {!isCompactMode && <LastAddedRows />}
        <GuestAndCourse />
      </div>
      <div className={styles.products}>
        <ProductPanelTabs />
      </div>
    </div>
  );
}
