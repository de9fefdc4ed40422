/*
 * Offers what concerns the orders as a whole: product suspension, the general settings drawer, and
 * a menu whose single entry leads to a confirmation for the orders in progress. One state value
 * names what is open, so the drawer, the menu and the dialog exclude each other. Choosing the
 * menu's entry swaps 'menu' for 'bulk', which hides the menu and mounts the dialog in one update.
 */
import { useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import { useHeaderButtonType } from '@/components/navigation/useHeaderButtonType';
import { WebOrdersGeneralSettings } from '../settings/WebOrdersGeneralSettings';
import { BulkProcessOrdersModal } from '../status/BulkProcessOrdersModal';
import { ProductSuspensionScreen } from '../suspension/ProductSuspensionScreen';

/** What concerns all orders at once. */
export function WebOrdersActionsBar() {
  // Null when none is open. The drawer and the menu stay mounted and are told by a flag, while the
  // bulk dialog is mounted only for 'bulk' and so starts afresh each time.
  const [open, setOpen] = useState<'menu' | 'bulk' | 'settings' | null>(null);
  const buttonType = useHeaderButtonType();
  const close = () => setOpen(null);
  return (
    <>
      <ProductSuspensionScreen />
      <RoundIconButton
        type={buttonType}
        icon="MaterialDesignIcons/cog-outline"
        label="labels.webOrders.generalSettings"
        onPress={() => setOpen('settings')}
        testID="webOrderSettings"
      />
      <WebOrdersGeneralSettings open={open === 'settings'} onClose={close} />
      <DropdownMenu
        translateOptions
        visible={open === 'menu'}
        onDismiss={close}
        width={400}
        options={[{ value: 'markAsReady', label: 'labels.webOrders.markInprogressOrdersReady', icon: 'check' }]}
        handleSelect={() => setOpen('bulk')}
        anchor={
          <RoundIconButton
            type={buttonType}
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
