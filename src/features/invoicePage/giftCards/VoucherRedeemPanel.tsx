/*
 * Redeems a numbered gift card on a bill. A number that is typed or scanned goes through
 * useNumberSearch, which loads the voucher for this bill; a found voucher then sets the proposed
 * amount and clears earlier choices. On each render the refusal is worked out again from voucher,
 * product, bill rows and amount, and it decides whether confirm is enabled. Where the voucher's
 * product has sides to choose, confirm first switches to that choice and only the next press
 * redeems. The panel closes after redeeming.
 */
import { useEffect, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { NumberInput } from '@/components/inputs/NumberInput';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { emptyList } from '@/core/constants/empty';
import { DECIMALS_TO_SHOW } from '@/core/constants/formats';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { moneyText } from '@/core/utils/money';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { getProductModifiers } from '@/features/catalog/operations/productModifiers';
import { areModifierRequirementsFulfilled } from '@/features/catalog/rules/modifierChoice';
import type { ModifierGroup, Product, SelectedModifiers } from '@/features/catalog/types';
import { useSetting } from '@/features/config/useSetting';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { GiftCardSearch } from '@/features/vouchers/GiftCardSearch';
import { loadVoucherDataByNo } from '@/features/vouchers/operations/readVoucher';
import { isAmountAsked, proposedAmount, refusalOfVoucher } from '@/features/vouchers/rules/redemption';
import { withIncluded } from '@/features/vouchers/rules/tickets';
import { validityText } from '@/features/vouchers/rules/validity';
import { ScanFrame } from '@/features/vouchers/ScanFrame';
import type { IssuedVoucher } from '@/features/vouchers/types';
import { useNumberSearch } from '@/features/vouchers/useNumberSearch';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { ModifierSelectionList } from '../modifiers/ModifierSelectionList';
import type { PageOperations } from '../types';
import { GiftCardFrame } from './GiftCardFrame';

interface VoucherRedeemPanelProps extends Pick<PageOperations, 'handleUseNumberedGiftCard'> {
  invoiceNo: number;
  /** The number that was read before the panel opened. */
  scanned: string;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  panel: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
  confirm: { alignSelf: isMobile ? 'stretch' : 'flex-end' },
}));

interface VoucherFactsProps {
  voucher: IssuedVoucher;
  /**
   * Null when nothing speaks against the voucher; otherwise the key of the text that says why it
   * cannot be used.
   */
  refusal: PlainTranslationKey | null;
  /**
   * Kept as text while it is being edited; the panel turns it into a number wherever it
   * calculates.
   */
  amount: string;
  setAmount: (amount: string) => void;
}

/** What a gift card is worth, and whether it can be used here. */
function VoucherFacts({ voucher, refusal, amount, setAmount }: VoucherFactsProps) {
  const translate = useTranslate();
  const { voucherName, remainingValue, useTimes, hasSides } = voucher;
  const period = validityText(voucher);
  // A voucher with sides is counted in uses, any other in money, so at most one of the two lines
  // appears. The comparison with null lets a remaining value of 0 be shown, which a plain truth
  // test would not do properly.
  return (
    <GiftCardFrame>
      <ThemedText fontWeight={600}>{voucherName ?? voucher.voucherNo}</ThemedText>
      {period && <ThemedText accent="secondary">{period}</ThemedText>}
      {remainingValue != null && !hasSides && (
        <ThemedText>{`${translate('labels.voucher.remainingValue')}: ${moneyText(remainingValue)}`}</ThemedText>
      )}
      {useTimes != null && hasSides && (
        <ThemedText>{`${translate('labels.voucher.useTimes')}: ${useTimes}`}</ThemedText>
      )}
      {refusal && (
        <ThemedText textAlign="start" accent="error" role="alert">
          {translate(refusal)}
        </ThemedText>
      )}
      {isAmountAsked(voucher) && (
        <NumberInput
          label="labels.giftCards.amountToUse"
          value={amount}
          onTextChange={(_property, typed) => setAmount(typed)}
          allowNegative={false}
          toFixedDecimal={DECIMALS_TO_SHOW}
          selectTextOnFocus
          testID="giftCardAmount"
        />
      )}
    </GiftCardFrame>
  );
}

/** Discounts follow half a second after an order, and a card that is scanned sooner would pay another sum. */
const amountFor =
  (voucher: IssuedVoucher, invoiceNo: number): ThunkAction<string> =>
  (dispatch, getState) => {
    dispatch(runWaitingDiscounts(invoiceNo));
    // State is fetched after the dispatch, not before, so that the proposal rests on the bill as
    // the discounts have left it.
    const invoice = selectInvoice(getState(), invoiceNo);
    // Without a bill there is nothing to propose, and a voucher that asks for an amount then stays
    // unusable until one is typed.
    return invoice ? proposedAmount(voucher, invoice) : '';
  };

