import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';

interface ClientDiscountRowProps {
  name: string;
  inEdit: boolean;
  isFirst: boolean;
  isLast: boolean;
  onMove: (by: -1 | 1) => void;
  onRemove: () => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[20],
    minHeight: 48,
    padding: `0 ${sizing.spacing[30]}px`,
    '&:nth-of-type(odd)': { background: colors.backgroundColors.lighter },
  },
  name: { flex: 1, minWidth: 0 },
}));

/** One discount of a client. */
export function ClientDiscountRow({ name, inEdit, isFirst, isLast, onMove, onRemove }: ClientDiscountRowProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const named = (key: 'moveUp' | 'moveDown' | 'takeOff') => ({
    type: 'flat' as const,
    translateLabel: false as const,
    label: translate(`labels.discounts.${key}`, { discountName: name }),
  });
  return (
    <li className={styles.row}>
      {inEdit && (
        <>
          <RoundIconButton {...named('moveUp')} icon="arrow-up" disabled={isFirst} onPress={() => onMove(-1)} />
          <RoundIconButton {...named('moveDown')} icon="arrow-down" disabled={isLast} onPress={() => onMove(1)} />
        </>
      )}
      <ThemedText numberOfLines={1} style={styles.name}>
        {name}
      </ThemedText>
      {inEdit && <RoundIconButton {...named('takeOff')} icon="delete-outline" onPress={onRemove} />}
    </li>
  );
}
