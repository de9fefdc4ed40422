import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Person } from '../../../backoffice/idCard';
import { identityCard } from '../../../backoffice/idCard';
import type { Events } from '../../bridge/requests';
import { readIdCard } from './idCard';
import { IdCardReader } from './idCardReader';
import type { ReaderState, SmartCards } from './smartCards';

const MARI: Person = {
  lastName: 'MÄNNIK',
  firstName: 'MARI-LIIS',
  sex: 'F',
  citizenship: 'EST',
  birthDate: '05.11.1984 EST',
  identificationCode: '48411050291',
  card: 'AB0123456',
};
const JAAN: Person = { ...MARI, firstName: 'JAAN', sex: '', identificationCode: '38411050291', card: 'AB7' };

const CONTACT = 'HID Global OMNIKEY 5422 Smartcard Reader 0';
const CONTACTLESS = 'HID Global OMNIKEY 5422CL Smartcard Reader 0';

/** What lies in each reader; one with `isMute` sees a card and gets no answer from it. */
let slots: Record<string, { person?: Person; isMute?: boolean; changes: number }>;
let serviceIsThere: boolean;
let reader: IdCardReader;
let cardsRead: Events['hardware:idCardReader:cardRead'][];

const system: SmartCards = {
  async look() {
    if (!serviceIsThere) throw new Error('8010001E');
    return Object.entries(slots).map(
      ([name, { person, changes }]): ReaderState => ({
        name,
        hasCard: !!person,
        changes,
        atr: person ? identityCard(person).atr : '',
      }),
    );
  },
  async connect(name) {
    const { person, isMute } = slots[name] ?? {};
    if (!person || isMute) throw new Error('The card is mute');
    const card = identityCard(person);
    return { transmit: async (command) => card.answer(command), disconnect: async () => {} };
  },
  close: async () => {},
};

function put(name: string, person?: Person, isMute = false): void {
  slots[name] = { person, isMute, changes: (slots[name]?.changes ?? 0) + 1 };
}

beforeEach(async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  slots = { 'Some other reader': { person: JAAN, changes: 1 } };
  serviceIsThere = true;
  cardsRead = [];
  reader = new IdCardReader(
    { send: (event, payload) => void (event.endsWith('cardRead') && cardsRead.push(payload as never)) },
    async () => system,
  );
  put(CONTACT);
  put(CONTACTLESS);
  await reader.start();
});

afterEach(async () => {
  await reader.stop();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const names = () => cardsRead.map(({ firstName }) => firstName);

it('tells who the card belongs to, and has forgotten them when the card is out', async () => {
  put(CONTACT, MARI);
  await vi.advanceTimersByTimeAsync(1000);
  const mari = {
    firstName: 'MARI-LIIS',
    lastName: 'MÄNNIK',
    sex: 'F',
    citizenship: 'EST',
    identificationCode: '48411050291',
    card: 'AB0123456',
    birthDate: '1984-11-05',
  };
  expect([cardsRead, await reader.readCard()]).toEqual([[mari], mari]);
  put(CONTACT);
  await vi.advanceTimersByTimeAsync(400);
  expect(reader.status).toEqual({ readerConnected: true, cardPresent: false, readerName: CONTACT });
  await expect(reader.readCard()).rejects.toThrow('Card is not connected');
});

it('reads the next card, however quickly it was changed', async () => {
  put(CONTACT, MARI);
  await vi.advanceTimersByTimeAsync(400);
  const interrupted = expect(reader.readCard()).rejects.toThrow('Card removed');
  put(CONTACT, JAAN);
  await vi.advanceTimersByTimeAsync(1000);
  await interrupted;
  expect(cardsRead).toMatchObject([{ firstName: 'JAAN', sex: 'M' }]);
});

it('reads a card once that both sides of the reader see, by the side that can', async () => {
  put(CONTACT, MARI);
  put(CONTACTLESS, MARI);
  await vi.advanceTimersByTimeAsync(15_000);
  expect(names()).toEqual(['MARI-LIIS']);
  put(CONTACT);
  put(CONTACTLESS);
  await vi.advanceTimersByTimeAsync(1000);
  put(CONTACT, JAAN, true);
  put(CONTACTLESS, JAAN);
  await vi.advanceTimersByTimeAsync(15_000);
  expect(names()).toEqual(['MARI-LIIS', 'JAAN']);
});

it('listens again when the smart-card service has come back', async () => {
  serviceIsThere = false;
  await vi.advanceTimersByTimeAsync(1000);
  expect(reader.status.readerConnected).toBe(false);
  serviceIsThere = true;
  put(CONTACT, MARI);
  await vi.advanceTimersByTimeAsync(4000);
  expect(names()).toEqual(['MARI-LIIS']);
});

it('reads the records of the first cards, which answer in two steps', async () => {
  const records = ['MÄNNIK', 'MARI', 'LIIS', 'N', 'EST', '05 11 1984', '48411050291', 'AB1'];
  let asked = '';
  const transmit = async (command: Uint8Array): Promise<Uint8Array> => {
    const [, instruction = 0, index = 0] = command;
    const text = (instruction === 0xc0 && asked) || (instruction === 0xb2 && index === 1 ? records[0] : '');
    if (instruction === 0xb2) asked = records[index - 1] ?? '';
    if (instruction === 0xb2 && command.at(-1) === 0) return Uint8Array.of(0x6c, 9);
    return Buffer.concat([Buffer.from(text ?? ''), Uint8Array.of(0x90, 0)]);
  };
  expect(await readIdCard(transmit, 'legacy')).toMatchObject({
    lastName: 'MÄNNIK',
    firstName: 'MARI LIIS',
    sex: 'F',
    birthDate: '1984-11-05',
    card: 'AB1',
  });
});

it('takes no other card with a chip for one', async () => {
  put(CONTACT, { ...MARI, identificationCode: '4841105029' });
  await vi.advanceTimersByTimeAsync(400);
  const read = expect(reader.readCard()).rejects.toThrow('Card is not a supported ID card');
  await vi.advanceTimersByTimeAsync(15_000);
  await read;
  expect(names()).toEqual([]);
});
