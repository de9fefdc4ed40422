/*
 * Gathers the current user, the client and the bill's discount codes into the one object that the
 * rules for manual discounts work with.
 */
import { useMemo } from 'react';
import { useSelector } from '@/core/store/hooks';
import { resolveClientCardForReceipt } from '@/features/clients/rules/invoiceClient';
import type { Giving } from '@/features/discounts/rules/manual';
import type { Invoice } from '@/features/invoice/types';
import { selectCurrentUser } from '@/features/waiter/selectors';

/** Who would give a discount on the bill now, and to whom. */
export function useGiving(invoice: Invoice | undefined): Giving {
  const { userGid } = useSelector(selectCurrentUser).currentUser;
  const selected = useSelector((state) => state.clientCards.selectedClient);
  // Keeps the same object until the user, the selected client or the invoice changes. Without an
  // invoice the client is null and the codes are undefined.
  return useMemo(
    () => ({
      userGid,
      client: invoice ? resolveClientCardForReceipt(selected, invoice) : null,
      codes: invoice?.discountCodeUsages,
    }),
    [userGid, selected, invoice],
  );
}
