import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { useTranslate } from '@/translations/useTranslate';
import { guestsUpTo, useGuestsInUse } from '../guests/useGuests';
import { useInvoicePageContext } from '../pageContext';
import { ChoiceDialog } from './ChoiceDialog';
import { useEditRowsInBulk } from './useEditRowsInBulk';

/** The picked rows go to another guest. */
export function BulkChangeClientModal({ onClose }: { onClose: () => void }) {
  const translate = useTranslate();
  const inUse = useGuestsInUse();
  const { selectedClient, setSelectedClient } = useInvoicePageContext((page) => ({
    selectedClient: page.selectedClient,
    setSelectedClient: page.setSelectedClient,
  }));
  const [guest, choose] = useState<number | null>(null);
  const edit = useEditRowsInBulk();
  const giveTo = (clientId: number): void => {
    setSelectedClient(clientId);
    onClose();
    edit({ clientId });
  };
  return (
    <ChoiceDialog
      title="labels.invoiceRow.bulkChangeClient"
      icon="person"
      choices={guestsUpTo(...inUse, selectedClient).map((value) => ({
        value,
        label: translate('labels.numbered.guest', { number: value }),
        testID: `rowClient-${value}`,
      }))}
      chosen={guest === null ? [] : [guest]}
      onChoose={choose}
      onConfirm={() => guest !== null && giveTo(guest)}
      onClose={onClose}
    >
      <Button
        type="secondary"
        label="labels.newClient"
        leftIcon="add"
        onPress={() => giveTo((inUse.at(-1) ?? 0) + 1)}
      />
    </ChoiceDialog>
  );
}
