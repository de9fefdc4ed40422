/*
 * Shows the product search in a drawer that follows a flag in the page context. The inner
 * component owns the search state and gives the same object to the field and to the results, so
 * what is typed in one decides what the other lists. One close function serves the drawer, the
 * close button, the camera scan and a chosen product.
 */
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { Drawer } from '@/components/drawer/Drawer';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { GuestAndCourse } from '../guests/GuestAndCourse';
import { useInvoicePageContext } from '../pageContext';
import { CameraScanButton } from '../scanning/CameraScanButton';
import { ProductSearchResults } from './ProductSearchResults';
import { SearchField } from './SearchField';
import { useProductSearch } from './useProductSearch';

/**
 * The column fills the drawer and the drawer's content hides what overflows, so the results have
 * to scroll inside their own list while the header stays in place.
 */
const useStyles = makeThemedStyles(({ sizing }) => ({
  search: { display: 'flex', flexDirection: 'column', height: '100%' },
  header: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30], padding: sizing.spacing[30] },
  field: { flex: 1 },
  content: { overflow: 'hidden', padding: 0 },
}));

/** Begins afresh each time it is opened. */
function Search({ close }: { close: () => void }) {
  const styles = useStyles();
  // The typed text and the chosen property live in this component, which is mounted only while the
  // drawer is open. Keeping it mounted would bring the old search back at the next opening.
  const search = useProductSearch();
  return (
    <div className={styles.search}>
      <div className={styles.header}>
        <SearchField search={search} style={styles.field} />
        <CameraScanButton onSold={close} />
        <RoundIconButton icon="close" label="labels.button.close" onPress={close} testID="close-search" />
      </div>
      <GuestAndCourse />
      <ProductSearchResults search={search} onChosen={close} />
    </div>
  );
}

/** Finds a product by name, barcode or number, beside the bill. */
export function ProductSearchBar() {
  const styles = useStyles();
  const { isOpen, setOpen } = useInvoicePageContext((page) => ({
    isOpen: page.isSearchDrawerOpen,
    setOpen: page.setSearchDrawerOpen,
  }));
  const close = () => setOpen(false);
  return (
    <Drawer
      open={isOpen}
      onClose={close}
      title="labels.productSearch.searchProduct"
      customWidth="60%"
      // The field stands where the title would.
      customHeader={<span />}
      contentStyles={styles.content}
    >
      {isOpen && <Search close={close} />}
    </Drawer>
  );
}
