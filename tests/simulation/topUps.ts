import { PaymentTypeId } from '@/core/constants/enums';
import { precisionRound } from '@/core/utils/numbers';
import { topUpCard } from '@/features/topUps/operations/topUpCard';
import type { BackOffice } from '../../backoffice/backOffice';
import type { Cards } from './cards';
import { guests } from './catalogue';
import type { Dice } from './dice';
import type { Machine } from './machine';

const { cash, emv } = PaymentTypeId;
const AMOUNT = 10;

/** Money that a guest puts on their card, now at one till and now at the other. */
export class TopUps {
  /** In cash, with the disk knowing of it. */
  private sure = 0;
  /** In cash, until a till died before its disk knew. */
  private maybe = 0;

  constructor(private readonly dice: Dice) {}

  take(machine: Machine): void {
    const { store, cashpointId, world } = machine;
    const [card] = guests;
    if (!card) return;
    const isByCard = this.dice.happens(0.6);
    const topUp = { card, amount: AMOUNT, paymentName: 'Money', user: { vxUserId: cashpointId * 10 } };
    if (isByCard) {
      void store.dispatch(topUpCard({ ...topUp, paymentTypeId: emv, device: world.cards.deviceOf(machine) }));
      return;
    }
    void store.dispatch(topUpCard({ ...topUp, paymentTypeId: cash })).then((booked) => {
      if (!booked) return;
      this.maybe += AMOUNT;
      void store.saved().then(() => {
        this.maybe -= AMOUNT;
        this.sure += AMOUNT;
      });
    });
  }

  *problems({ tables }: BackOffice, cards: Cards): Generator<string> {
    const balance = tables.get('clientCards', guests[0]?.clientCardId ?? 0)?.balance ?? 0;
    const { sum, isClear } = cards.topUps();
    const least = precisionRound(sum + this.sure, 2);
    if (!isClear || (balance >= least && balance <= least + this.maybe)) return;
    yield `the card of a guest has ${balance}, and got ${sum} by bank card and ${this.sure} in cash`;
  }
}
