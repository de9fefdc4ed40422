import type { DistanceCard, LinkedDevice } from '../../bridge/records';

type Card = Omit<DistanceCard, 'model'>;

export interface CardParser {
  /** The cards that these bytes complete. */
  push(bytes: Uint8Array): Card[];
}

const decimal = (hex: string, digits: number): string => String(Number.parseInt(hex, 16)).padStart(digits, '0');

/** As it is printed on most cards: the facility in three digits and the number in five. */
const printed = (facility: string, number: string): string => decimal(facility, 3) + decimal(number, 5);

const byteOf = (hex: string, index: number): string => hex.slice(2 * index, 2 * index + 2);

function mifareNumber(hex: string, isArgos: boolean, asHex: boolean): string | null {
  if (isArgos && asHex) return hex;
  const count = hex.length / 2;
  if (isArgos && count >= 5) return printed(byteOf(hex, 0), byteOf(hex, count - 1) + byteOf(hex, count - 2));
  if (count < 4) return null;
  return printed(byteOf(hex, count - 2), byteOf(hex, count - 3) + byteOf(hex, count - 4));
}

const LINE = /^([^[]*)\[([^\]]*)\](.*)$/;
const HEX_PAIRS = /^([\dA-F]{2})+$/i;
const LONGEST_LINE = 256;

/** Sends a line for each card, such as "Mifare[0A1B2C3D]" or "Em-Marine[5500] 045,23456". */
function ironLogic({ deviceFlag }: LinkedDevice, isArgos: boolean): CardParser {
  let pending = '';
  const read = (line: string): Card[] => {
    const [, kind = '', inside = '', behind = ''] = LINE.exec(line) ?? [];
    if (kind.endsWith('Em-Marine')) {
      const card = behind.replace(/\D/g, '');
      return card ? [{ card, raw: behind.trim() }] : [];
    }
    const isMifare = kind.endsWith('Mifare') && HEX_PAIRS.test(inside);
    const card = isMifare ? mifareNumber(inside.toUpperCase(), isArgos, !!deviceFlag) : null;
    return card ? [{ card, raw: inside }] : [];
  };
  return {
    push(bytes) {
      const lines = (pending + Buffer.from(bytes).toString('latin1')).split('\n');
      pending = lines.pop() ?? '';
      if (pending.length > LONGEST_LINE) pending = pending.slice(-LONGEST_LINE / 2);
      return lines.map((line) => line.trimEnd()).flatMap(read);
    },
  };
}

const HEADER = Buffer.of(0xff, 0xff, 0xff);
const FRAME_LENGTH = 25;
const NUMBER_AT = 20;

/** Sends 25 bytes for each card, with its number near the end. */
function rosslare({ deviceFlag }: LinkedDevice): CardParser {
  let pending = Buffer.alloc(0);
  const read = (frame: Buffer): Card => {
    const number = frame.subarray(NUMBER_AT, NUMBER_AT + 4);
    const hex = number.toString('hex');
    const card = deviceFlag
      ? Buffer.from(number).reverse().toString('hex').toUpperCase()
      : printed(byteOf(hex, 1), hex.slice(4));
    const raw = frame.toString('hex').toUpperCase().match(/../g)?.join(' ') ?? '';
    return { card, raw };
  };
  return {
    push(bytes) {
      const cards: Card[] = [];
      pending = Buffer.concat([pending, bytes]);
      for (;;) {
        const start = pending.indexOf(HEADER);
        // What comes next may complete a header that has begun.
        pending = pending.subarray(start < 0 ? -(HEADER.length - 1) : start);
        if (start < 0 || pending.length < FRAME_LENGTH) return cards;
        cards.push(read(pending.subarray(0, FRAME_LENGTH)));
        pending = pending.subarray(FRAME_LENGTH);
      }
    },
  };
}

interface ReaderModel {
  name: string;
  parser(device: LinkedDevice): CardParser;
}

const MODELS: ReadonlyMap<number, ReaderModel> = new Map([
  [47, { name: 'IRONLOGIC_Z2USB', parser: (device) => ironLogic(device, false) }],
  [50, { name: 'IRONLOGIC_Z2USB_ARGOS', parser: (device) => ironLogic(device, true) }],
  [54, { name: 'ROSSLARE_WIEGAND_32', parser: rosslare }],
]);

export function readerModelOf({ deviceId }: LinkedDevice): ReaderModel {
  const model = MODELS.get(Number(deviceId));
  if (!model) throw new Error(`Device ${deviceId} is not a distance reader`);
  return model;
}
