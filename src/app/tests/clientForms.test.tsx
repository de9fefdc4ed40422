// @vitest-environment jsdom
import { cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { useEffect, useState } from 'react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createStore } from '@/core/store/createStore';
import { holdStore } from '@/core/store/holder';
import { createRootReducer } from '@/core/store/rootReducer';
import type { ClientFieldDefinition } from '@/features/clients/types';
import { ClientFormField } from '@/features/crm/form/ClientFormField';
import { creditField } from '@/features/crm/form/fieldLists';
import type { FormRecord } from '@/features/crm/form/fieldValues';
import { changeOf, isWrong, toldBy } from '@/features/crm/form/fieldValues';
import { getClientFields } from '@/features/crm/form/getClientFields';
import { useClientFields } from '@/features/crm/form/useClientFields';
import { middlewares } from '../middlewares';
import { reducers } from '../reducers';

const till = createStore(createRootReducer(reducers), middlewares);
beforeEach(() => holdStore(till));
afterEach(() => {
  cleanup();
  holdStore(null);
});

let record: FormRecord = {};

function CreditLimit() {
  const [held, setHeld] = useState<FormRecord>({ credit: 0 });
  useEffect(() => {
    record = held;
  }, [held]);
  const change = (fields: FormRecord) => setHeld((before) => ({ ...before, ...fields }));
  return <ClientFormField field={creditField} record={held} onChange={change} readonly={false} showErrors={false} />;
}

test('a credit limit is stored as it is typed, key by key', () => {
  render(
    <Provider store={till as unknown as ReduxStore}>
      <CreditLimit />
    </Provider>,
  );
  const field = screen.getByTestId<HTMLInputElement>('client-credit');
  for (const value of ['1', '12', '12.', '12.5', '12.50']) {
    fireEvent.change(field, { target: { value } });
    expect(field.value).toBe(value);
  }
  expect(record.credit).toBe(12.5);
});

const shop = { countries: [], languages: [], salePriceGroups: [], discounts: [] };
const configured = ['firstName', 'balance', 'cardUseType', 'credit'].map(
  (prop): ClientFieldDefinition => ({ prop, title: prop, type: 'text' }),
);

test.each([
  [6, ['firstName', 'paymentsAllowed']],
  [7, ['firstName', 'paymentsAllowed', 'useBalanceAccount']],
  [9, ['firstName', 'paymentsAllowed', 'useBalanceAccount', 'credit', 'balance']],
])('a card of kind %s is asked what it can do', (cardUseType, expected) => {
  const fields = getClientFields(configured, shop, { isBusinessClient: false, cardUseType });
  expect(fields.map(({ prop }) => prop)).toEqual(expected);
});

test('who may not see personal data sees the kind and the validity of a card, and how its number gets there', () => {
  const field = (prop: string, items?: ClientFieldDefinition[]) =>
    ({ prop, title: prop, type: items ? 'custom' : 'text', items }) as ClientFieldDefinition;
  const period = field('validityPeriod', [field('startTime'), field('endTime')]);
  const clientCardProfile = [field('firstName'), field('mail'), field('cardUseType'), period, field('card')];
  till.dispatch({ type: 'LOAD_CLIENT_PROFILE_SUCCESS', clientCardProfile });
  till.dispatch({ type: 'Devices/ADD_DEVICE', device: { deviceId: 34 } });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={till as unknown as ReduxStore}>{children}</Provider>
  );
  const { result } = renderHook(() => useClientFields('private', { cardUseType: 7 }, true), { wrapper });
  const expected = ['firstName', 'paymentsAllowed', 'useBalanceAccount', 'startTime', 'endTime', 'card'];
  expect(result.current.map(({ prop }) => prop)).toEqual(expected);
  expect(result.current.at(-1)?.hint).toMatch(/swipe/);
});

test.each([
  ['paymentsAllowed', false, { cardUseType: 6, paymentsAllowed: false, useBalanceAccount: false }],
  ['useBalanceAccount', false, { cardUseType: 7, paymentsAllowed: true, useBalanceAccount: false }],
])('a credit card with %s %s is of another kind in all that the back office is told', (prop, value, expected) => {
  const before = { cardUseType: 9, paymentsAllowed: true, useBalanceAccount: true };
  const field: ClientFieldDefinition = { prop, title: prop, type: 'boolean' };
  expect({ ...before, ...changeOf(field, value, before) }).toEqual(expected);
});

test('an attribute keeps its place among the others, and an empty one holds nothing', () => {
  const size: ClientFieldDefinition = {
    prop: 'size',
    title: 'Size',
    type: 'integer',
    isAttribute: true,
    attributeId: 5,
  };
  const before = { attributes: [{ attributeId: 5, intValue: 1 }, { attributeId: 6 }] };
  const { attributes } = changeOf(size, 12, before) as { attributes: object[] };
  expect(attributes).toMatchObject([{ attributeId: 5, attributeCode: 'size', intValue: 12 }, { attributeId: 6 }]);
  expect(isWrong({ ...size, required: true }, changeOf(size, null, before))).toBe(true);
});

test('a card that was read takes away nothing that was typed', () => {
  const read = { firstName: 'Vera', phone: '', mail: '', credit: 0, sex: 0, birthDate: null, card: '-' };
  expect({ phone: '040', credit: 50, ...toldBy(read) }).toEqual({ firstName: 'Vera', phone: '040', credit: 50 });
});
