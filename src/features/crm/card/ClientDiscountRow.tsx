import { useEffect, useRef } from 'react';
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
  const buttons = { [-1]: useRef<HTMLButtonElement>(null), 1: useRef<HTMLButtonElement>(null) };
  const moved = useRef<-1 | 1 | null>(null);
  // The row takes the keyboard along; at the end of the way only the way back is left.
  useEffect(() => {
    const by = moved.current;
    if (!by) return;
    moved.current = null;
    const isAtEnd = by === -1 ? isFirst : isLast;
    buttons[isAtEnd ? (-by as -1 | 1) : by].current?.focus();
  });
  const move = (by: -1 | 1) => ({
    ref: buttons[by],
    onPress: () => {
      moved.current = by;
      onMove(by);
    },
  });
  const named = (key: 'moveUp' | 'moveDown' | 'takeOff') => ({
    type: 'flat' as const,
    translateLabel: false as const,
    label: translate(`labels.discounts.${key}`, { discountName: name }),
  });
  return (
    <li className={styles.row}>
      {inEdit && (
        <>
          <RoundIconButton {...named('moveUp')} {...move(-1)} icon="arrow-up" disabled={isFirst} />
          <RoundIconButton {...named('moveDown')} {...move(1)} icon="arrow-down" disabled={isLast} />
        </>
      )}
      <ThemedText numberOfLines={1} style={styles.name}>
        {name}
      </ThemedText>
      {inEdit && <RoundIconButton {...named('takeOff')} icon="delete-outline" onPress={onRemove} />}
    </li>
  );
}
