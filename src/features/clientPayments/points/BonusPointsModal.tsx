/*
 * Lets the cashier tick the bill rows that the client pays with points, and applies the ticked set
 * in one go. usePointsChoice holds the choice and derives what is shown from it: the rows with
 * their costs, the balance, the sums and whether confirming is allowed. A press on a row only
 * calls toggle, which changes that local choice; the bill is touched when the primary button
 * dispatches payWithPoints with the chosen row ids. That thunk answers at once with a boolean, and
 * after a confirm the dialog closes only on true, so a refusal leaves the choice on screen.
 */
import { CheckMark } from '@/components/controls/CheckMark';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { selectIsCharging } from '@/features/payment/selectors';
import type { PaymentQuestion } from '@/features/paymentTypes/waysOfPaying';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { payWithPoints } from './payWithPoints';
import type { PointsRow } from './usePointsChoice';
import { usePointsChoice } from './usePointsChoice';

/**
 * The content of the dialog is told not to scroll, so the list scrolls by itself once it is higher
 * than 320 on mobile or 400 elsewhere. Rows need flexShrink 0 for that: in a column of limited
 * height they would first be squeezed down to their minHeight. The negative outlineOffset draws
 * the focus ring inside the row, where the scrolling list can't clip it.
 */
const useStyles = makeThemedStyles(({ colors, sizing: { spacing, borderRadius } }, isMobile: boolean) => ({
  content: { display: 'flex', flexDirection: 'column', gap: spacing[40], minHeight: 0 },
  head: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: spacing[20] },
  chip: {
    borderRadius: borderRadius.lg,
    padding: `${spacing[10]}px ${spacing[25]}px`,
    background: colors.backgroundColors.secondaryOnBody,
  },
  list: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing[20],
    maxHeight: isMobile ? 320 : 400,
    overflowY: 'auto',
  },
  row: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: spacing[25],
    border: `1px solid ${colors.selection.border}`,
    borderRadius: borderRadius.sm,
    width: '100%',
    minHeight: 56,
    padding: `${spacing[20]}px ${spacing[30]}px`,
    background: colors.selection.background,
    textAlign: 'left',
    '&:focus-visible': { outlineOffset: -3 },
    '&:disabled > *': { opacity: 0.4 },
    [PRESSED]: { borderColor: colors.selection.pressedBorder, background: colors.selection.pressedBackground },
  },
  chosen: { borderColor: colors.selection.selectedBorder, background: colors.selection.selectedBackground },
  name: { flex: 1, minWidth: 0 },
  cost: { display: 'flex', flexDirection: 'column', alignItems: 'flex-end', whiteSpace: 'nowrap' },
  sum: { display: 'flex', justifyContent: 'space-between', gap: spacing[30] },
}));

/**
 * The modal and its parts take their styles through this hook, so they can't disagree on the
 * isMobile argument.
 */
const usePointsStyles = () => useStyles(useDeviceType() === DeviceType.Mobile);

/**
 * Keeps no state of its own: isChosen and isOutOfReach come ready from usePointsChoice, and a
 * press goes back to the parent. A chosen row is never out of reach, so it can be unticked even
 * when the balance has dropped below its cost.
 */
function Row({ of, onPress }: { of: PointsRow; onPress: () => void }) {
  const styles = usePointsStyles();
  const translate = useTranslate();
  const { row, points, value, isChosen, isOutOfReach } = of;
  // The product may be missing from the store. The name is then left blank, but the row still
  // shows its cost and can be chosen, since neither depends on the product.
  const product = useSelector((state) => state.products.products[row.productId]);
  return (
    <Pressable
      role="checkbox"
      aria-checked={isChosen}
      disabled={isOutOfReach}
      style={cx(styles.row, isChosen && styles.chosen)}
      onPress={onPress}
      testID={`bonus-points-row-${row.rowId}`}
    >
      <CheckMark checked={isChosen} disabled={isOutOfReach} />
      <ThemedText fontWeight={600} numberOfLines={2} style={styles.name}>
        {product?.productOriginalName ?? product?.productName ?? ''}
      </ThemedText>
      <ThemedText size="sm" style={styles.chip}>{`${row.quantity} x`}</ThemedText>
      <span className={styles.cost}>
        <ThemedText fontWeight={600}>{`${translate('labels.payment.bonusPointsModal.points')}: ${points}`}</ThemedText>
        <ThemedText size="sm" accent="secondary">
          {moneyText(value)}
        </ThemedText>
      </span>
    </Pressable>
  );
}

/**
 * The label is a translation key while the text is shown as it stands, so the caller formats
 * numbers first: String for points, moneyText for money.
 */
function SumLine({ label, text }: { label: PlainTranslationKey; text: string }) {
  const styles = usePointsStyles();
  return (
    <div className={styles.sum}>
      <TranslatedText value={label} accent="secondary" />
      <ThemedText fontWeight={600}>{text}</ThemedText>
    </div>
  );
}

/** Rows that the client pays with points instead of money. It is there while it is open. */
export function BonusPointsModal({ invoice, onClose }: PaymentQuestion) {
  const styles = usePointsStyles();
  const dispatch = useDispatch();
  const translate = useTranslate();
  // Points change what is left to pay, so the button rests during a charge even if the choice
  // itself could be confirmed.
  const isCharging = useSelector(selectIsCharging);
  const { rows, chosen, balance, used, value, hasDiscount, canConfirm, toggle } = usePointsChoice(invoice);
  return (
    <ConfirmModal
      visible
      alwaysShowClose
      requireNetworkConnection
      scrollContent={false}
      title="labels.payment.bonusPointsModal.title"
      onClose={onClose}
      primaryDisabled={!canConfirm || isCharging}
      onPrimaryPress={() => {
        // The whole chosen set is passed, not the difference from what is paid already; an empty
        // list therefore means that no row stays paid with points. The thunk looks the bill up
        // again by its number, so a lock that came while the dialog was open still counts.
        if (dispatch(payWithPoints(invoice.invoiceNo, chosen))) onClose();
      }}
      testID="bonusPointsModal"
    >
      <div className={styles.content}>
        <div className={styles.head}>
          <TranslatedText textAlign="start" value="labels.payment.bonusPointsModal.subtitle" accent="secondary" />
          <ThemedText fontWeight={600} style={styles.chip}>
            {translate('labels.payment.bonusPointsModal.balance', { points: balance })}
          </ThemedText>
        </div>
        {rows.length === 0 && (
          <TranslatedText textAlign="start" value="labels.payment.bonusPointsModal.noRedeemableProducts" />
        )}
        {rows.length > 0 && (
          <div className={styles.list}>
            {rows.map((each) => (
              <Row key={each.row.rowId} of={each} onPress={() => toggle(each)} />
            ))}
          </div>
        )}
        <div aria-live="polite">
          <SumLine label="labels.payment.bonusPointsModal.usedPoints" text={String(used)} />
          <SumLine label="labels.payment.bonusPointsModal.totalValue" text={moneyText(value)} />
        </div>
        {rows.length > 0 && !hasDiscount && (
          <TranslatedText textAlign="start" value="labels.payment.bonusPointsModal.noDiscount" accent="error" />
        )}
      </div>
    </ConfirmModal>
  );
}
