/*
 * Shows what guests can do with visits, money and points on their cards. Before work begins, Jonas
 * gets two more service cards, so that his visits include one that starts later and one that has
 * expired. Most stops start afresh through a helper such as openCardAction, topUp or openPass.
 * Some go on from the stop before, and the last two change what is on the card or in the settings,
 * so they come at the end.
 */
import dayjs from 'dayjs';
import { productNamed } from '../../../backoffice/demo/catalog';
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

const JONAS = 2;

/** Beside his ten visits he has months that begin later, and that are over. */
function sellVisitsToJonas({ till }: Visitor): void {
  const { tables } = till.office;
  // A client who is missing or has no service cards gives an empty list, which ends in the error
  // below instead of a walk with wrong pictures.
  const [visits] = tables.get('clientCards', JONAS)?.serviceCards ?? [];
  if (!visits) throw new Error('Jonas has no visits');
  const { productId, productName } = productNamed('A month of sauna');
  // Copies the visits and replaces what makes it a month, counted in days from today. With 3 it
  // runs from day 3 to day 33 and hasn't begun; with -60 it ran until 30 days ago and is over.
  const month = (cardId: number, fromToday: number) => ({
    ...visits,
    ...{ cardId, productId, productName, repeats: null },
    timeCardStart: dayjs().add(fromToday, 'day').format(),
    timeCardEnd: dayjs()
      .add(fromToday + 30, 'day')
      .format(),
  });
  // The order counts: the stops take the visits by their index, 0 for those that are valid now, 1
  // for the later month and 2 for the expired one.
  tables.edit('clientCards', JONAS, { serviceCards: [visits, month(2, 3), month(3, -60)] });
}

const openCardAction = async (visitor: Visitor, action: string, client?: string): Promise<void> => {
  await visitor.goHome();
  await visitor.press('Card action');
  await visitor.choose(action);
  if (client) await visitor.findClient(client);
};

/**
 * Stops at the chosen visit without registering it, so the stops that just look at one leave the
 * card as it was.
 */
const chooseVisit = async (visitor: Visitor, index: number): Promise<void> => {
  await openCardAction(visitor, 'Register visit', 'Jonas Berg');
  await visitor.dialog.getByText('Sauna visit', { exact: true }).nth(index).click();
};

const registerVisit = async (visitor: Visitor, index: number): Promise<void> => {
  await chooseVisit(visitor, index);
  await visitor.dialog.getByRole('button', { name: 'Register visit' }).click();
};

/**
 * Runs up to the Confirm and doesn't wait for an end, as that differs by the way of paying; the
 * stops wait for it themselves.
 */
const topUp = async (visitor: Visitor, amount: string, way: string): Promise<void> => {
  await openCardAction(visitor, 'Top up card', 'Jonas Berg');
  await visitor.at('topUpAmount').fill(amount);
  await visitor.choose(way, 'Confirm');
};

const openPass = async (visitor: Visitor, action?: string): Promise<void> => {
  await visitor.openBillOf('Katri Salo');
  await visitor.at('clientName').click();
  await visitor.choose('Actions');
  if (action) await visitor.text(action).click();
};

/** What guests have on their cards: visits, money and points. */
export const clientCards: Area = {
  async begin(visitor) {
    sellVisitsToJonas(visitor);
    await visitor.beginWork();
  },
  stops: {
    visitor: (visitor) => openCardAction(visitor, 'Register visit'),
    visit: (visitor) => openCardAction(visitor, 'Register visit', 'Jonas Berg'),
    visitFromLater: (visitor) => chooseVisit(visitor, 1),
    visitOnExpired: (visitor) => chooseVisit(visitor, 2),
    noVisits: (visitor) => openCardAction(visitor, 'Register visit', 'Ines Moreau'),
    sellVisits: async (visitor) => {
      await visitor.openBill();
      await visitor.find('sauna', /^A month of sauna/);
    },
    // Finds the client in what selling the visits has left open, and waits for the field with the
    // start of the period.
    sellVisitsFrom: async (visitor) => {
      await visitor.findClient('Jonas Berg');
      await visitor.at('periodStart').waitFor();
    },
    topUp: (visitor) => openCardAction(visitor, 'Top up card', 'Jonas Berg'),
    topUpOfOtherCard: (visitor) => openCardAction(visitor, 'Top up card', 'Ines Moreau'),
    topUpByCard: async (visitor) => {
      // What the terminal shall do is queued before the payment starts. This one takes so long
      // that the total is still there for the picture.
      visitor.till.terminal.courses.push({ takes: 600_000 });
      await topUp(visitor, '20', 'Card');
      await visitor.at('terminalTotal').waitFor();
    },
    topUpDeclined: async (visitor) => {
      // The long payment of the stop before is still going on and has to be cancelled first.
      await visitor.at('cancel').click();
      visitor.till.terminal.courses.push({ declines: true });
      await topUp(visitor, '20', 'Card');
      await visitor.page.getByRole('alert').first().waitFor();
    },
    topUpDone: async (visitor) => {
      await topUp(visitor, '20', 'Cash');
      await visitor.text('Card topped up successfully').waitFor();
    },
    points: async (visitor) => {
      await visitor.openBillOf('Katri Salo', 'Espresso', 'Cappuccino');
      await visitor.at('to-pay-button').click();
      await visitor.press('Bonus points');
      await visitor.dialog.getByRole('checkbox').first().click();
    },
    clientWithPoints: async (visitor) => {
      await visitor.openBillOf('Katri Salo');
      await visitor.at('clientName').click();
    },
    pass: (visitor) => openPass(visitor),
    passBinding: (visitor) => openPass(visitor, 'Reset Wallet pass binding'),
    note: (visitor) => visitor.openBillOf('Leo Marchetti'),
    terms: async (visitor) => {
      await visitor.openFunction('Clients');
      await visitor.findClient('Rasa Kalnina');
    },
    visitRegistered: (visitor) => registerVisit(visitor, 0),
    // Must follow the visit registered just before, because that is what makes another within four
    // hours too soon. The till loads its data again to learn of the new setting.
    visitTooSoon: async (visitor) => {
      visitor.set('clientUseBanHours', { intValue: 4 });
      await visitor.page.evaluate(() => globalThis.till.loadData());
      await registerVisit(visitor, 1);
    },
  },
};
