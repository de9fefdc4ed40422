/*
 * Lets staff search for and pick the person credited with the sale. The typed text and the
 * checkbox for other sale points are local state; the choice itself lives in the dialog's answers.
 * usePeople turns all of these into one ordered list, which the virtual list draws, and a tap
 * writes the person back into the answers, from where the mark is set.
 */
import { useCallback, useMemo, useState } from 'react';
import { Checkbox } from '@/components/controls/Checkbox';
import { TextInput } from '@/components/inputs/TextInput';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { VirtualList } from '@/components/lists/VirtualList';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { composeSalesPersonName } from '@/features/billing/operations/invoiceAttributes';
import type { SalesPerson } from '@/features/invoice/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { CloseStepProps } from '../closeSteps';
import { salesPeople } from '../salesPeople';

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  step: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  list: { height: isMobile ? 240 : 340 },
}));

/** The waiter first, then whoever the bill has already, should the filter leave them out, then everybody else. */
function usePeople(searched: string, isEverywhere: boolean, selected: SalesPerson | null): SalesPerson[] {
  const { allUsers, userSalePoints } = useSelector((state) => state.user);
  const salePointId = useSelector((state) => state.cashpoint.config.salepointId ?? null);
  const waiter = useSelector(selectActiveWaiter);
  return useMemo(() => {
    // null lifts the filter in salesPeople. A till without a sale point has null here as well, so
    // its list isn't narrowed even with the box unticked.
    const place = isEverywhere ? null : salePointId;
    const found = salesPeople(allUsers, { searched, userSalePoints, salePointId: place }).map(
      ({ vxUserId, firstName, lastName }) => ({ vxUserId, name: composeSalesPersonName(firstName, lastName) }),
    );
    // A search shows matches alone: neither the waiter nor the earlier choice is put on top.
    // Spaces count as no search.
    if (searched.trim()) return found;
    // Taken from the active waiter and not from `found`, so the waiter is listed even where the
    // sale point filter or the rule for hidden administrators leaves them out.
    const own = waiter && {
      vxUserId: waiter.vxUserId,
      name: composeSalesPersonName(waiter.firstName, waiter.lastName),
    };
    // Takes the waiter out of the rest, as the ids serve as list keys and must not occur twice.
    const others = found.filter(({ vxUserId }) => vxUserId !== own?.vxUserId);
    // With waiter 7, found 3, 7, 9 and selected 12, the list is 7, 12, 3, 9. With 3 selected
    // nobody is missing, and it is 7, 3, 9.
    const isMissing = selected && ![own, ...others].some((person) => person?.vxUserId === selected.vxUserId);
    return [...(own ? [own] : []), ...(isMissing ? [selected] : []), ...others];
  }, [allUsers, userSalePoints, salePointId, waiter, searched, isEverywhere, selected]);
}

/** Who is credited with the sale. */
export function SalesPersonStep({ dialog }: CloseStepProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const { answer, answers } = dialog;
  const [searched, setSearched] = useState('');
  const [isEverywhere, setEverywhere] = useState(false);
  const people = usePeople(searched, isEverywhere, answers.salesPerson);
  const selectedId = answers.salesPerson?.vxUserId;
  // Gets a new identity when the choice changes, so the rows are drawn with the new mark, but not
  // for each letter typed. Picking somebody also ends the waiting for a sales person, in the same
  // answer.
  const renderItem = useCallback(
    (person: SalesPerson) => (
      <SelectableListItem
        title={person.name}
        selected={person.vxUserId === selectedId}
        onSelect={() => answer({ salesPerson: person, isSalesPersonAwaited: false })}
      />
    ),
    [selectedId, answer],
  );
  return (
    <div className={styles.step}>
      <TextInput
        label="labels.salesPerson.search"
        leftIcon="search"
        value={searched}
        onTextChange={(_name, text) => setSearched(text)}
        rightIcon={searched ? 'close' : undefined}
        rightIconPress={() => setSearched('')}
        testID="salesPersonSearch"
      />
      <Checkbox label="labels.salesPerson.showOtherSalePoints" checked={isEverywhere} onChange={setEverywhere} />
      <VirtualList
        items={people}
        itemKey={({ vxUserId }) => vxUserId}
        renderItem={renderItem}
        estimatedItemSize={58}
        gap={8}
        empty={<TranslatedText value="labels.salesPerson.noUsers" accent="secondary" />}
        style={styles.list}
      />
    </div>
  );
}
