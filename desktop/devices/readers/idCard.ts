import type { IdCard } from '../../bridge/records';

/** The generations of the card keep the same facts in different places. */
type CardVersion = 'idemia' | 'thales' | 'legacy';

const IDEMIA = ['12233F53654944', '12233F5465494432'];
const THALES = '3BFF9600008031FE438031B85365494464B085051012233F1D';
const LEGACY = ['457374454944', '654944202F20504B49'];

export function cardVersionOf(atr: string): CardVersion {
  const holds = (part: string): boolean => atr.includes(part);
  if (IDEMIA.some(holds)) return 'idemia';
  if (atr === THALES) return 'thales';
  return LEGACY.some(holds) ? 'legacy' : 'idemia';
}

export type Transmit = (command: Uint8Array) => Promise<Uint8Array>;

const DONE = '9000';
const WRONG_LENGTH = 0x6c;

const toHex = (bytes: Uint8Array): string => Buffer.from(bytes).toString('hex').toUpperCase();

/** One question to the card, and the data of its answer. */
async function ask(transmit: Transmit, label: string, command: string): Promise<Uint8Array> {
  const bytes = Buffer.from(command.replaceAll(' ', ''), 'hex');
  const answer = await transmit(bytes);
  if (answer.length < 2) throw new Error(`Invalid card reader response for ${label}`);
  const [first = 0, second = 0] = answer.subarray(-2);
  if (first === WRONG_LENGTH && bytes.at(-1) !== second) {
    return ask(transmit, `${label} (Le=${second})`, toHex(bytes.subarray(0, -1)) + toHex(Uint8Array.of(second)));
  }
  const status = toHex(Uint8Array.of(first, second));
  if (status !== DONE) throw new Error(`Card reader APDU error ${status} on ${label}`);
  return answer.subarray(0, -2);
}

const textOf = (bytes: Uint8Array): string => new TextDecoder().decode(bytes).replaceAll('\0', '').trim();
const numberOf = (index: number): string => toHex(Uint8Array.of(index));
const FIELDS = [1, 2, 3, 4, 5, 6, 7, 8];

async function readRecord(transmit: Transmit, index: number): Promise<string> {
  const record = await ask(transmit, `READ RECORD ${index}`, `00 B2 ${numberOf(index)} 04 00`);
  return textOf(record.length > 0 ? record : await ask(transmit, `GET RESPONSE ${index}`, '00 C0 00 00 00'));
}

/** A field that can't be read is left empty: most of them are wanted, the number alone is needed. */
async function readOthers(read: (index: number) => Promise<string>): Promise<string[]> {
  const fields: string[] = [];
  for (const index of FIELDS.slice(1)) fields.push(await read(index).catch(() => ''));
  return fields;
}

async function readLegacy(transmit: Transmit): Promise<IdCard> {
  await ask(transmit, 'SELECT DF EEEE', '00 A4 01 0C 02 EE EE');
  await ask(transmit, 'SELECT EF 5044', '00 A4 02 0C 02 50 44 00');
  const fields: string[] = [];
  for (const index of FIELDS) fields.push(await readRecord(transmit, index));
  const [lastName, firstName, secondName, sex, citizenship, birthDate, identificationCode, card] = fields;
  const names = [firstName, secondName].filter(Boolean).join(' ');
  return toIdCard({ lastName, firstName: names, sex, citizenship, birthDate, identificationCode, card });
}

async function readNewer(transmit: Transmit, version: CardVersion): Promise<IdCard> {
  if (version === 'thales') {
    await ask(transmit, 'SELECT Thales AID', '00 A4 04 0C 0C A0 00 00 00 63 50 4B 43 53 2D 31 35');
    await ask(transmit, 'SELECT DF Thales', '00 A4 08 0C 02 DF DD');
  } else {
    await ask(transmit, 'SELECT IDEMIA AID', '00 A4 04 00 10 A0 00 00 00 77 01 08 00 07 00 00 FE 00 00 01 00');
    await ask(transmit, 'SELECT DF 5000', '00 A4 01 0C 02 50 00');
  }
  const [lastName, firstName, sex, citizenship, birthDate, identificationCode, card] = await readFiles(transmit);
  return toIdCard({ lastName, firstName, sex, citizenship, birthDate, identificationCode, card });
}

/** Each fact has a file of its own; where the first can't be read, they may be the records of one. */
async function readFiles(transmit: Transmit): Promise<string[]> {
  const select = (index: number) =>
    ask(transmit, `SELECT EF 50${numberOf(index)}`, `00 A4 02 0C 02 50 ${numberOf(index)}`);
  const readFile = async (index: number): Promise<string> => {
    await select(index);
    return textOf(await ask(transmit, `READ BINARY 50${numberOf(index)}`, '00 B0 00 00 00'));
  };
  const first = await readFile(1).catch(() => null);
  if (first !== null) return [first, ...(await readOthers(readFile))];
  await select(1);
  const record = await readRecord(transmit, 1).catch(() => {
    throw new Error('Could not parse personal data from EF 5001 — check logs for raw data');
  });
  return [record, ...(await readOthers((index) => readRecord(transmit, index)))];
}

const DATE = /^(\d{2})(?:\.|\s+)(\d{2})(?:\.|\s+)(\d{4})(?:\s+\S+)?$/;
const MALE_DIGITS = '1357';
const FEMALE_DIGITS = '2468';

function sexOf(field: string, identificationCode: string): IdCard['sex'] {
  const given = field.toUpperCase();
  if (given === 'M' || given === 'F') return given;
  const [century = ''] = identificationCode;
  if (MALE_DIGITS.includes(century)) return 'M';
  return FEMALE_DIGITS.includes(century) ? 'F' : null;
}

function toIdCard(fields: Partial<Record<keyof IdCard, string>>): IdCard {
  const { identificationCode = '', sex = '', birthDate = '' } = fields;
  if (!/^\d{11}$/.test(identificationCode)) throw new Error('Card is not a supported ID card');
  return {
    firstName: fields.firstName || null,
    lastName: fields.lastName || null,
    sex: sexOf(sex, identificationCode),
    citizenship: fields.citizenship || null,
    identificationCode,
    card: fields.card || null,
    birthDate: birthDate.replace(DATE, '$3-$2-$1') || null,
  };
}

/** Whose card it is. */
export const readIdCard = (transmit: Transmit, version: CardVersion): Promise<IdCard> =>
  version === 'legacy' ? readLegacy(transmit) : readNewer(transmit, version);
