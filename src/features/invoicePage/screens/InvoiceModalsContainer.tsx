import type { ComponentType } from 'react';
import { useCallback, useEffect } from 'react';
import { useLaterCode } from '@/components/hooks/useLaterCode';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { showToaster } from '@/core/toaster/toaster';
import type { LaterCode } from '@/core/utils/laterCode';
import { refuseLocked } from '@/features/billing/rules/refuseLocked';
import { isButtonDisabled } from '@/features/functionPanel/disabledButtons';
import { selectInvoice } from '@/features/invoice/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { invoiceDialogs } from '../dialogs';
import { QuantityLimitPromptHost } from '../limits/QuantityLimitPromptHost';
import { useInvoicePageContext, useInvoicePageStore } from '../pageContext';
import type { DialogName, OpenDialog } from '../types';

/** Why a dialog may change nothing on the bill any more; nothing while it may, or when the bill itself has gone. */
function lockOf(state: RootState, invoiceNo: number, name: DialogName): PlainTranslationKey | null {
  const { endsWithLock, button } = invoiceDialogs[name];
  const invoice = selectInvoice(state, invoiceNo);
  if (!endsWithLock || !invoice) return null;
  const isResting = button !== undefined && isButtonDisabled(state, { objectId: button }, invoiceNo);
  return refuseLocked(state, invoice) ?? (isResting ? 'labels.invoice.invoiceLockPaymentInProgress' : null);
}

function Dialog({ name, told }: OpenDialog) {
  const page = useInvoicePageStore();
  const { invoiceNo, closeDialog } = page.getState();
  const close = useCallback(() => closeDialog(name), [closeDialog, name]);
  const lock = useSelector((state) => lockOf(state, invoiceNo, name));
  useEffect(() => {
    if (!lock) return;
    close();
    showToaster(lock, { type: 'danger' });
  }, [lock, close]);
  const Content = useLaterCode(invoiceDialogs[name].content as LaterCode<ComponentType<object>>, close);
  return Content && !lock && <Content {...page.getState()} {...told} {...{ onClose: close }} />;
}

/** The dialogs of the page. Each begins afresh when it opens. */
export function InvoiceModalsContainer() {
  const dialogs = useInvoicePageContext((page) => page.dialogs);
  return (
    <>
      {dialogs.map((dialog) => (
        <Dialog key={dialog.name} {...dialog} />
      ))}
      <QuantityLimitPromptHost />
    </>
  );
}
