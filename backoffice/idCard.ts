/*
 * Plays an identity card sitting in a reader that is reached over TCP. One half turns a person
 * into an answering machine for command bytes, the other connects to the reader and carries
 * commands and answers across, each behind a two-byte length. The card remembers what earlier
 * commands selected, so their order matters.
 */
import { connect } from 'node:net';

export interface Person {
  lastName: string;
  firstName: string;
  sex: string;
  citizenship: string;
  birthDate: string;
  identificationCode: string;
  card: string;
}

const POWER_ON_ANSWER = '3BDB960080B1FE451F830012233F536549440F9000F1';
const ASK_FOR_IT = 4;

const toHex = (bytes: Uint8Array): string => Buffer.from(bytes).toString('hex').toUpperCase();
const reply = (text = '', status = '9000'): Uint8Array =>
  Buffer.concat([Buffer.from(text), Buffer.from(status, 'hex')]);

/** An identity card: answers each command as its chip would. */
export function identityCard(person: Person): { atr: string; answer(command: Uint8Array): Uint8Array } {
  const { lastName, firstName, sex, citizenship, birthDate, identificationCode, card } = person;
  // Selected by number, counted from 1: a seventh command byte of 2 picks index 1, the first name.
  const files = [lastName, firstName, sex, citizenship, birthDate, identificationCode, card, ''];
  let folder = '';
  let file: string | undefined;
  return {
    atr: POWER_ON_ANSWER,
    answer(command) {
      const hex = toHex(command);
      // Each selection needs the one before it: application, then person, then a file. Anything
      // out of turn falls through to 6A82.
      if (hex.startsWith('00A40400')) folder = 'application';
      else if (hex === '00A4010C025000' && folder) folder = 'person';
      else if (hex.startsWith('00A4020C0250') && folder === 'person') file = files[(command[6] ?? 0) - 1];
      else if (hex === '00B0000000' && file !== undefined) return reply(file);
      else return reply('', '6A82');
      return reply();
    },
  };
}

/** Puts the card into a virtual reader, which listens on this port; gives the function that takes it out. */
export function insertCard(port: number, card: ReturnType<typeof identityCard>): () => void {
  const socket = connect(port, '127.0.0.1');
  let received: Buffer = Buffer.alloc(0);
  const send = (bytes: Uint8Array): void => {
    const length = Buffer.alloc(2);
    length.writeUInt16BE(bytes.length);
    socket.write(Buffer.concat([length, bytes]));
  };
  socket.on('data', (bytes: Buffer) => {
    received = Buffer.concat([received, bytes]);
    // TCP may deliver half a command or several at once, so this takes out whole ones and keeps
    // the rest. With a length of 5, seven bytes must be there.
    while (received.length >= 2 && received.length >= 2 + received.readUInt16BE()) {
      const end = 2 + received.readUInt16BE();
      const command = received.subarray(2, end);
      received = received.subarray(end);
      if (command.length > 1) send(card.answer(command));
      else if (command[0] === ASK_FOR_IT) send(Buffer.from(card.atr, 'hex'));
    }
  });
  // An error event without a listener would end the process.
  socket.on('error', () => {});
  return () => socket.destroy();
}
