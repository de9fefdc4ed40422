import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { useDispatch } from '@/core/store/hooks';
import { splitInvoiceRow } from '@/features/billing/ordering/operations/splitRow';
import type { InvoiceRow } from '@/features/invoice/types';
import { useCurrentUser } from '@/features/waiter/useCurrentUser';
import { useTranslate } from '@/translations/useTranslate';
import { guestsUpTo, useGuestsInUse } from '../guests/useGuests';
import { useInvoicePageContext } from '../pageContext';
import { ChoiceDialog } from '../picking/ChoiceDialog';

/** Several guests share what stands in one row. It is there while it is open. */
export function SplitRowClientsModal({ row, onClose }: { row: InvoiceRow; onClose: () => void }) {
  const translate = useTranslate();
  const dispatch = useDispatch();
  const { currentUser } = useCurrentUser();
  const { selectedClient, setSelectedClient } = useInvoicePageContext((page) => ({
    selectedClient: page.selectedClient,
    setSelectedClient: page.setSelectedClient,
  }));
  const inUse = useGuestsInUse();
  const [last, setLast] = useState(() => Math.max(...inUse, selectedClient));
  const [chosen, choose] = useState<readonly number[]>([]);
  const toggle = (guest: number) =>
    choose((held) => (held.includes(guest) ? held.filter((each) => each !== guest) : [...held, guest]));
  return (
    <ChoiceDialog
      title="labels.chooseClients"
      icon="person"
      choices={guestsUpTo(last).map((value) => ({
        value,
        label: translate('labels.numbered.guest', { number: value }),
        testID: `split-${value}-button`,
      }))}
      chosen={chosen}
      onChoose={toggle}
      atLeast={2}
      onConfirm={() => {
        dispatch(splitInvoiceRow(row, chosen, currentUser));
        setSelectedClient(chosen[0] ?? 1);
        onClose();
      }}
      onClose={onClose}
    >
      <Button
        type="secondary"
        leftIcon="add"
        label="labels.newClient"
        onPress={() => {
          setLast(last + 1);
          toggle(last + 1);
        }}
        testID="new-client-button"
      />
    </ChoiceDialog>
  );
}
