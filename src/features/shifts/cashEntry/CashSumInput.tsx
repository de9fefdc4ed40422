import { useMemo } from 'react';
import { DECIMAL_KEYS, PinPad } from '@/components/controls/PinPad';
import { Icon } from '@/components/icons/Icon';
import { NumberInput } from '@/components/inputs/NumberInput';
import { FadedScroll } from '@/components/lists/FadedScroll';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { LYING_PHONE } from '@/components/theme/lyingPhone';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DECIMALS_TO_SHOW } from '@/core/constants/formats';
import { useSelector } from '@/core/store/hooks';
import { selectCurrencyCode } from '@/features/config/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { CashDenominationButton } from './CashDenominationButton';
import { denominationsOf } from './denominations';

interface CashSumInputProps {
  /** What the sum is asked for. */
  label: PlainTranslationKey;
  cashSum: string;
  /** How many of each note and coin there are, by `objectId`. */
  numberOfBanknotes: Readonly<Record<number, number>>;
  /** The sum was typed on a keyboard. */
  onChangeCashSumInput: (text: string) => void;
  /** A key of the pad: a digit, ".", "backspace", or the empty text that clears all. */
  onChangeCashSum: (key: string) => void;
  onChangeNumberOfBanknotes: (objectId: number, count: number) => void;
  /** The Enter key after the sum. */
  onSubmit?: () => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  area: {
    display: 'flex',
    flex: 1,
    flexDirection: isMobile ? 'column' : 'row',
    gap: sizing.spacing[isMobile ? 40 : 60],
    minHeight: 0,
    [LYING_PHONE]: { flexDirection: 'row', alignItems: 'start' },
  },
  money: {
    flex: 1,
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.lg,
    minHeight: 0,
    overflow: 'hidden',
    background: colors.backgroundColors.lighter,
    [LYING_PHONE]: { alignSelf: 'stretch' },
  },
  list: {
    display: 'grid',
    gridTemplateColumns: isMobile ? '1fr 1fr' : '1fr',
    alignContent: 'start',
    gap: isMobile ? 8 : sizing.spacing[20],
    padding: isMobile ? 8 : sizing.spacing[40],
  },
  pad: { flex: 1, maxHeight: 620 },
  sum: { flexShrink: 0, '& input': { fontSize: 26, fontWeight: 600 } },
}));

type SumFieldProps = Pick<CashSumInputProps, 'label' | 'cashSum' | 'onChangeCashSumInput' | 'onSubmit'>;

function SumField({ label, cashSum, onChangeCashSumInput, onSubmit }: SumFieldProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const currency = useSelector(selectCurrencyCode) || 'EUR';
  return (
    <NumberInput
      property="cashSum"
      label={label}
      value={cashSum}
      allowNegative={false}
      toFixedDecimal={DECIMALS_TO_SHOW}
      // Beside the keys the field only listens to a real keyboard, and calls none onto the screen.
      autoFocus={!isMobile}
      keyboardType={isMobile ? 'decimal-pad' : 'none'}
      onTextChange={(_, text) => onChangeCashSumInput(text)}
      onSubmitEditing={onSubmit}
      right={currency === 'EUR' ? <Icon name="euro" /> : <ThemedText accent="secondary">{currency}</ThemedText>}
      style={styles.sum}
      testID="passwordInput"
    />
  );
}

/** The cash in a drawer, as a sum or counted by notes and coins. */
export function CashSumInput({
  label,
  cashSum,
  numberOfBanknotes,
  onChangeCashSumInput,
  onChangeCashSum,
  onChangeNumberOfBanknotes,
  onSubmit,
}: CashSumInputProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const currency = useSelector(selectCurrencyCode);
  const denominations = useMemo(() => denominationsOf(currency), [currency]);
  const sum = (
    <SumField label={label} cashSum={cashSum} onChangeCashSumInput={onChangeCashSumInput} onSubmit={onSubmit} />
  );
  return (
    <div className={styles.area}>
      {isMobile && sum}
      <FadedScroll containerStyle={styles.money}>
        <div className={styles.list} data-testid="coinsList">
          {denominations.map((item) => (
            <CashDenominationButton
              key={item.objectId}
              item={item}
              value={`${numberOfBanknotes[item.objectId] ?? ''}`}
              onChangeNumberOfBanknotes={onChangeNumberOfBanknotes}
            />
          ))}
        </div>
      </FadedScroll>
      {!isMobile && (
        <PinPad
          buttons={DECIMAL_KEYS}
          onButtonPress={(key) => onChangeCashSum(`${key}`)}
          customContent={sum}
          containerStyle={styles.pad}
        />
      )}
    </div>
  );
}
