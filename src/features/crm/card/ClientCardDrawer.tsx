/*
 * A drawer with the client of a bill, their tabs, and buttons to edit, top up or remove them.
 * ClientCardDrawer keys ClientOfBill by the client, so another client means a fresh drawer without
 * the old tab or edits. ClientOfBill shows the tabs when the client is loaded and the till is
 * online, and MissingClient otherwise, which does the loading itself. The footer follows the
 * editing state: with a record open, only its own buttons can show. Removal goes through takeOff,
 * and its answer decides whether the drawer closes.
 */
import { useEffect, useRef, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { Drawer } from '@/components/drawer/Drawer';
import { Spinner } from '@/components/small/Spinner';
import { TabViewContainer } from '@/components/tabs/TabViewContainer';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { ClientCardUseType } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { invoiceClientText } from '@/features/clients/rules/invoiceClient';
import { selectInvoice } from '@/features/invoice/selectors';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { selectRights } from '@/features/waiter/selectors';
import { useTranslate } from '@/translations/useTranslate';
import type { ClientEditing } from '../form/useClientEditing';
import { useClientEditing } from '../form/useClientEditing';
import { loadInvoiceClient } from '../operations/loadInvoiceClient';
import { removeClientCard } from '../operations/removeClientCard';
import { useClientCard } from '../useClientCard';
import { useCardTabs } from './useCardTabs';

interface ClientCardDrawerProps {
  invoiceNo: number;
  onClose: () => void;
  /**
   * Without it the drawer offers no top-up.
   */
  onTopUp?: (clientCardId: number) => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  missing: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: sizing.spacing[40],
    padding: sizing.spacing[60],
    whiteSpace: 'pre-line',
  },
  footer: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    gap: sizing.spacing[30],
    padding: sizing.spacing[30],
  },
}));

/** What a client has paid from their card must go back to it first. True once they are off the bill. */
const takeOff =
  (invoiceNo: number): ThunkAction<boolean> =>
  (dispatch, getState) => {
    // A bill that isn't in the store counts as one without payments.
    const payments = selectInvoice(getState(), invoiceNo)?.payments ?? [];
    // One payment from a client card is enough to refuse, whatever else was paid.
    if (payments.some(({ paymentType }) => paymentFacts(paymentType).isClientCard)) {
      showToaster('labels.clients.clientCardPaymentPresentError', { type: 'error' });
      return false;
    }
    try {
      // The result tells the caller whether to close: if this throws, the answer is false and the
      // drawer stays open.
      dispatch(removeClientCard({ invoiceNo }));
      return true;
    } catch (error) {
      void addPosErrorLog(`The client stays on invoice ${invoiceNo}: ${error}`);
      return false;
    }
  };

/** The client isn't read: without a line, or because the back office didn't answer. */
function MissingClient({ invoiceNo }: { invoiceNo: number }) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const isOnline = useSelector((state) => state.offline.online);
  // Begins as true, so the first attempt starts as soon as this is shown. The button for another
  // try only sets it again, and the effect does the rest.
  const [isReading, setReading] = useState(true);
  useEffect(() => {
    // Offline nothing is asked, but isReading stays true, so the loading starts by itself once the
    // connection is back.
    if (!isReading || !isOnline) return;
    let isOver = false;
    // An answer that comes after the cleanup, as when the bill changes or the connection drops,
    // must not end the attempt that follows it. If the client has arrived, the drawer shows the
    // tabs in place of this; the message below is for an attempt that ended without one.
    void dispatch(loadInvoiceClient(invoiceNo)).then(() => isOver || setReading(false));
    return () => {
      isOver = true;
    };
  }, [dispatch, invoiceNo, isReading, isOnline]);
  if (!isOnline) {
    return (
      <div className={styles.missing} role="alert">
        <TranslatedText value="labels.clients.clientCardOfflineMessage" accent="error" textAlign="center" />
      </div>
    );
  }
  return (
    <div className={styles.missing} role="status">
      {isReading && <Spinner size="large" />}
      {!isReading && <TranslatedText value="labels.clients.searchFailed" accent="error" textAlign="center" />}
      {!isReading && <Button type="secondary" label="labels.button.tryAgain" onPress={() => setReading(true)} />}
    </div>
  );
}

/**
 * An open record means editing: without one there is the edit button, with one there are cancel
 * and save. Cancel works offline too, while save needs the connection.
 */
