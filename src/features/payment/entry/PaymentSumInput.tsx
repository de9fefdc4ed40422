/*
 * Lets the cashier enter the sum of a payment by keys, by banknotes, in the sum box or as a share
 * of the bill. The sum's text belongs to the caller and comes in through PaymentEntry, while this
 * component keeps only the flag isReplaced beside it. Keys, notes and the box hand a complete next
 * sum to one enter function, which updates both. Shares go to the caller through takePart instead.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { DECIMAL_KEYS, PinPad } from '@/components/controls/PinPad';
import { TextInput } from '@/components/inputs/TextInput';
import { BAR_HEIGHT } from '@/components/layers/Layer';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { LYING_PHONE } from '@/components/theme/lyingPhone';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PaymentTypeId } from '@/core/constants/enums';
import { getNumpadCashBills, sumWithCurrencyString } from '@/core/utils/money';
import type { PaymentType } from '@/features/paymentTypes/types';
import type { Share } from '../rules/equalParts';
import type { EnteredSum } from '../rules/sumKeys';
import { withBanknote, withKey } from '../rules/sumKeys';
import type { PaymentAmounts } from '../types';
import { SumBox } from './SumBox';
import { SumSplitMenu } from './SumSplitMenu';
import { useOpeningPress } from './useOpeningPress';

/**
 * Limit on the characters of the extra information field.
 */
const LONGEST_INFO = 50;

const useStyles = makeThemedStyles(({ sizing: { spacing, borderRadius } }, isMobile: boolean) => {
  // As between the keys.
  const gap = spacing[isMobile ? 20 : 10];
  // On a phone lying on its side the pad's own box dissolves through display contents, so the keys
  // and notes become grid items of the column. The keys then take the second of its two columns
  // over three rows. Putting another element between column and pad would break this.
  return {
    column: {
      display: 'flex',
      flexDirection: 'column',
      gap: spacing[isMobile ? 25 : 40],
      // The keys stand beside the sum, so that nobody has to scroll between them.
      [LYING_PHONE]: { display: 'grid', gridTemplateColumns: '6fr 5fr', alignItems: 'start' },
    },
    pad: {
      display: 'flex',
      flexDirection: isMobile ? 'column' : 'row',
      gap,
      height: isMobile ? undefined : `clamp(242px, 44vh - var(${BAR_HEIGHT}, 0px), 440px)`,
      [LYING_PHONE]: { display: 'contents' },
    },
    keys: { flex: 1, [LYING_PHONE]: { gridColumn: 2, gridRow: '1 / span 3' } },
    notes: {
      display: 'grid',
      flex: isMobile ? undefined : '0 0 22%',
      gridTemplateColumns: isMobile ? 'repeat(4, 1fr)' : '1fr',
      gap,
    },
    note: { height: 'auto', minHeight: 44, borderRadius: borderRadius.lg, paddingInline: spacing[20] },
  };
});

interface KeysProps {
  entered: EnteredSum;
  /**
   * Receives the whole sum as it stands after the press, not the key that was pressed.
   */
  enter: (sum: EnteredSum) => void;
  /** Notes only come with cash. */
  hasNotes: boolean;
}

/**
 * Holds no state: each press works out the next sum from the entered one of the current render and
 * passes it up. Preventing the default of mousedown keeps a press from moving the focus, so a
 * keyboard can go on typing in the sum.
 */
function Keys({ entered, enter, hasNotes }: KeysProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  // The notes come as text, which serves as label and test id, but withBanknote needs a number:
  // '50' is handed on as 50.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys inside are buttons; they only leave the focus with the sum
    <div className={styles.pad} onMouseDown={(event) => event.preventDefault()}>
      <PinPad
        buttons={DECIMAL_KEYS}
        onButtonPress={(key) => enter(withKey(entered, key))}
        outsideTabOrder
        containerStyle={styles.keys}
      />
      {hasNotes && (
        <div className={styles.notes}>
          {getNumpadCashBills().map((note) => (
            <Button
              key={note}
              type="secondary"
              translateLabel={false}
              label={sumWithCurrencyString(note)}
              style={styles.note}
              onPress={() => enter(withBanknote(entered, Number.parseInt(note, 10)))}
              testID={`pinPadCurrencyBtn${note}`}
            />
          ))}
        </div>
      )}
    </div>
  );
}

/**
 * What the caller holds for one payment and how it is changed. PaymentAmountView spreads it into
 * the component, so a new field here reaches it as a prop.
 */
export interface PaymentEntry {
  paymentType: PaymentType;
  /**
   * When false, the split menu and the keys are left out and the sum box gets no enter, so the sum
   * can only be looked at.
   */
  mayChange: boolean;
  sum: string;
  setSum: (sum: string) => void;
  /** The sum becomes a part of the whole bill, or without one what is proposed. */
  takePart: (share: Share | null) => void;
  info: string;
  setInfo: (info: string) => void;
  amounts: PaymentAmounts;
}

/** What the guest hands over, with the keys to enter it and the notes that it is mostly made of. */
export function PaymentSumInput(entry: PaymentEntry) {
  const { paymentType, mayChange, sum, setSum, takePart, info, setInfo, amounts } = entry;
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const openingPress = useOpeningPress();
  // Starts as true because the first sum was proposed and not typed. It travels with the text to
  // withKey and withBanknote, whose result says what it is from then on.
  const [isReplaced, setReplaced] = useState(true);
  const entered = { text: sum, isReplaced };
  // Flag and text must change together, or the next key would be applied to a sum with the wrong
  // flag. React batches the two updates of one press into a single render.
  const enter = (next: EnteredSum) => {
    setReplaced(next.isReplaced);
    setSum(next.text);
  };
  // The split menu is keyed by the payment type, so a change of type gives it fresh state. The
  // flag above isn't keyed and outlives that change unless the whole component is mounted anew.
  return (
    <div className={styles.column} {...openingPress}>
      {paymentType.additionalInfo && (
        <TextInput
          label="labels.info.title"
          value={info}
          maxLength={LONGEST_INFO}
          onTextChange={(_, text) => setInfo(text)}
          rightIcon={info ? 'close' : undefined}
          rightIconPress={() => setInfo('')}
          testID="additionalInfoInput"
        />
      )}
      {mayChange && (
        <SumSplitMenu
          key={paymentType.paymentTypeId}
          isCash={paymentType.paymentTypeId === PaymentTypeId.cash}
          take={(share) => {
            // A share sets the sum through the caller and bypasses enter, so the flag has to be
            // raised here: the part is again a sum that nobody typed.
            setReplaced(true);
            takePart(share);
          }}
          takeBack={() => takePart(null)}
        />
      )}
      <SumBox entered={entered} amounts={amounts} enter={mayChange ? enter : undefined} />
      {mayChange && (
        <Keys entered={entered} enter={enter} hasNotes={paymentType.paymentTypeId === PaymentTypeId.cash} />
      )}
    </div>
  );
}
