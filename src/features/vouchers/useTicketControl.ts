import { useRef, useState } from 'react';
import { useDispatch } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import type { CheckedTicket } from './operations/checkTicket';
import { checkTicket, letInWith } from './operations/checkTicket';

export interface TicketControl {
  checked: CheckedTicket | null;
  isChecking: boolean;
  isUsing: boolean;
  /** Looks up what was typed; it is used by a press of its own. */
  look: (voucherNo: string) => void;
  /** Whoever scans doesn't look at the screen: a good ticket is used at once, and one that is left out is named. */
  scan: (voucherNo: string) => void;
  use: () => void;
  clear: () => void;
}

/** Tickets at an entrance, one after the other. */
export function useTicketControl(onUsed: () => void): TicketControl {
  const dispatch = useDispatch();
  const inWork = useRef<string | null>(null);
  const [work, setWork] = useState<'check' | 'use' | null>(null);
  const [checked, setChecked] = useState<CheckedTicket | null>(null);

  const run = async (
    voucherNo: string,
    kind: 'check' | 'use',
    task: () => Promise<CheckedTicket | null>,
  ): Promise<void> => {
    inWork.current = voucherNo;
    setWork(kind);
    try {
      const result = await task();
      setChecked(result);
      if (result?.isUsed) onUsed();
    } finally {
      inWork.current = null;
      setWork(null);
    }
  };
  const check = (voucherNo: string, isScanned: boolean): void => {
    setChecked(null);
    void run(voucherNo, 'check', () => dispatch(checkTicket(voucherNo, isScanned)));
  };
  return {
    checked,
    isChecking: work === 'check',
    isUsing: work === 'use',
    look(typed) {
      const voucherNo = typed.trim();
      if (voucherNo && inWork.current === null) check(voucherNo, false);
    },
    scan(code) {
      const voucherNo = code.trim();
      if (!voucherNo || voucherNo === inWork.current) return;
      if (inWork.current === null) check(voucherNo, true);
      else showToaster('labels.voucher.ticketNotChecked', { type: 'error', i18nOptions: { code: voucherNo } });
    },
    use() {
      const ticket = checked?.ticket;
      if (ticket && inWork.current === null) void run(ticket.voucherNo, 'use', () => dispatch(letInWith(ticket)));
    },
    clear: () => setChecked(null),
  };
}
