import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { paymentTypeName } from '@/features/paymentTypes/rules/paymentTypeName';
import type { PaymentType } from '@/features/paymentTypes/types';
import { useTranslate } from '@/translations/useTranslate';

const useStyles = makeThemedStyles(({ colors, sizing: { spacing, borderRadius } }) => ({
  entry: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing[25],
    width: '100%',
    minHeight: 56,
    color: colors.font.primary,
    textAlign: 'left',
    '&:disabled > *': { opacity: 0.4 },
  },
  row: {
    border: `1px solid ${colors.border.light}`,
    borderRadius: borderRadius.lg,
    padding: `0 ${spacing[50]}px`,
    background: colors.backgroundColors.lighter,
    [PRESSED]: { background: colors.backgroundColors.gray },
  },
  tab: {
    border: `1px solid ${colors.border.light}`,
    borderInlineEnd: 'none',
    borderRadius: `${borderRadius.lg}px 0 0 ${borderRadius.lg}px`,
    padding: `0 ${spacing[25]}px 0 ${spacing[40]}px`,
    [PRESSED]: { background: colors.backgroundColors.gray },
  },
  /** Joins the view beside it. */
  chosen: { background: colors.backgroundColors.body, '&:disabled > *': { opacity: 1 } },
}));

interface EntryProps {
  paymentType: PaymentType;
  onPress: (paymentTypeId: number) => void;
  disabled: boolean;
  isSelected: boolean;
}

/** A tab beside the payment, or on a phone a row that opens it. */
export function PaymentTypeEntry({ paymentType, onPress, disabled, isSelected }: EntryProps) {
  const styles = useStyles();
  const { paymentTypeId } = paymentType;
  useTranslate();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  return (
    <Pressable
      aria-pressed={isSelected}
      disabled={disabled}
      style={cx(styles.entry, isMobile ? styles.row : styles.tab, isSelected && !isMobile && styles.chosen)}
      onPress={() => onPress(paymentTypeId)}
      testID={`paymentType-${paymentTypeId}`}
    >
      <ThemedText fontWeight={600} size={isMobile ? 'lg' : 'md'} accent={isSelected ? 'link' : 'primary'}>
        {paymentTypeName(paymentTypeId, [paymentType])}
      </ThemedText>
      {isMobile && <Icon name="chevron-right" />}
    </Pressable>
  );
}
