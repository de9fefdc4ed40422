/*
 * Draws the search input and, beside it, a menu for the property to search in. Both are controlled
 * by the search object from useProductSearch: a change goes to the hook and comes back as the new
 * value. Only whether the menu is open is kept here.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TextInput } from '@/components/inputs/TextInput';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { ProductSearch } from './useProductSearch';
import { PRODUCT_SEARCH_PROP_SELECTOR_OPTIONS } from './useProductSearch';

const useStyles = makeThemedStyles(({ sizing }) => ({
  row: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[20] },
  // Beside it the longest of the choices stays in the same line on a phone.
  field: { flex: '1 1 160px' },
}));

function SearchedBy({ by, searchBy }: ProductSearch) {
  const [isOpen, setOpen] = useState(false);
  // The button's label is taken from the options themselves, so it matches the entry chosen in the
  // menu.
  const chosen = PRODUCT_SEARCH_PROP_SELECTOR_OPTIONS.find(({ value }) => value === by);
  return (
    <DropdownMenu
      visible={isOpen}
      onDismiss={() => setOpen(false)}
      translateOptions
      options={PRODUCT_SEARCH_PROP_SELECTOR_OPTIONS}
      value={by}
      handleSelect={(value) => {
        // The menu is shown by this component's own state, so a choice has to close it here. The
        // typed text stays, and the same phrase is looked for in the other property without a new
        // delay.
        setOpen(false);
        searchBy(value);
      }}
      anchor={
        <Button
          type="secondary"
          size="medium"
          label={chosen?.label}
          rightIcon="expand-more"
          onPress={() => setOpen(true)}
          testID="search-by"
        />
      }
    />
  );
}

interface SearchFieldProps {
  search: ProductSearch;
  style?: string;
}

/** Where the waiter types, and what that is looked for in. */
export function SearchField({ search, style }: SearchFieldProps) {
  const styles = useStyles();
  // The input shows the raw text, not the delayed phrase; bound to the phrase it would lag behind
  // the keys. The cross appears only when there is something to empty.
  const { typed, type } = search;
  return (
    <div className={cx(styles.row, style)}>
      <TextInput
        label="labels.search"
        value={typed}
        onTextChange={(_property, text) => type(text)}
        autoFocus
        leftIcon="search"
        rightIcon={typed ? 'close' : undefined}
        rightIconPress={() => type('')}
        returnKeyType="search"
        style={styles.field}
        testID="product-search"
      />
      <SearchedBy {...search} />
    </div>
  );
}
