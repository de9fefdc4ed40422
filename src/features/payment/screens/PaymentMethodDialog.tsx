import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { paymentTypeName } from '@/features/paymentTypes/rules/paymentTypeName';
import { useTranslate } from '@/translations/useTranslate';
import { closePayment } from '../actions';
import { selectPayment } from '../selectors';
import { PaymentMethodView } from './PaymentMethodView';
import type { FooterAction } from './paymentFooter';
import { usePaymentModalActionsState } from './paymentFooter';

const testIdOf = (action: FooterAction | undefined, name: string): string =>
  action?.disabled ? `${name}-disabled` : (action?.testID ?? name);

export function PaymentMethodDialog() {
  useTranslate();
  const dispatch = useDispatch();
  const { paymentType, paymentTypes, roomChargePending } = useSelector(selectPayment);
  const { primary, secondary } = usePaymentModalActionsState();
  const close = () => {
    if (!roomChargePending) dispatch(closePayment());
  };
  return (
    <ConfirmModal
      visible={paymentType !== null}
      title={paymentType === null ? '' : (paymentTypeName(paymentType, paymentTypes) ?? '')}
      translateTitle={false}
      onClose={close}
      dismissable={!roomChargePending}
      alwaysShowClose={!roomChargePending}
      alwaysHideCloseSign={roomChargePending}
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
