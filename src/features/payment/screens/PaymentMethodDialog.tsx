import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { paymentTypeName } from '@/features/paymentTypes/rules/paymentTypeName';
import { useTranslate } from '@/translations/useTranslate';
import { closePayment } from '../actions';
import type { FooterAction } from '../entry/paymentFooter';
import { usePaymentModalActionsState } from '../entry/paymentFooter';
import { selectIsCharging, selectPayment } from '../selectors';
import { PaymentMethodView } from './PaymentMethodView';

const testIdOf = (action: FooterAction | undefined, name: string): string =>
  action?.disabled ? `${name}-disabled` : (action?.testID ?? name);

export function PaymentMethodDialog() {
  useTranslate();
  const dispatch = useDispatch();
  const { paymentType, paymentTypes } = useSelector(selectPayment);
  const isCharging = useSelector(selectIsCharging);
  const { primary, secondary } = usePaymentModalActionsState();
  const close = () => {
    if (!isCharging) dispatch(closePayment());
  };
  return (
    <ConfirmModal
      visible={paymentType !== null}
      title={paymentType === null ? '' : (paymentTypeName(paymentType, paymentTypes) ?? '')}
      translateTitle={false}
      onClose={close}
      dismissable={!isCharging}
      alwaysShowClose={!isCharging}
      alwaysHideCloseSign={isCharging}
      onPrimaryPress={() => primary?.onPress()}
      primaryButtonLabel={primary?.label}
      primaryDisabled={!primary || primary.disabled}
      primaryButtonProps={{ testID: testIdOf(primary, 'confirm'), maxWidth: true, size: 'large' }}
      onSecondaryPress={secondary?.onPress}
      secondaryButtonLabel={secondary?.label}
      secondaryDisabled={secondary?.disabled}
      secondaryButtonProps={{ testID: testIdOf(secondary, 'modal-secondary-button') }}
    >
      <PaymentMethodView />
    </ConfirmModal>
  );
}
