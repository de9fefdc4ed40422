import { memo } from 'react';
import { NumberInput } from '@/components/inputs/NumberInput';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { sumWithCurrencyString } from '@/core/utils/money';
import { useTranslate } from '@/translations/useTranslate';
import type { Denomination } from './denominations';
import { faceValue } from './denominations';
import { MoneyPicture } from './MoneyPicture';

interface CashDenominationButtonProps {
  item: Denomination;
  /** How many there are; empty for none. */
  value: string;
  /** NaN once the field was emptied. */
  onChangeNumberOfBanknotes: (objectId: number, count: number) => void;
}

const LONGEST_COUNT = 4;

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: isMobile ? 4 : sizing.spacing[30],
    border: 0,
    margin: 0,
    padding: 0,
    minWidth: 0,
  },
  money: {
    display: 'flex',
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    minWidth: 0,
    minHeight: 62,
    paddingBlock: isMobile ? 0 : sizing.spacing[10],
    background: isMobile ? undefined : colors.backgroundColors.body,
    [PRESSED]: { background: colors.selection.pressedBackground },
  },
  plain: { border: `1px solid ${colors.selection.border}`, background: colors.selection.background },
  count: { flex: '0 0 auto', width: isMobile ? 60 : 80, paddingInline: isMobile ? 5 : sizing.spacing[25] },
}));

/** A note or coin: each press counts one more, or the number is typed. */
export const CashDenominationButton = memo(function CashDenominationButton({
  item,
  value,
  onChangeNumberOfBanknotes,
}: CashDenominationButtonProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const { objectId, look } = item;
  // A sum is written otherwise among Arabic words.
  useTranslate();
  const label = sumWithCurrencyString(faceValue(item));
  return (
    <fieldset aria-label={label} className={styles.row}>
      <Pressable
        aria-label={label}
        style={cx(styles.money, !look && styles.plain)}
        onPress={() => onChangeNumberOfBanknotes(objectId, (Number.parseInt(value, 10) || 0) + 1)}
        testID={`touchable:${objectId}`}
      >
        {look ? (
          <MoneyPicture look={look} value={faceValue(item)} height={isMobile ? 43 : 77} />
        ) : (
          <ThemedText size="lg" fontWeight={600}>
            {label}
          </ThemedText>
        )}
      </Pressable>
      <NumberInput
        label="labels.quantity"
        value={value}
        maxLength={LONGEST_COUNT}
        allowDecimal={false}
        allowNegative={false}
        keyboardType="number-pad"
        selectTextOnFocus
        onTextChange={(_, text) => onChangeNumberOfBanknotes(objectId, Number.parseInt(text, 10))}
        style={styles.count}
        testID={`manualInput:${objectId}`}
      />
    </fieldset>
  );
});
