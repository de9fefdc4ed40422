import { useEffect, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { QrCode } from '@/components/small/QrCode';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { setting } from '@/features/config/settings';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { getInvoiceInfoByKeywordsSequence } from '@/features/printing/receipt/invoiceQr';
import { useTranslate } from '@/translations/useTranslate';

interface InvoiceQrCodeModalProps {
  invoiceNo: number;
  onClose: () => void;
}

const useStyles = makeThemedStyles((_theme, size: number) => ({
  code: { display: 'flex', alignItems: 'center', justifyContent: 'center', minHeight: size },
}));

/** What the shop wants a guest's phone to read of the bill, or an empty text. */
const contentOf =
  (invoiceNo: number, definition: string): ThunkAction<Promise<string>> =>
  async (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    const rows = selectInvoiceRows(getState(), invoiceNo);
    const info = invoice && definition && (await dispatch(getInvoiceInfoByKeywordsSequence(definition, invoice, rows)));
    if (info) return JSON.stringify(info);
    void addPosLog(`InvoiceQrCodeModal: nothing comes of "${definition}"`);
    return '';
  };

/** The bill as it was when this opened, for a guest's phone or a partner's reader. */
export function InvoiceQrCodeModal({ invoiceNo, onClose }: InvoiceQrCodeModalProps) {
  const size = useDeviceType() === DeviceType.Mobile ? 150 : 256;
  const styles = useStyles(size);
  const translate = useTranslate();
  const dispatch = useDispatch();
  const { definition } = useSelector((state) => setting(state, 'showQrJson'));
  const [content, setContent] = useState<string | null>(null);
  useEffect(() => {
    let isOver = false;
    setContent(null);
    void dispatch(contentOf(invoiceNo, definition)).then((made) => isOver || setContent(made));
    return () => {
      isOver = true;
    };
  }, [dispatch, invoiceNo, definition]);
  return (
    <ConfirmModal visible size="small" title="labels.invoice.invoiceQrCode" onClose={onClose}>
      <div className={styles.code}>
        {content === null && <Spinner size="large" />}
        {content === '' && <TranslatedText value="labels.invoice.qrGenerateError" accent="error" />}
        {content && <QrCode value={content} size={size} label={translate('labels.invoice.invoiceQrCode')} />}
      </div>
    </ConfirmModal>
  );
}
