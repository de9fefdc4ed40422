import { useMemo, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { Checkbox } from '@/components/controls/Checkbox';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { FadeModal } from '@/components/dialogs/FadeModal';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { useSetting } from '@/features/config/useSetting';
import { GiftoReversalResultModal } from '@/features/gifto/credit/GiftoReversalResultModal';
import { isFullCredit } from '@/features/gifto/rules/payments';
import { selectOtherTaker } from '@/features/payment/selectors';
import { useAdyenCardReaderPreparation } from '@/features/terminals/sdk/cardReader/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { CreditInvoiceRow } from './CreditInvoiceRow';
import { ReturnQuantityModal } from './ReturnQuantityModal';
import { ReturnReasonModal } from './ReturnReasonModal';
import type { Quantities, Reasons, ReturnableRow, SoldRow } from './returnedRows';
import { creditChoices, returnableRows, withSubRows } from './returnedRows';
import { useClosedBill } from './useClosedBill';
import { useCrediting } from './useCrediting';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  screen: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    gap: sizing.spacing[30],
    minHeight: 0,
    padding: sizing.spacing[40],
    background: colors.backgroundColors.gray,
  },
  head: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  title: { flex: 1 },
  rows: {
    flex: '0 1 auto',
    minHeight: 0,
    overflowY: 'auto',
    borderRadius: sizing.borderRadius.lg,
    background: colors.backgroundColors.lighter,
  },
  all: { padding: sizing.spacing[30], borderBottom: `1px solid ${colors.border.light}` },
  message: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'center',
    width: 'min(100%, 640px)',
    height: 240,
    border: `1px solid ${colors.border.medium}`,
    borderRadius: sizing.borderRadius.lg,
    padding: sizing.spacing[40],
  },
}));

/** Which rows go back, how much of each, and why. */
function useReturns(sold: readonly SoldRow[]) {
  const rows = useMemo(() => returnableRows(sold), [sold]);
  const [selected, select] = useState<ReadonlySet<number>>(new Set());
  const [quantities, setQuantities] = useState<Quantities>({});
  const [reasons, setReasons] = useState<Reasons>({});
  const choices = creditChoices(rows, selected, quantities, reasons);
  const toggle = ({ rowId }: ReturnableRow) =>
    select((now) => new Set(now.has(rowId) ? [...now].filter((each) => each !== rowId) : [...now, rowId]));
  const isAll = rows.every(({ rowId }) => selected.has(rowId));
  return {
    ...{ rows, selected, quantities, setQuantities, reasons, setReasons, choices, toggle, isAll },
    selectAll: (all: boolean) => select(new Set(all ? rows.map(({ rowId }) => rowId) : [])),
    lacksReason: rows
      .filter(({ rowId }) => selected.has(rowId))
      .flatMap(withSubRows)
      .some(({ rowId }) => !reasons[rowId]),
  };
}

/** Asks whether the card that has paid gets its money back, and what happens when its terminal won't. */
function CardQuestion({ asked, returning, reverse, createWithout, isBusy, leave }: ReturnType<typeof useCrediting>) {
  const translate = useTranslate();
  const pos = useSelector((state) => asked && selectOtherTaker(state, asked.payment));
  if (!asked) return null;
  const isWaiting = isBusy || returning.isRunning;
  const place = pos && <ThemedText>{translate('labels.pos', { pos })}</ThemedText>;
  const paymentSum = asked.payment.paymentSum ? moneyText(asked.payment.paymentSum) : '-';
  const buttons = {
    visible: true,
    translateTitle: false,
    primaryButtonLabel: 'labels.button.yes',
    secondaryButtonLabel: 'labels.button.no',
    primaryDisabled: isWaiting,
    secondaryDisabled: isWaiting,
  } as const;
  if (asked.hasFailed && !returning.isRunning) {
    const { isUnsettled } = asked;
    const again = {
      primaryButtonLabel: 'labels.button.tryAgain',
      secondaryButtonLabel: 'labels.button.cancel',
    } as const;
    const title = isUnsettled ? 'reversalUnclear' : 'invoiceCardPaymentReversalFailedTitle';
    return (
      <ConfirmModal
        {...buttons}
        {...(isUnsettled ? again : {})}
        title={translate(`labels.creditInvoice.${title}`)}
        onPrimaryPress={isUnsettled ? reverse : createWithout}
        onSecondaryPress={leave}
        onClose={leave}
      >
        {place}
        <ThemedText>{returning.failure}</ThemedText>
      </ConfirmModal>
    );
  }
  return (
    <ConfirmModal
      {...buttons}
      title={translate('labels.creditInvoice.invoiceCardPaymentReversal', { paymentSum })}
      primaryButtonProps={{ loading: returning.isRunning }}
      onPrimaryPress={reverse}
      onSecondaryPress={createWithout}
      onClose={returning.isRunning ? returning.stop : leave}
    >
      {place}
      <ThemedText>{returning.progress}</ThemedText>
    </ConfirmModal>
  );
}

