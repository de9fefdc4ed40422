/*
 * Lists the usable dine modes as selectable rows. A tap writes the picked id into the dialog's
 * header answers, and from there it comes back as the row marked as selected.
 */
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { CloseStepProps } from '../closeSteps';
import { usableDineModes } from '../usableDineModes';

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

export function DineModeStep({ invoice, dialog }: CloseStepProps) {
  const styles = useStyles();
  const dineModes = useSelector(usableDineModes);
  const { header } = dialog.answers;
  // An answer given in this dialog wins over what the bill already carries. `??` falls back on
  // null or undefined alone, so an id of 0 would still count.
  const chosen = header.invoiceDineMode ?? invoice.invoiceDineMode;
  return (
    <div className={styles.list}>
      {dineModes.map(({ dineModeId, dineModeName }) => (
        <SelectableListItem
          key={dineModeId}
          title={dineModeName ?? ''}
          selected={dineModeId === chosen}
          onSelect={() => dialog.answer({ header: { ...header, invoiceDineMode: dineModeId } })}
        />
      ))}
    </div>
  );
}
