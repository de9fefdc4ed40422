import { expect, test } from 'vitest';
import { listReads } from './listReads';

test('what comes while the list is on its way is neither dropped nor brought back by an older answer', async () => {
  const office = ['soup'];
  let till: readonly string[] = [];
  const answers: (() => void)[] = [];
  const readList = listReads();
  const request = (): Promise<string[]> => {
    const answer = [...office];
    return new Promise((resolve) => answers.push(() => resolve(answer)));
  };
  const load = async () => {
    till = (await readList(request, () => till)) ?? till;
  };
  const settle = () => new Promise((resolve) => setTimeout(resolve));

  const first = load();
  office.push('stew');
  till = [...till, 'stew'];
  answers[0]?.();
  await settle();
  expect(till).toEqual(['stew']);
  answers[1]?.();
  await first;
  expect(till).toEqual(['soup', 'stew']);

  const older = load();
  office.shift();
  const newer = load();
  answers[3]?.();
  await newer;
  answers[2]?.();
  await older;
  expect(till).toEqual(['stew']);
});
