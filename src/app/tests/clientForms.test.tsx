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
import type { ClientCard, ClientFieldDefinition } from '@/features/clients/types';
import { ClientFacts } from '@/features/crm/card/ClientFacts';
import { ClientCardDataForm } from '@/features/crm/form/ClientCardDataForm';
import { ClientFormField } from '@/features/crm/form/ClientFormField';
import { creditField } from '@/features/crm/form/fieldLists';
import type { FormRecord } from '@/features/crm/form/fieldValues';
import { changeOf, isWrong, refusalOf, toldBy } from '@/features/crm/form/fieldValues';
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

const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={till as unknown as ReduxStore}>{children}</Provider>
);

function NumberOfClient({ field }: { field: ClientFieldDefinition }) {
  const [held, setHeld] = useState<FormRecord>({ [field.prop]: 0 });
  useEffect(() => {
    record = held;
  }, [held]);
  const change = (fields: FormRecord) => setHeld((before) => ({ ...before, ...fields }));
  return <ClientFormField field={field} record={held} onChange={change} readonly={false} showErrors={false} />;
}

test('a credit limit is stored as it is typed, key by key', () => {
  render(<NumberOfClient field={creditField} />, { wrapper });
  const field = screen.getByTestId<HTMLInputElement>('client-credit');
  for (const value of ['1', '12', '12.', '12.5', '12.50']) {
    fireEvent.change(field, { target: { value } });
    expect(field.value).toBe(value);
  }
  expect(record.credit).toBe(12.5);
});

test('a number with a lower limit can be typed, and is held to it once the client is saved', () => {
  const size: ClientFieldDefinition = { prop: 'size', title: 'Shoe size', type: 'integer', min: 20, max: 50 };
  render(<NumberOfClient field={size} />, { wrapper });
  const field = screen.getByTestId<HTMLInputElement>('client-size');
  const type = (value: string) => fireEvent.change(field, { target: { value } });
  expect(refusalOf([size], record)).toBeNull();
  type('3');
  expect(refusalOf([size], record)).toBe('Shoe size: at least 20');
  type('38');
  expect([field.value, record.size, refusalOf([size], record)]).toEqual(['38', 38, null]);
  type('');
  type('0');
  expect(field.value).toBe('');
});

const shop = { countries: [], languages: [], salePriceGroups: [], discounts: [] };

test('a form shows what it can of fields that this till doesn’t know, and can be saved without the rest', () => {
  const strange = (prop: string, type: string, more: object = {}) =>
    ({ prop, title: `Their ${prop}`, type, ...more }) as ClientFieldDefinition;
  const signature = strange('signature', 'drawing', { required: true });
  const fields = getClientFields(
    [
      signature,
      strange('constructor', 'constructor'),
      strange('both', 'custom', { items: [strange('pet', 'text'), signature] }),
      strange('validityPeriod', 'custom', { items: [strange('startTime', 'date'), signature] }),
      strange('none', 'custom', { items: null }),
      strange('transferClientId', 'custom'),
    ],
    shop,
    { isBusinessClient: false },
  );
  render(<ClientCardDataForm fields={fields} record={{}} onChange={() => {}} showErrors />, { wrapper });
  expect(fields.map(({ prop }) => prop)).toEqual(['pet', 'startTime', 'transferClientId']);
  expect(screen.getByLabelText('Their pet')).toBe(screen.getByTestId('client-pet'));
  expect(refusalOf(fields, {})).toBeNull();
});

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

test('a client is told with the name of the company that pays for them', () => {
  const payer: ClientFieldDefinition = { prop: 'transferClientId', title: 'company', type: 'integer' };
  const transferClient = { transferClientId: 1, transferClientName: 'Northwater Architects' };
  const client = { clientCardId: 2, transferClientId: 1, transferClient } as ClientCard & { clientCardId: number };
  render(<ClientFacts client={client} fields={[payer]} />, { wrapper });
  expect(screen.getByText('Business client').closest('div')?.textContent).toBe('Business clientNorthwater Architects');
});
