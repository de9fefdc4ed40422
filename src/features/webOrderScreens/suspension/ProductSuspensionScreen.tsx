import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { ProductSuspensionView } from './ProductSuspensionView';
import { useSuspensions } from './useSuspensions';

/** Says how many products guests can't order now, and opens their list. */
export function ProductSuspensionScreen() {
  const translate = useTranslate();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const [isOpen, setOpen] = useState(false);
  const { suspensions, note } = useSuspensions(isOpen);
  const products = useSelector((state) => state.products.products);
  const count = suspensions && [...suspensions.keys()].filter((id) => products[id]).length;
  const number = count === null ? '' : `(${count})`;
  return (
    <>
      <Button
        size="small"
        type={isMobile ? 'primary' : 'secondary'}
        leftIcon={isMobile ? 'Ionicons/stop-circle-outline' : undefined}
        translateLabel={false}
        label={isMobile ? number : `${translate('labels.webOrders.suspendedProducts')} ${number}`.trim()}
        aria-label={translate('labels.webOrders.suspendedProducts')}
        onPress={() => setOpen(true)}
        testID="suspendedProducts"
      />
      {isOpen && <ProductSuspensionView suspensions={suspensions} note={note} onClose={() => setOpen(false)} />}
    </>
  );
}