const nothingSold: readonly SoldRow[] = [];

interface CreditInvoiceModalProps {
  invoiceNo: number;
  onClose: () => void;
}

/** "Take it off, it was cold", after the bill was paid: what goes back is chosen here, and gets a bill of its own. */
export function CreditInvoiceModal({ invoiceNo, onClose }: CreditInvoiceModalProps) {
  useAdyenCardReaderPreparation();
  const styles = useStyles();
  const translate = useTranslate();
  const isReasonRequired = useSetting('askCancelReason');
  const { bill, error, setBill } = useClosedBill(invoiceNo);
  const returns = useReturns(bill?.rows ?? nothingSold);
  const crediting = useCrediting(bill, setBill, onClose);
  const [edited, edit] = useState<{ what: 'quantity' | 'reason'; row: ReturnableRow } | null>(null);
  const { rows, choices, quantities, reasons } = returns;
  const { canReturnToCard, hasGiftoPayments, modalProps } = crediting.gifto;
  // Money goes back to a gift card as a whole.
  const isPartRefused = canReturnToCard && choices.length > 0 && !isFullCredit(rows, choices);
  const isExplained = !(isReasonRequired && returns.lacksReason);
  const isReady = choices.length > 0 && isExplained && !crediting.asked && !isPartRefused;
  const message = error || (bill && rows.length === 0 ? translate('labels.creditInvoice.rowsCredited') : '');
  return (
    <FadeModal visible onDismiss={onClose}>
      <div className={styles.screen}>
        <div className={styles.head}>
          <RoundIconButton type="flat" icon="arrow-back" label="labels.button.back" onPress={onClose} />
          <ThemedText as="h1" type="title" size="xl" style={styles.title}>
            {translate('labels.posActions.createReturnInvoiceTitle', { invoiceNo })}
          </ThemedText>
          <Button
            label="labels.button.confirm"
            disabled={!isReady}
            loading={crediting.isBusy}
            onPress={() => crediting.confirm(choices)}
          />
        </div>
        {!bill && !error && <Spinner size="large" />}
        {message && (
          <div className={styles.message}>
            <ThemedText type="title" textAlign="center">
              {message}
            </ThemedText>
          </div>
        )}
        {hasGiftoPayments && !canReturnToCard && (
          <TranslatedText textAlign="start" value="labels.gifto.reversal.creditNotEnabled" accent="warning" />
        )}
        {isPartRefused && (
          <TranslatedText textAlign="start" value="labels.gifto.reversal.partialCreditBlocked" accent="error" />
        )}
        {rows.length > 0 && (
          <div className={styles.rows}>
            <div className={styles.all}>
              <Checkbox label="labels.creditInvoice.selectAll" checked={returns.isAll} onChange={returns.selectAll} />
            </div>
            <div>
              {rows.map((row) => (
                <CreditInvoiceRow
                  key={row.rowId}
                  row={row}
                  selected={returns.selected.has(row.rowId)}
                  onRowToggle={returns.toggle}
                  isReturnReasonRequired={isReasonRequired}
                  hasReturnReason={!!reasons[row.rowId]}
                  onEditQuantity={() => edit({ what: 'quantity', row })}
                  onEditReason={() => edit({ what: 'reason', row })}
                  cancelQuantities={quantities}
                />
              ))}
            </div>
          </div>
        )}
      </div>
      {edited?.what === 'quantity' && (
        <ReturnQuantityModal
          row={edited.row}
          returnQuantities={quantities}
          onSetReturnQuantity={returns.setQuantities}
          onClose={() => edit(null)}
        />
      )}
      {edited?.what === 'reason' && (
        <ReturnReasonModal
          row={edited.row}
          reasons={reasons}
          onSetReason={returns.setReasons}
          onClose={() => edit(null)}
        />
      )}
      <GiftoReversalResultModal {...modalProps} />
      <CardQuestion {...crediting} />
    </FadeModal>
  );
}
