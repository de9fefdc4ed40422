/*
 * Checks two things about the client at the till: which client a bill resolves to, and how
 * payments and loaded money change the selected card. The first is a table of selected client,
 * bill header and expected result. The second feeds actions through the real reducer, one after
 * another.
 */
import { expect, test } from 'vitest';
import type { AnyAction } from '@/core/store/actions';
import type { InvoicePayment } from '@/features/invoice/types';
import { resolveClientCardForReceipt } from './rules/invoiceClient';
import { clientCardsReducer } from './slice';
import type { BusinessClientWrapper, ClientCard, ClientCardSnapshot, SelectedClient } from './types';

const card = { clientCardId: 7, firstName: 'Ines', balance: 20, bonusBalance: 3.3, cardUseType: 9 } as ClientCard;
const otherCard = { ...card, clientCardId: 8 };
const company: BusinessClientWrapper = {
  transferClientId: 3,
  transferClient: { transferClientId: 3, discountId: 6 },
};
/**
 * It has no cardUseType and no serviceCards, yet the second case expects null and an empty list
 * for them: a remembered card is filled up when it is resolved.
 */
const snapshot = { clientCardId: 7, firstName: 'Ines', clientLoyaltyDiscounts: null } as ClientCardSnapshot;

test.each<[string, SelectedClient | null, object, object | null]>([
  [
    'the selected card is the newest that is known of it',
    card,
    { clientCardId: 7, clientCardSnapshot: snapshot },
    card,
  ],
  [
    "the bill remembers its card when another bill's is selected",
    otherCard,
    { clientCardId: 7, clientCardSnapshot: snapshot },
    { firstName: 'Ines', cardUseType: null, serviceCards: [] },
  ],
  ["nobody gets a stranger's discounts", otherCard, { clientCardId: 7 }, null],
  ['a bill without a client', card, { clientCardId: 0 }, null],
  ['a company', company, { transferClientId: 3 }, company],
  ["another bill's company", company, { transferClientId: 4 }, null],
  [
    'a card and its company',
    { ...card, ...company },
    { clientCardId: 7, transferClientId: 3 },
    { clientCardId: 7, transferClient: { discountId: 6 } },
  ],
])('whose bill is it: %s', (_name, selected, header, expected) => {
  // Both ids start as null, so a case names only the ones it is about.
  const found = resolveClientCardForReceipt(selected, { clientCardId: null, transferClientId: null, ...header });
  if (expected) expect(found).toMatchObject(expected);
  else expect(found).toBeNull();
});

/**
 * Each payment names card 7, so a case differs only in its type and sum.
 */
const pay = (paymentType: number, paymentSum: number): AnyAction => ({
  type: 'Payment/CONFIRM',
  invoiceNo: 1,
  params: { paymentType, paymentSum, clientCardId: 7 } as InvoicePayment,
  paymentTime: '',
});

// Type 9 takes 12.5 from the balance of 20 and loading adds 0.2, which leaves 7.7. Type 10 takes
// 1.1 from the bonus balance of 3.3, and the exact 2.2 holds only if the reducer rounds. Type 1
// touches neither, and the 50 loaded on card 8 stays off card 7.
test('what was paid with a card is gone from it at once, and what was put on it is there', () => {
  const selected = clientCardsReducer(undefined, { type: 'Clients/READ_CLIENT_CARD_SUCCESS', data: card });
  const after = [
    pay(9, 12.5),
    pay(10, 1.1),
    pay(1, 5),
    { type: 'Clients/CLIENT_CARD_BALANCE_LOADED', clientCardId: 7, amount: 0.2 } as const,
    { type: 'Clients/CLIENT_CARD_BALANCE_LOADED', clientCardId: 8, amount: 50 } as const,
  ].reduce(clientCardsReducer, selected);
  expect(after.selectedClient).toMatchObject({ balance: 7.7, bonusBalance: 2.2 });
  const withCompany = clientCardsReducer(undefined, { type: 'Clients/READ_CLIENT_CARD_SUCCESS', data: company });
  // A company has no card to take money from, so the reducer must return the very same state
  // object, not an equal copy.
  expect(clientCardsReducer(withCompany, pay(9, 5))).toBe(withCompany);
});
