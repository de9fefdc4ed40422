import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { FollowingPaint } from '@/core/store/FollowingPaint';
import { ScalePanel } from '@/features/weighing/ScalePanel';
import { FunctionPanelView } from '../functions/FunctionPanelView';
import { MealCourseList } from '../guests/MealCourseList';
import { useInvoicePageContext } from '../pageContext';
import { BulkRowActionsPanel } from '../picking/BulkRowActionsPanel';
import { ProductPanelTabs } from '../products/ProductPanelTabs';
import { InvoiceRowsContainer } from '../rows/InvoiceRowsContainer';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  body: { display: 'flex', flex: 1, minHeight: 0, background: colors.backgroundColors.body },
  rows: { display: 'flex', flexShrink: 0, width: '40%', borderInlineEnd: `1px solid ${colors.border.light}` },
  products: { display: 'flex', flexDirection: 'column', flex: 1, minWidth: 0 },
  courses: { flexShrink: 0, padding: sizing.spacing[20] },
}));

/** On a large screen the bill stands beside what is sold. */
export function InvoicePageLayout() {
  const styles = useStyles();
  const isPicking = useInvoicePageContext((page) => page.isBulkActionsActive);
  return (
    <main className={styles.body}>
      <div className={styles.rows}>
        <InvoiceRowsContainer />
      </div>
      {isPicking ? (
        <BulkRowActionsPanel />
      ) : (
        <>
          <div className={styles.products}>
            <MealCourseList style={styles.courses} />
            <ProductPanelTabs />
            <ScalePanel />
          </div>
          <FollowingPaint>
            <FunctionPanelView />
          </FollowingPaint>
        </>
      )}
    </main>
  );
}