function EditButtons({ editing: { record, isRunning, begin, save, end } }: { editing: ClientEditing }) {
  const isOnline = useSelector((state) => state.offline.online);
  const edit = useRef<HTMLButtonElement>(null);
  // What the last run of the effect saw. It begins as false, so opening the drawer doesn't pull
  // the focus to the edit button; only going from a record to none does.
  const wasEditing = useRef(false);
  // The button that was pressed last has gone, and the keyboard with it.
  useEffect(() => {
    if (wasEditing.current && !record) edit.current?.focus();
    wasEditing.current = !!record;
  }, [record]);
  if (!record) {
    const busy = { loading: isRunning, disabled: !isOnline };
    return (
      <Button
        ref={edit}
        {...busy}
        size="medium"
        type="secondary"
        leftIcon="edit"
        label="labels.button.edit"
        onPress={begin}
      />
    );
  }
  return (
    <>
      <Button size="medium" type="secondary" leftIcon="close" label="labels.button.cancel" onPress={end} />
      <Button
        size="medium"
        leftIcon="check"
        label="labels.button.save"
        loading={isRunning}
        disabled={!isOnline}
        onPress={save}
      />
    </>
  );
}

function ClientOfBill({ invoiceNo, onClose, onTopUp }: ClientCardDrawerProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const translate = useTranslate();
  const client = useClientCard(invoiceNo);
  const isOnline = useSelector((state) => state.offline.online);
  const mayEdit = useSelector((state) => !!selectRights(state).AddOrChangeClient);
  const editing = useClientEditing(client);
  const mayDiscount = useSelector((state) => !!selectRights(state).ChangeClientDiscount);
  const tabs = useCardTabs(client, editing);
  const [tab, setTab] = useState('data');
  // The card's id if it is a credit card, otherwise something falsy. It serves both as the
  // condition for the top-up button and as the id that is passed on.
  const account = client?.clientCardId && client.cardUseType === ClientCardUseType.CreditCard && client.clientCardId;
  // The data tab needs no right beyond mayEdit, which the footer checks; the discounts need one of
  // their own. In other tabs the edit buttons are hidden.
  const isEditable = tab === 'data' || (tab === 'discounts' && mayDiscount);
  // An index without a route gives undefined, which falls back to the data tab.
  const showTab = (next = 'data'): void => {
    setTab(next);
    // Whoever may not change discounts doesn't take an open record into that tab: the editing ends
    // as if cancelled.
    if (next === 'discounts' && !mayDiscount) editing.end();
  };
  // Empty when the bill isn't in the store or no name is known; the title then falls back to the
  // general label.
  const name = useSelector((state) => {
    const invoice = selectInvoice(state, invoiceNo);
    return invoice ? invoiceClientText(state.clientCards.selectedClient, invoice) : '';
  });
  return (
    <Drawer
      open
      onClose={onClose}
      translateTitle={false}
      title={name || translate('labels.clients.clientCardTitle')}
      customWidth={700}
      footer={
        <div className={styles.footer}>
          {client && mayEdit && isEditable && <EditButtons editing={editing} />}
          {!editing.record && !!account && onTopUp && (
            <Button
              size="medium"
              leftIcon="cash-plus"
              label="labels.clients.topUpCard"
              disabled={!isOnline}
              onPress={() => onTopUp(account)}
            />
          )}
          {!editing.record && (
            <Button
              size="medium"
              type="errorSecondary"
              leftIcon="account-remove-outline"
              label="labels.clients.removeClientCard"
              onPress={() => dispatch(takeOff(invoiceNo)) && onClose()}
            />
          )}
        </div>
      }
    >
      {client && isOnline ? (
        <TabViewContainer {...tabs} handleIndexChange={(index) => showTab(tabs.routes[index]?.key)} disableSwipe />
      ) : (
        <MissingClient invoiceNo={invoiceNo} />
      )}
    </Drawer>
  );
}

/**
 * The client of a bill: who they are and what they bought, and the way off the bill. Another till may give the bill to
 * somebody else: what is typed from then on must not be saved as theirs.
 */
export function ClientCardDrawer(drawer: ClientCardDrawerProps) {
  // The prefix keeps card 12 and company 12 apart, which as bare numbers would give the same key
  // and leave the old edits standing. With both on the bill the card decides. Being a string, the
  // result compares by value, so other changes to the bill cause no new drawing here.
  const client = useSelector((state) => {
    const { clientCardId, transferClientId } = selectInvoice(state, drawer.invoiceNo) ?? {};
    return clientCardId ? `card ${clientCardId}` : `company ${transferClientId}`;
  });
  return <ClientOfBill key={client} {...drawer} />;
}
