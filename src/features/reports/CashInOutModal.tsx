import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { DECIMAL_KEYS, PinPad } from '@/components/controls/PinPad';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { NumberInput } from '@/components/inputs/NumberInput';
import { TextInput } from '@/components/inputs/TextInput';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DECIMALS_TO_SHOW } from '@/core/constants/formats';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { selectCurrencyCode } from '@/features/config/selectors';
import { hasCashDrawerButton, openCashDrawer } from '@/features/printing/operations/cashDrawer';
import { moveDrawerCash } from '@/features/shifts/operations/moveDrawerCash';
import { cashOf, nothingCounted, withCashKey, withTypedSum } from '@/features/shifts/rules/cashCount';

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  form: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
  fields: { display: 'flex', flexDirection: isMobile ? 'column' : 'row', gap: sizing.spacing[30] },
  amount: { flex: isMobile ? undefined : 1 },
  comment: { flex: isMobile ? undefined : 2 },
  pad: { display: 'flex', flexDirection: isMobile ? 'column' : 'row', gap: sizing.spacing[20] },
  keys: { flex: 1 },
  notes: {
    display: 'grid',
    flex: isMobile ? undefined : '0 0 22%',
    gridTemplateColumns: isMobile ? 'repeat(3, 1fr)' : '1fr',
    gap: sizing.spacing[20],
  },
  note: { height: 'auto', minHeight: 44 },
}));

const quickAmounts = (currency: string): number[] => (currency === 'AED' ? [200, 100, 50, 20] : [50, 20, 10, 5]);

interface CashInOutModalProps {
  isCashIn: boolean;
  onClose: () => void;
}

/** Lives as long as it is open, and so begins anew each time. */
export function CashInOutModal({ isCashIn, onClose }: CashInOutModalProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const dispatch = useDispatch();
  const currency = useSelector(selectCurrencyCode);
  const mayOpenDrawer = useSelector(hasCashDrawerButton);
  const [count, setCount] = useState(nothingCounted);
  const [comment, setComment] = useState('');
  const { cashSum } = count;
  const title = isCashIn ? 'labels.shifts.cashIn' : 'labels.shifts.cashOut';
  const add = (amount: number) => setCount(withTypedSum(String(cashOf(String(cashOf(cashSum) + amount)))));
  return (
    <ConfirmModal
      visible
      dismissable={false}
      alwaysShowClose
      title={title}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={cashOf(cashSum) === 0}
      onPrimaryPress={() => {
        dispatch(moveDrawerCash(isCashIn, cashSum, comment));
        onClose();
      }}
      secondaryButtonLabel="labels.openCashDrawer"
      onSecondaryPress={mayOpenDrawer ? () => dispatch(openCashDrawer(true, true)) : undefined}
      onClose={onClose}
    >
      <div className={styles.form}>
        <div className={styles.fields}>
          <NumberInput
            label={title}
            value={cashSum}
            onTextChange={(_name, text) => setCount(withTypedSum(text))}
            allowNegative={false}
            toFixedDecimal={DECIMALS_TO_SHOW}
            autoFocus={!isMobile}
            keyboardType={isMobile ? 'decimal-pad' : 'none'}
            rightIcon={cashSum ? 'close-circle-outline' : undefined}
            rightIconPress={() => setCount(nothingCounted)}
            style={styles.amount}
            testID="cashAmount"
          />
          <TextInput
            label="labels.shifts.comment"
            value={comment}
            onTextChange={(_name, text) => setComment(text)}
            rightIcon={comment ? 'close-circle-outline' : undefined}
            rightIconPress={() => setComment('')}
            style={styles.comment}
            testID="cashComment"
          />
        </div>
        <div className={styles.pad}>
          <PinPad
            buttons={DECIMAL_KEYS}
            onButtonPress={(key) => setCount((now) => withCashKey(now, `${key}`))}
            containerStyle={styles.keys}
          />
          <div className={styles.notes}>
            {quickAmounts(currency)
              .slice(0, isMobile ? 3 : 4)
              .map((amount) => (
                <Button
                  key={amount}
                  type="secondary"
                  translateLabel={false}
                  label={moneyText(amount, 0)}
                  style={styles.note}
                  onPress={() => add(amount)}
                  testID={`quickAmount-${amount}`}
                />
              ))}
          </div>
        </div>
      </div>
    </ConfirmModal>
  );
}
