import dayjs from 'dayjs';
import type { UIEvent } from 'react';
import { useMemo } from 'react';
import { Button } from '@/components/buttons/Button';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DATE_FORMAT } from '@/core/constants/formats';
import { useSelector } from '@/core/store/hooks';
import { groupBy } from '@/core/utils/lists';
import { cardDeviceHere } from '@/features/cardPayments/cardDevice';
import { cardTerminal } from '@/features/terminals/cardTerminal';
import { selectRights } from '@/features/waiter/selectors';
import type { ClosedInvoiceDetailsProps } from '../ClosedInvoiceDetails';
import { ClosedInvoiceDetails } from '../ClosedInvoiceDetails';
import type { HistoryFilter } from '../historyQuery';
import { useTransactions } from '../useTransactions';

const PAYMENT_CHANGE_RIGHT = 182;
/** The next page comes before the end of this one is in sight. */
const AHEAD = 400;

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  list: {
    flex: 1,
    minHeight: 0,
    overflowY: 'auto',
    overscrollBehavior: 'contain',
    padding: `0 ${isMobile ? sizing.spacing[30] : 0}px ${sizing.spacing[60]}px`,
  },
  day: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20], marginBottom: sizing.spacing[40] },
  heading: {
    position: 'sticky',
    zIndex: 1,
    top: 0,
    padding: `${sizing.spacing[20]}px 0`,
    background: colors.backgroundColors.body,
  },
  middle: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: sizing.spacing[30],
    padding: sizing.spacing[50],
  },
}));

interface InvoiceTransactionsListProps
  extends Pick<
    ClosedInvoiceDetailsProps,
    'enableInvoiceHistoryToEmail' | 'enableInvoiceToPdf' | 'onInvoiceToEmail' | 'onCredit' | 'onShowReturns'
  > {
  searchQuery: HistoryFilter;
  hasPrinter: boolean;
}

export function InvoiceTransactionsList({ searchQuery, hasPrinter, ...details }: InvoiceTransactionsListProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const { bills, status, loadMore, retry, changePayments } = useTransactions(searchQuery);
  const rights = useSelector(selectRights);
  const terminal = useSelector(cardDeviceHere);
  // Bills of a day that came with different pages stand together.
  const days = useMemo(() => [...groupBy(bills, ({ closed }) => dayjs(closed ?? '').format(DATE_FORMAT))], [bills]);
  const shared = {
    ...details,
    receiptFromHistoryAllowed: hasPrinter,
    creditAllowed: !!rights.CreditInvoice,
    paymentChangeAllowed: !!rights[PAYMENT_CHANGE_RIGHT],
    paymentTerminal: terminal,
    hasReverseTransactionTerminal: !!terminal,
    hasRepeatReceiptTerminal: !!terminal && !!cardTerminal(terminal.deviceId)?.reprint,
    onPaymentsChanged: changePayments,
  };
  const loadAhead = ({ currentTarget: { scrollHeight, scrollTop, clientHeight } }: UIEvent): void => {
    if (scrollHeight - scrollTop - clientHeight < AHEAD) void loadMore();
  };
  return (
    <div className={styles.list} data-testid="transactionsList" onScroll={loadAhead}>
      {days.map(([day, ofDay]) => (
        <section key={day} className={styles.day}>
          <div className={styles.heading}>
            <ThemedText as="h2" size="xs" fontWeight={700}>
              {day}
            </ThemedText>
          </div>
          {ofDay.map((bill) => (
            <ClosedInvoiceDetails key={bill.invoiceNo} {...shared} transaction={bill} />
          ))}
        </section>
      ))}
      <div className={styles.middle}>
        {status === 'loading' && <Spinner size={bills.length > 0 ? 'small' : 'large'} />}
        {status === 'done' && bills.length === 0 && <TranslatedText value="labels.posActions.noTransactionsFound" />}
        {status === 'failed' && (
          <>
            <TranslatedText value="labels.dataLoadingErrorMessage" accent="error" />
            <Button type="secondary" size="small" label="labels.button.tryAgain" onPress={retry} />
          </>
        )}
      </div>
    </div>
  );
}
