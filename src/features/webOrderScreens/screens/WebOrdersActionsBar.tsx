import { useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import { BulkProcessOrdersModal } from '../status/BulkProcessOrdersModal';

/** What concerns all orders at once. */
export function WebOrdersActionsBar() {
  const [open, setOpen] = useState<'menu' | 'bulk' | null>(null);
  const close = () => setOpen(null);
  return (
    <>
      <DropdownMenu
        translateOptions
        visible={open === 'menu'}
        onDismiss={close}
        width={400}
        options={[{ value: 'markAsReady', label: 'labels.webOrders.markInprogressOrdersReady', icon: 'check' }]}
        handleSelect={() => setOpen('bulk')}
        anchor={
          <RoundIconButton
            icon="more-vert"
            label="labels.webOrders.markInprogressOrdersReady"
            onPress={() => setOpen('menu')}
            testID="webOrdersMore"
          />
        }
      />
      {open === 'bulk' && <BulkProcessOrdersModal onClose={close} />}
    </>
  );
}
