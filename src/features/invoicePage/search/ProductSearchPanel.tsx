/*
 * Shows the product search as a full page in a modal, with a header of its own and the field below
 * it. Whether it is open belongs to the caller, and the search state belongs to the inner
 * component, which feeds both the field and the results. Going back, scanning and choosing a
 * product are all given the caller's onClose.
 */
import { FadeModal } from '@/components/dialogs/FadeModal';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { GuestAndCourse } from '../guests/GuestAndCourse';
import { HeaderButton } from '../header/HeaderButton';
import { CameraScanButton } from '../scanning/CameraScanButton';
import { ProductSearchResults } from './ProductSearchResults';
import { SearchField } from './SearchField';
import { useProductSearch } from './useProductSearch';

/**
 * A flex child does not shrink below its content by default; minHeight 0 allows it, so a long list
 * scrolls inside the page instead of stretching it.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  page: {
    display: 'flex',
    flexDirection: 'column',
    flex: 1,
    minHeight: 0,
    background: colors.backgroundColors.body,
  },
  header: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    minHeight: 64,
    paddingInline: sizing.spacing[30],
    background: colors.topbar.background,
    color: colors.font.white,
  },
  title: { flex: 1 },
  field: { padding: sizing.spacing[30] },
}));

function Search({ close }: { close: () => void }) {
  const styles = useStyles();
  // Called once here and passed down. A second call in the field or in the results would make a
  // separate search with its own text.
  const search = useProductSearch();
  return (
    <section className={styles.page}>
      <header className={styles.header}>
        <HeaderButton icon="arrow-back" label="labels.button.back" onPress={close} testID="close-search" />
        <TranslatedText
          value="labels.productSearchTitle"
          as="h2"
          type="title"
          size="xl"
          fontWeight={600}
          accent="inherit"
          style={styles.title}
        />
        <CameraScanButton Button={HeaderButton} onSold={close} />
      </header>
      <SearchField search={search} style={styles.field} />
      <GuestAndCourse />
      <ProductSearchResults search={search} onChosen={close} />
    </section>
  );
}

/** A phone's search fills the screen. */
export function ProductSearchPanel({ open, onClose }: { open: boolean; onClose: () => void }) {
  // The content goes as soon as `open` is false, so a closed panel neither filters products nor
  // remembers the last text.
  return (
    <FadeModal visible={open} onDismiss={onClose}>
      {open && <Search close={onClose} />}
    </FadeModal>
  );
}
