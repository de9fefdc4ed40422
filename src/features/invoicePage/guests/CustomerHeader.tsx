import { memo } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { useLastPainted } from '@/components/hooks/useLastPainted';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { sumWithCurrencyString } from '@/core/utils/money';
import { useTranslate } from '@/translations/useTranslate';

interface CustomerHeaderProps {
  clientId: number;
  sum: string;
  hasRows: boolean;
  isSelected: boolean;
  isClientEditDisabled: boolean;
  selectClient: (clientId: number) => void;
  handleOpenClientEditModal: (clientId: number) => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  header: {
    display: 'flex',
    alignItems: 'center',
    minHeight: 48,
    paddingInlineEnd: sizing.spacing[30],
    background: colors.itemToggle.background,
    color: colors.itemToggle.text,
  },
  selected: { background: colors.itemToggle.activeBackground, color: colors.itemToggle.activeText },
  guest: {
    display: 'flex',
    flex: 1,
    alignItems: 'center',
    gap: sizing.spacing[20],
    alignSelf: 'stretch',
    paddingInlineStart: sizing.spacing[30],
    '&:focus-visible': { outlineOffset: -3 },
    [PRESSED]: { opacity: 0.7 },
  },
  sum: { flex: 1 },
  edit: { borderColor: 'transparent', background: 'transparent', color: 'inherit' },
  empty: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    height: 100,
    background: colors.backgroundColors.lighter,
  },
}));

/** Stands over what one guest has ordered; a press makes the next products theirs. */
export const CustomerHeader = memo(function CustomerHeader(props: CustomerHeaderProps) {
  const { clientId, sum, hasRows, isSelected, isClientEditDisabled, selectClient, handleOpenClientEditModal } = props;
  const styles = useStyles();
  const translate = useTranslate();
  const { sizing } = useAppTheme();
  const testID = `customerHeader-${clientId}`;
  const total = useLastPainted(sumWithCurrencyString(sum));
  return (
    <>
      <div className={cx(styles.header, isSelected && styles.selected)}>
        <Pressable
          style={styles.guest}
          disabled={isClientEditDisabled}
          aria-pressed={isSelected}
          // Whoever speaks to the till says what stands there.
          aria-label={`${translate('labels.numbered.guest', { number: clientId })} ${total}`}
          onPress={() => selectClient(clientId)}
          testID={isSelected ? `${testID}-selected` : testID}
        >
          <Icon name="person" size={sizing.iconSize.sm} />
          <ThemedText size="lg" fontWeight={600} accent="inherit">
            {clientId}
          </ThemedText>
          <ThemedText
            size="lg"
            fontWeight={600}
            accent="inherit"
            textAlign="right"
            style={styles.sum}
            testID={`${testID}-sum`}
          >
            {total}
          </ThemedText>
        </Pressable>
        {!isClientEditDisabled && (
          <RoundIconButton
            icon="edit"
            size="small"
            label="labels.changeClient"
            style={styles.edit}
            onPress={() => handleOpenClientEditModal(clientId)}
            testID={`${testID}-edit-button`}
          />
        )}
      </div>
      {!hasRows && (
        <div className={styles.empty} data-testid={`${testID}-no-rows`}>
          <TranslatedText value="labels.clientHasNoRows" accent="secondary" />
        </div>
      )}
    </>
  );
});
