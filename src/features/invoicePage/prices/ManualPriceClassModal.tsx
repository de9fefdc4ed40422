import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PosAction } from '@/core/constants/posActions';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { handleEditRowsPriceClass } from '@/features/billing/ordering/operations/priceClass';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeInvoiceLog } from '@/features/logs/rules/composeLog';
import { selectCurrentUser } from '@/features/waiter/selectors';
import { useTranslate } from '@/translations/useTranslate';
import { useInvoicePageContext } from '../pageContext';

interface ManualPriceClassModalProps {
  invoiceNo: number;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

const changePriceClass =
  (invoiceNo: number, from: number | null, to: number | null): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const rows = selectInvoiceRows(state, invoiceNo);
    const log = { quantity: from ?? 0, actionSum: to ?? 0, description: 'Change of saleprice group' };
    const { currentUser } = selectCurrentUser(state);
    const invoice = selectInvoice(state, invoiceNo) ?? {};
    dispatch(addLog(composeInvoiceLog(PosAction.changeSalepriceGroup, invoice, rows, currentUser, log)));
    dispatch(handleEditRowsPriceClass(to, rows, from));
  };

/** Sells what is on the bill, and what follows, at the prices of another list. It is there while it is open. */
export function ManualPriceClassModal({ invoiceNo, onClose }: ManualPriceClassModalProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const dispatch = useDispatch();
  const { forcedSalePriceGid, setForcedSalePriceGid } = useInvoicePageContext((page) => ({
    forcedSalePriceGid: page.forcedSalePriceGid,
    setForcedSalePriceGid: page.setForcedSalePriceGid,
  }));
  const classes = useSelector((state) => state.discounts.salePriceGroupsWithPrices);
  const [chosen, choose] = useState(forcedSalePriceGid);
  const offered = Object.values(classes).filter(({ validSalePriceGroup }) => validSalePriceGroup);
  const confirm = (): void => {
    setForcedSalePriceGid(chosen);
    dispatch(changePriceClass(invoiceNo, forcedSalePriceGid, chosen));
    onClose();
  };
  return (
    <ConfirmModal
      visible
      size="small"
      title="labels.manualPriceClass.selectPriceClass"
      alwaysShowClose
      onClose={onClose}
      onPrimaryPress={confirm}
      primaryButtonLabel="labels.button.confirm"
    >
      <div className={styles.list}>
        <SelectableListItem
          title={translate('labels.manualPriceClass.automaticOption')}
          selected={chosen === null}
          onSelect={() => choose(null)}
        />
        {offered.map(({ salePriceGid, salePriceGroupName = '' }) => (
          <SelectableListItem
            key={salePriceGid}
            title={salePriceGroupName}
            selected={salePriceGid === chosen}
            onSelect={() => choose(salePriceGid)}
          />
        ))}
      </div>
    </ConfirmModal>
  );
}
