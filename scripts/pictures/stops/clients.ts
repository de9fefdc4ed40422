/*
 * Looks for clients, opens an empty form for a new one, and shows the card of Ines Moreau with its
 * tabs. Stops that call openClient start from a search of their own, while the others go on in
 * what the stop before has left open.
 */
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

/**
 * Without a tab the card stays on the one that it opens with.
 */
const openClient = async (visitor: Visitor, tab?: string): Promise<void> => {
  await visitor.openFunction('Clients');
  await visitor.at('client-search').fill('Ines');
  await visitor.press(/Ines Moreau/);
  await visitor.at('clientName').click();
  if (tab) await visitor.page.getByRole('tab', { name: tab }).click();
};

export const clients: Area = {
  begin: (visitor) => visitor.beginWork(),
  stops: {
    search: (visitor) => visitor.openFunction('Clients'),
    found: async (visitor) => {
      await visitor.at('client-search').fill('Jonas');
      await visitor.button(/Jonas Berg/).waitFor();
    },
    notFound: async (visitor) => {
      await visitor.at('client-search').fill('Nobody at all');
      // No element is named here that would tell when the search is over, so it waits a fixed
      // second.
      await visitor.page.waitForTimeout(1000);
    },
    new: (visitor) => visitor.press('New client'),
    // Saves the form while it is still empty, which shows what is missing.
    newIncomplete: (visitor) => visitor.press('Save'),
    newCompany: (visitor) => visitor.press('Business client'),
    card: (visitor) => openClient(visitor),
    walletPass: (visitor) => visitor.press('Send Wallet pass to email'),
    // Opens the card again, as the stop before has gone on to the Wallet pass.
    edit: async (visitor) => {
      await openClient(visitor);
      await visitor.press('Edit');
    },
    discounts: (visitor) => openClient(visitor, 'Discounts'),
    history: (visitor) => openClient(visitor, 'History'),
    historyPeriod: (visitor) => visitor.dialog.getByRole('button', { name: 'Period' }).first().click(),
    topProducts: (visitor) => openClient(visitor, 'Top products'),
    cardActions: async (visitor) => {
      await visitor.goHome();
      await visitor.press('Card action');
    },
  },
};
