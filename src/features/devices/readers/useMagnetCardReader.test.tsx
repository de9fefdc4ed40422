// @vitest-environment jsdom
import { cleanup, createEvent, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { legacy_createStore } from 'redux';
import { afterEach, expect, test } from 'vitest';
import type { Device } from '../types';
import { useMagnetCardReader } from './useMagnetCardReader';

afterEach(cleanup);

let cards: string[];

function Screen() {
  useMagnetCardReader((card) => cards.push(card));
  return (
    <>
      <input aria-label="name" />
      <input aria-label="password" type="password" />
      <input aria-label="sum" data-amount />
    </>
  );
}

function swipe(reader: Partial<Device>, field: string, keys: string[], pace = 5, repeat = false): string[] {
  cards = [];
  const store = legacy_createStore(() => ({ devices: { list: [{ deviceId: 34, ...reader }] } }));
  render(
    <Provider store={store}>
      <Screen />
    </Provider>,
  );
  const target = screen.getByLabelText(field);
  target.focus();
  for (const [at, key] of keys.entries()) {
    const event = createEvent.keyDown(target, { key, keyCode: key === 'Enter' ? 13 : key.charCodeAt(0), repeat });
    Object.defineProperty(event, 'timeStamp', { value: 1000 + at * pace });
    fireEvent(target, event);
  }
  return cards;
}

const WITH_PREFIX = { customPrefix: '0x3B', customSufix: '0x3F0D' };
const CARD = [...';1234?', 'Enter'];

test.each<[string, Partial<Device>, string, string[], string[], number?, boolean?]>([
  ['a card of a reader without settings ends with Enter', {}, 'name', [...'1234', 'Enter'], ['1234']],
  ['a typed phone number is no card', {}, 'name', [...'5123456', 'Enter'], [], 130],
  ['a key that is held down is no card', {}, 'name', [...'5555555', 'Enter'], [], 33, true],
  ['a typed password is no card', {}, 'password', [...'1234', 'Enter'], []],
  ['a typed sum is no card', {}, 'sum', [...'12', 'Enter'], []],
  ['a number that nobody types as a sum is one', {}, 'sum', [...'12345678', 'Enter'], ['12345678']],
  ['a reader with a prefix is known everywhere', WITH_PREFIX, 'password', CARD, ['1234']],
  ['what comes without its prefix is no card', WITH_PREFIX, 'name', [...'1234', 'Enter'], []],
])('%s', (_, reader, field, keys, read, pace, isHeld) => {
  expect(swipe(reader, field, keys, pace, isHeld)).toEqual(read);
});
