/*
 * Draws the menu button of an open bill and the choices behind it. `optionsOf` derives the choices
 * from the store while the menu is open, and `choose` closes the menu before it acts: merging
 * starts a selection on the page, sharing is dispatched, and statistics open through the page's
 * context.
 */
import { dequal } from 'dequal/lite';
import { useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import { emptyList } from '@/core/constants/empty';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { isInvoiceMergeable } from '@/features/billing/regrouping/rules/mergeable';
import { selectInvoice } from '@/features/invoice/selectors';
import { isOwnPosPaused } from '@/features/posPause/selectors';
import { inCompleteStatistics, questionsAsked } from '@/features/statistics/rules/questions';
import { selectActiveWaiter, selectSuperUser } from '@/features/waiter/selectors';
import { shareInvoice } from './operations/shareInvoice';
import { startSelection, useOpenInvoicesPage } from './pageContext';

interface InvoiceMenuProps {
  invoiceNo: number;
  disabled: boolean;
}

/**
 * The right of either user is enough; a user who is absent counts as one without it.
 */
const mayMerge = (state: RootState): boolean =>
  [selectActiveWaiter(state), selectSuperUser(state)].some((user) => !!user?.userRights.InvoiceMerge);

function optionsOf(state: RootState, invoiceNo: number) {
  const invoice = selectInvoice(state, invoiceNo);
  const { enabledConfigs } = state.statistics;
  // The bill may leave the store while its menu is open.
  if (!invoice) return [];
  const isMissing = inCompleteStatistics(invoice, enabledConfigs);
  const merge = {
    value: 'merge',
    label: 'labels.openInvoices.mergeInvoices',
    disabled: !isInvoiceMergeable(state, invoice) || isOwnPosPaused(state),
  } as const;
  const share = { value: 'share', label: 'labels.openInvoices.shareInvoice', disabled: !!invoice.isShared } as const;
  const statistics = {
    value: 'statistics',
    label: isMissing ? 'labels.statistics.fillStatistics' : 'labels.statistics.editStatistics',
  } as const;
  const hasStatistics = questionsAsked(enabledConfigs, 'edit').length > 0;
  // Without the right to merge, the choice is absent; with it, a bill that can't be merged now, or
  // a paused till, shows it disabled.
  return [...(mayMerge(state) ? [merge] : []), share, ...(hasStatistics ? [statistics] : [])];
}

/**
 * Follows from `optionsOf`. The last `else` in `choose` takes whatever is neither merge nor share,
 * so a further option needs a branch of its own there.
 */
type Choice = ReturnType<typeof optionsOf>[number]['value'];

/** What can be done with a bill without opening it. */
export function InvoiceMenu({ invoiceNo, disabled }: InvoiceMenuProps) {
  const dispatch = useDispatch();
  const { selection, openStatistics } = useOpenInvoicesPage();
  const [isOpen, setOpen] = useState(false);
  // A closed menu derives nothing when the store changes. An open one gets new objects from each
  // run of `optionsOf`, so they are compared by content to avoid needless drawing.
  const options = useSelector((state) => (isOpen ? optionsOf(state, invoiceNo) : emptyList), dequal);
  const choose = (choice: Choice): void => {
    setOpen(false);
    // Another till may have opened the bill while the menu was open.
    if (disabled) return;
    if (choice === 'merge') startSelection(selection, invoiceNo);
    else if (choice === 'share') dispatch(shareInvoice(invoiceNo));
    else openStatistics(invoiceNo);
  };
  return (
    <DropdownMenu
      visible={isOpen}
      onDismiss={() => setOpen(false)}
      translateOptions
      options={options}
      handleSelect={choose}
      anchor={
        <RoundIconButton
          type="flat"
          icon="more-vert"
          label="labels.posActions.posActions"
          aria-haspopup="menu"
          aria-expanded={isOpen}
          disabled={disabled}
          onPress={() => setOpen(true)}
          testID="openInvoiceAction"
        />
      }
    />
  );
}
