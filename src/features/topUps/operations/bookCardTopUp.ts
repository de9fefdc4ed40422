import { PaymentTypeId } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { requestClientCard } from '@/features/clients/operations/readClients';
import type { MovedMoney, PendingPayment } from '@/features/terminals/cardTerminal';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { translate } from '@/translations/translate';
import type { TopUp } from './loadClientCard';
import { loadClientCard } from './loadClientCard';

/** What the press that a terminal is asked for knows. After a restart it is read again. */
export const cardInHand = perStore((): { topUp: Pick<TopUp, 'card' | 'user' | 'paymentName'> | null } => ({
  topUp: null,
}));

const readCard = async (clientCardId: number): Promise<TopUp['card']> => {
  const bare = { clientCardId, card: '', firstName: '', lastName: '' };
  const found = await requestClientCard({ clientCardId }).catch((error) => {
    void addPosErrorLog(`Client card ${clientCardId} is loaded without having been read: ${error}`);
    return null;
  });
  return found ?? bare;
};

type Taken = PendingPayment & { clientCardId?: string; money: MovedMoney };

/** A terminal has taken the money, now or before a restart. */
export const bookCardTopUp =
  ({ clientCardId: id, startTime, vxUserId, money }: Taken): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const clientCardId = Number(id);
    const known = cardInHand().topUp;
    const isInHand = known?.card.clientCardId === clientCardId;
    const card = isInHand ? known.card : await readCard(clientCardId);
    const { users, allUsers } = getState().user;
    const present = selectActiveWaiter(getState());
    const userId = vxUserId ?? present?.vxUserId ?? 0;
    const people = [known?.user, present, ...users, ...allUsers];
    const user = people.find((each) => each?.vxUserId === userId) ?? { vxUserId: userId };
    const paymentName = isInHand ? known.paymentName : translate('labels.terminalPayment.title');
    dispatch(
      loadClientCard({
        card,
        user,
        paymentName,
        amount: money.saleAmount,
        paymentTypeId: PaymentTypeId.emv,
        // Not every terminal has a number for its payments; each begins at a moment of its own.
        transactionId: startTime,
      }),
    );
  };
