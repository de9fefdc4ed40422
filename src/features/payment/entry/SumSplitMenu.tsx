import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Icon } from '@/components/icons/Icon';
import { NumberInput } from '@/components/inputs/NumberInput';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import { Pressable } from '@/components/press/Pressable';
import { touchTarget } from '@/components/press/touchTarget';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { Share } from '../rules/equalParts';

const ANY = 'X/Y';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  anchor: {
    ...touchTarget,
    display: 'inline-flex',
    alignItems: 'center',
    alignSelf: 'start',
    gap: sizing.spacing[10],
    color: colors.font.link,
  },
  fraction: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  line: { height: 2, background: colors.border.enabledStroke },
}));

interface SumSplitMenuProps {
  isCash: boolean;
  /** The sum becomes that part of the bill. */
  take: (share: Share) => void;
  /** The sum becomes what it was by itself. */
  takeBack: () => void;
}

const shareOf = (option: string): Share => {
  const [dividend = 0, divisor = 1] = option.split('/').map(Number);
  return { dividend, divisor };
};

/** "We pay separately": a part of the whole bill as the sum. */
export function SumSplitMenu({ isCash, take, takeBack }: SumSplitMenuProps) {
  const styles = useStyles();
  const [isOpen, setOpen] = useState(false);
  const [isAsking, setAsking] = useState(false);
  const [chosen, setChosen] = useState<string | null>(null);
  const [dividend, setDividend] = useState('1');
  const [divisor, setDivisor] = useState('2');
  const options = ['1/2', '1/3', ...(isCash ? [] : ['1/4']), ANY];

  function giveUp(): void {
    setAsking(false);
    setChosen(null);
    takeBack();
  }

  function choose(option: string): void {
    setOpen(false);
    if (option === chosen) {
      giveUp();
      return;
    }
    setChosen(option);
    if (option === ANY) setAsking(true);
    else take(shareOf(option));
  }

  return (
    <>
      <DropdownMenu<string>
        visible={isOpen}
        onDismiss={() => setOpen(false)}
        value={chosen ?? undefined}
        options={options.map((option) => ({ value: option, label: option }))}
        handleSelect={choose}
        anchor={
          <Pressable
            style={styles.anchor}
            aria-haspopup="menu"
            aria-expanded={isOpen}
            onPress={() => setOpen(true)}
            testID="sumSplitButton"
          >
            <TranslatedText value="labels.transaction.payEqualParts" accent="inherit" fontWeight={600} />
            <Icon name="chevron-down" />
          </Pressable>
        }
      />
      <ConfirmModal
        visible={isAsking}
        size="small"
        title="labels.transaction.splitInvoiceSumInto"
        primaryButtonLabel="labels.button.confirm"
        secondaryButtonLabel="labels.button.cancel"
        primaryDisabled={!dividend || !divisor}
        onPrimaryPress={() => {
          setAsking(false);
          take({ dividend: Number(dividend), divisor: Number(divisor) });
        }}
        onSecondaryPress={giveUp}
        onClose={giveUp}
        testID="sumSplitModal"
      >
        <div className={styles.fraction}>
          <NumberInput
            translateLabel={false}
            label=""
            value={dividend}
            onTextChange={(_name, text) => setDividend(text)}
            allowDecimal={false}
            allowNegative={false}
            testID="sumSplitModalDividendInput"
          />
          <div className={styles.line} />
          <NumberInput
            translateLabel={false}
            label=""
            value={divisor}
            onTextChange={(_name, text) => setDivisor(text)}
            allowDecimal={false}
            allowNegative={false}
            minValue={1}
            autoFocus
            testID="sumSplitModalDivisorInput"
          />
        </div>
      </ConfirmModal>
    </>
  );
}
