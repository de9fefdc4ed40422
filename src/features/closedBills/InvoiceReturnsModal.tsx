import { useEffect, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { groupBy } from '@/core/utils/lists';
import { getCreditTransactions } from '@/features/billing/reversal/operations/closedInvoices';
import type { CreditedRow } from '@/features/billing/reversal/types';
import { useTranslate } from '@/translations/useTranslate';
import { momentText } from './momentText';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  credit: { padding: sizing.spacing[30], '&:nth-child(odd)': { background: colors.backgroundColors.body } },
  line: { display: 'flex', justifyContent: 'space-between', gap: sizing.spacing[30] },
  row: {
    display: 'flex',
    justifyContent: 'space-between',
    gap: sizing.spacing[30],
    marginLeft: sizing.spacing[30],
    padding: `${sizing.spacing[20]}px 0`,
    '& + &': { borderTop: `1px solid ${colors.border.light}` },
  },
  middle: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: sizing.spacing[30] },
}));

const byInvoice = (rows: readonly CreditedRow[]): [number, CreditedRow[]][] =>
  [...groupBy(rows, ({ invoiceNo }) => Number(invoiceNo))].sort(([a], [b]) => a - b);

interface InvoiceReturnsModalProps {
  originalInvoiceNo: number;
  onClose: () => void;
}

/** The credit invoices that gave back something of a bill. */
export function InvoiceReturnsModal({ originalInvoiceNo, onClose }: InvoiceReturnsModalProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const [rows, setRows] = useState<readonly CreditedRow[] | 'loading' | 'failed'>('loading');
  useEffect(() => {
    if (rows !== 'loading') return;
    getCreditTransactions(originalInvoiceNo).then(setRows, () => setRows('failed'));
  }, [rows, originalInvoiceNo]);
  return (
    <ConfirmModal
      visible
      size="large"
      translateTitle={false}
      title={translate('labels.invoice.invoiceReturns', { invoiceNo: originalInvoiceNo })}
      onClose={onClose}
    >
      {typeof rows === 'string' ? (
        <div className={styles.middle}>
          {rows === 'loading' ? (
            <Spinner size="large" />
          ) : (
            <>
              <TranslatedText value="labels.dataLoadingErrorMessage" accent="error" />
              <Button type="secondary" size="small" label="labels.button.tryAgain" onPress={() => setRows('loading')} />
            </>
          )}
        </div>
      ) : (
        <div>
          {rows.length === 0 && <TranslatedText value="labels.invoice.noReturns" type="title" textAlign="center" />}
          {byInvoice(rows).map(([invoiceNo, credited]) => (
            <section key={invoiceNo} className={styles.credit}>
              <div className={styles.line}>
                <ThemedText accent="link" fontWeight={700}>{`# ${invoiceNo}`}</ThemedText>
                <ThemedText fontWeight={700}>{momentText(credited[0]?.closedDate)}</ThemedText>
              </div>
              {credited.map(({ rowId, productName, quantity, mainUnit }) => (
                <div key={rowId} className={styles.row}>
                  <ThemedText>{productName}</ThemedText>
                  <ThemedText>{`${quantity} ${mainUnit || '*'}`}</ThemedText>
                </div>
              ))}
            </section>
          ))}
        </div>
      )}
    </ConfirmModal>
  );
}
