import dayjs from 'dayjs';
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { Drawer } from '@/components/drawer/Drawer';
import { FieldButton } from '@/components/inputs/FieldButton';
import { TextInput } from '@/components/inputs/TextInput';
import { DateTimePickerInput } from '@/components/pickers/DateTimePickerInput';
import { LabelledSwitch } from '@/components/rows/LabelledSwitch';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { BusinessClientSearchModal } from '@/features/crm/BusinessClientSearchModal';
import { ClientSearchModal } from '@/features/crm/ClientSearchModal';
import type { HistoryFilter } from './historyQuery';
import { withDay } from './historyQuery';

const useStyles = makeThemedStyles(({ sizing }) => ({
  fields: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
}));

interface FieldsProps {
  filter: HistoryFilter;
  change: (filter: HistoryFilter) => void;
}

function Fields({ filter, change }: FieldsProps) {
  const styles = useStyles();
  const [search, openSearch] = useState<'client' | 'company' | null>(null);
  const set = (fields: Partial<HistoryFilter>) => change({ ...filter, ...fields });
  const pickerProps = { pickerMode: 'date', maximumDate: dayjs().endOf('day') } as const;
  return (
    <div className={styles.fields}>
      <TextInput
        label="labels.posActions.searchBy"
        value={filter.searchWord}
        onTextChange={(_name, searchWord) => set({ searchWord })}
        rightIcon={filter.searchWord ? 'close' : undefined}
        rightIconPress={() => set({ searchWord: '' })}
      />
      <DateTimePickerInput
        label="labels.serviceCards.periodStart"
        value={filter.startDate}
        pickerProps={pickerProps}
        onSubmit={(time) => change(withDay(filter, 'startDate', time))}
      />
      <DateTimePickerInput
        label="labels.serviceCards.periodEnd"
        value={filter.endDate}
        pickerProps={pickerProps}
        onSubmit={(time) => change(withDay(filter, 'endDate', time))}
      />
      <FieldButton
        label="labels.invoice.clientName"
        leftIcon="account-outline"
        value={filter.clientName}
        onPress={() => openSearch('client')}
        onClear={filter.clientCardId ? () => set({ clientCardId: null, clientName: '' }) : undefined}
      />
      <FieldButton
        label="labels.clients.businessClient"
        leftIcon="briefcase-outline"
        value={filter.transferClientName}
        onPress={() => openSearch('company')}
        onClear={filter.transferClientId ? () => set({ transferClientId: null, transferClientName: '' }) : undefined}
      />
      <LabelledSwitch
        label="labels.posActions.showAllSalePoints"
        value={!!filter.showAllSalePoints}
        onValueChange={(showAllSalePoints) => set({ showAllSalePoints })}
      />
      {search === 'client' && (
        <ClientSearchModal
          selectedClientId={filter.clientCardId}
          onClose={() => openSearch(null)}
          onClientSelect={({ clientCardId, firstName, lastName }) => {
            set({ clientCardId, clientName: `${firstName ?? ''} ${lastName ?? ''}`.trim() });
            openSearch(null);
          }}
        />
      )}
      {search === 'company' && (
        <BusinessClientSearchModal
          onClose={() => openSearch(null)}
          onClientSelect={({ transferClientId, transferClientName = '' }) => {
            set({ transferClientId, transferClientName });
            openSearch(null);
          }}
        />
      )}
    </div>
  );
}

interface InvoiceHistoryFilterModalProps {
  open: boolean;
  onClose: () => void;
  currentQuery: HistoryFilter;
  onConfirm: (query: HistoryFilter) => void;
}

/** Nothing is looked for before it is confirmed. */
export function InvoiceHistoryFilterModal({ open, onClose, currentQuery, onConfirm }: InvoiceHistoryFilterModalProps) {
  const [filter, setFilter] = useState(currentQuery);
  const [wasOpen, setWasOpen] = useState(open);
  if (open !== wasOpen) {
    setWasOpen(open);
    setFilter(currentQuery);
  }
  return (
    <Drawer
      open={open}
      onClose={onClose}
      title="labels.kds.filter"
      footer={
        <Button
          label="labels.button.confirm"
          maxWidth
          onPress={() => {
            // Whoever confirms the same filter wants to see what has come since.
            onConfirm({ ...filter });
            onClose();
          }}
        />
      }
    >
      <Fields filter={filter} change={setFilter} />
    </Drawer>
  );
}
