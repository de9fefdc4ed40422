/*
 * Runs the client search on a fake clock, with answers the tests give by hand. Each query is
 * recorded in asked with the functions that settle its promise, so a test can answer out of order,
 * fail a request or count the requests. The usual path is to type, pause past the typing delay,
 * settle an entry, and pause again so that the state takes it in.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { SearchOptions } from './createClientSearch';
import { CLIENTCARDS_PER_PAGE, createClientSearch } from './createClientSearch';

interface Asked {
  query: string;
  page: number;
  answer: (found: string[]) => void;
  fail: () => void;
}

let asked: Asked[];
const search = (options?: SearchOptions<string>) =>
  createClientSearch<string>(
    (query, page) =>
      new Promise((answer, fail) => asked.push({ query, page, answer, fail: () => fail(new Error('off')) })),
    (name) => name,
    options,
  );
/**
 * Longer than the 400 ms typing delay. The async form also lets promise callbacks run, so an
 * answer given just before has reached the state afterwards.
 */
const pause = () => vi.advanceTimersByTimeAsync(1000);
const people = (count: number, from = 0) => Array.from({ length: count }, (_, at) => `guest ${from + at}`);

beforeEach(() => {
  asked = [];
  vi.useFakeTimers();
});
afterEach(() => vi.useRealTimers());

test('only what was typed last is answered, however late the answers before it come', async () => {
  const { state, type } = search();
  type('An');
  await pause();
  type('Ann');
  // Typed without a pause, this clears the timer set for 'Ann', which is therefore never asked.
  type('Anna');
  await pause();
  expect(asked.map(({ query }) => query)).toEqual(['An', 'Anna']);
  asked[1]?.answer(['Anna']);
  await pause();
  asked[0]?.answer(['Andy', 'Anna']);
  await pause();
  expect(state.getState()).toMatchObject({ text: 'Anna', found: ['Anna'], status: 'answered' });
  type('');
  expect(state.getState()).toMatchObject({ found: [], status: 'idle' });
});

test('a search that failed says so, and can be tried again', async () => {
  const { state, type, tryAgain } = search();
  type('Ann');
  await pause();
  asked[0]?.fail();
  await pause();
  expect(state.getState().status).toBe('failed');
  tryAgain();
  asked[1]?.answer(['Ann']);
  await pause();
  expect(state.getState()).toMatchObject({ status: 'answered', found: ['Ann'] });
});

test('page follows page as long as they are full, and nobody is listed twice', async () => {
  const { state, type, goOn } = search();
  type('guest');
  await pause();
  asked[0]?.answer(people(CLIENTCARDS_PER_PAGE));
  await pause();
  goOn();
  goOn();
  expect(asked.map(({ page }) => page)).toEqual([1, 2]);
  // Somebody who was added meanwhile has moved the others.
  asked[1]?.answer(people(30, CLIENTCARDS_PER_PAGE - 1));
  await pause();
  // The second page starts at guest 49, already on the first, so 29 of its 30 are new.
  expect(state.getState().found).toHaveLength(CLIENTCARDS_PER_PAGE + 29);
  goOn();
  expect(asked).toHaveLength(2);
});

test('who was not asked for is left out, and the next page comes all the same', async () => {
  const { state, type, goOn } = search({ isWanted: (name) => name !== 'company' });
  type('a');
  await pause();
  asked[0]?.answer(['company', ...people(CLIENTCARDS_PER_PAGE - 1)]);
  await pause();
  expect(state.getState().found).toEqual(people(CLIENTCARDS_PER_PAGE - 1));
  // All 50 entries count towards a full page, though only 49 were kept.
  goOn();
  expect(asked).toHaveLength(2);
});