/** What goes with a ticket, where the guest may choose. */
function useSides(voucher: IssuedVoucher | null, product: Product | undefined): readonly ModifierGroup[] {
  const dispatch = useDispatch();
  const catalogue = useSelector((state) => state.products);
  // No voucher, a voucher without sides or a product that is not in the catalogue all mean that
  // there is nothing to choose, and confirm then redeems at the first press.
  if (!voucher?.hasSides || !product) return emptyList;
  return withIncluded(dispatch(getProductModifiers(product.productId, false)), voucher, catalogue);
}

/** Uses a numbered gift card on the bill: typed or scanned, checked at the back office, and taken off what it costs. */
export function VoucherRedeemPanel({
  invoiceNo,
  scanned,
  handleUseNumberedGiftCard,
  onClose,
}: VoucherRedeemPanelProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const dispatch = useDispatch();
  const { priceClass } = useSetting('defaultPriceList');
  const prefix = useSetting('voucherPrefix');
  const rows = useSelector((state) => selectInvoiceRows(state, invoiceNo));
  const products = useSelector((state) => state.products.products);
  const [amount, setAmount] = useState('');
  // False while the card is looked up and checked, true once its sides are being chosen. Nothing
  // sets it back, as the next step after choosing is to redeem and close.
  const [isChoosing, setChoosing] = useState(false);
  const [modifiers, setModifiers] = useState<SelectedModifiers>({});
  // The bill number goes along, so the voucher is loaded for this bill and not by its number
  // alone.
  const read = (voucherNo: string) => dispatch(loadVoucherDataByNo(voucherNo, invoiceNo));
  // Runs when a voucher is found. Amount and modifiers belong to one card, so both are replaced
  // here; otherwise a second card would start with what was entered for the first.
  const search = useNumberSearch(read, (found) => {
    setAmount(dispatch(amountFor(found, invoiceNo)));
    setModifiers({});
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the panel opens
  useEffect(() => search.scan(scanned), []);
  const voucher = search.found;
  // Can be undefined, either before a voucher is found or when its product is not in the
  // catalogue, which is why the uses below test for it.
  const product = products[voucher?.productId ?? 0];
  const sides = useSides(voucher, product);
  // This early return has to stay below the hooks, since React needs them to run in the same order
  // on each render. Without a default price class neither search nor confirm is offered.
  if (!priceClass) {
    return (
      <ScanFrame>
        <TranslatedText value="labels.defaultPriceClassMissing" accent="error" textAlign="center" />
      </ScanFrame>
    );
  }
  // Text that does not start with a number counts as 0, so "12.50" gives 12.5 and "abc" gives 0.
  const usedSum = Number.parseFloat(amount) || 0;
  // Worked out while rendering and not stored, so it follows each change of the typed amount or of
  // the bill's rows.
  const refusal = voucher && refusalOfVoucher({ voucher, product, prefix, rows, amount: usedSum });
  // Where an amount is asked, it must also be above 0: with 12.5 and no refusal the card is
  // usable, with 0 it is not. A voucher that asks for none passes with a sum of 0.
  const isUsable = !!voucher && !refusal && (!isAmountAsked(voucher) || usedSum > 0);
  // Sides count only once they are on screen. Before that this is true, or the first press that
  // leads to them would be blocked.
  const isChosen = !isChoosing || areModifierRequirementsFulfilled(sides, modifiers, true);
  const confirm = (): void => {
    // With two groups of sides, the first press only shows them. Confirm then waits until their
    // requirements are met, and the second press skips this branch and redeems.
    if (sides.length > 0 && !isChoosing) {
      setChoosing(true);
      return;
    }
    // Voucher and product are both needed to redeem. The sum is passed on even where no amount was
    // asked, and then it is the proposed one.
    if (voucher && product) handleUseNumberedGiftCard({ voucher, product, usedSum, modifiers });
    onClose();
  };
  return (
    <div className={styles.panel}>
      {isChoosing ? (
        <ModifierSelectionList
          modifiers={sides}
          selectedModifiers={modifiers}
          isProductAdd
          onSelectionChange={setModifiers}
        />
      ) : (
        <GiftCardSearch search={search}>
          {voucher && <VoucherFacts {...{ voucher, refusal, amount, setAmount }} />}
        </GiftCardSearch>
      )}
      <Button
        label="labels.button.confirm"
        disabled={!isUsable || !isChosen}
        onPress={confirm}
        style={styles.confirm}
        testID="useGiftCard"
      />
    </div>
  );
}
