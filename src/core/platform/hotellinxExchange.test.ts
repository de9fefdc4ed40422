/*
 * Runs the exchange over real loopback sockets against a server that each case scripts. The server
 * stays silent until the request's first bytes arrive, then plays the case's answer. Rejections
 * pass through `toHotellinxErrorData`, so answers and failures are compared in one place, along
 * with the bytes that the server got.
 */
import type { Socket } from 'node:net';
import { connect, createServer } from 'node:net';
import { expect, test } from 'vitest';
import { listen } from '../../../backoffice/listen';
import { exchangeHotellinxMessage, toHotellinxErrorData } from './hotellinxExchange';

/**
 * `announced` lets the length field differ from the real length. The filler is one byte in Latin-1
 * but two in UTF-8, so decoding with the wrong charset would break the count.
 */
const frame = (length: number, announced = String(length).padStart(8)): string => announced + 'é'.repeat(length - 8);

/**
 * Yielding after each piece gives the client a chance to read it separately, which exercises the
 * gathering in `hear`.
 */
const write = async (socket: Socket, text: string, piece = text.length): Promise<void> => {
  for (let at = 0; at < text.length; at += piece) {
    socket.write(Buffer.from(text.slice(at, at + piece), 'latin1'));
    await new Promise(setImmediate);
  }
};

interface Case {
  what: string;
  answers: (socket: Socket) => unknown;
  gives: string | { kind: string; afterSend: boolean; message?: string };
}

test.each<Case>([
  { what: 'byte by byte', answers: (socket) => write(socket, frame(40), 1), gives: frame(40) },
  { what: 'with more behind it', answers: (socket) => write(socket, `${frame(40)}rest`), gives: frame(40) },
  { what: 'as long as can be', answers: (socket) => write(socket, frame(4096), 1000), gives: frame(4096) },
  {
    what: 'too short to be one',
    // One below the shortest length allowed, 32; the message quotes the field with its padding.
    answers: (socket) => write(socket, frame(31)),
    gives: { kind: 'brokenFrame', afterSend: true, message: 'Unreadable length field "      31"' },
  },
  {
    what: 'of a length that is no number',
    // `Number` would read this as 40, a length in range; only the digits check turns it down.
    answers: (socket) => write(socket, frame(40, '    +040')),
    gives: { kind: 'brokenFrame', afterSend: true },
  },
  {
    what: 'cut off',
    // With 20 of 40 announced characters the exchange keeps waiting, until the close ends it.
    answers: async (socket) => {
      await write(socket, frame(40).slice(0, 20));
      socket.end();
    },
    gives: { kind: 'closed', afterSend: true, message: 'Connection closed after 20 chars' },
  },
  {
    what: 'that never comes',
    answers: () => {},
    gives: { kind: 'timeout', afterSend: true, message: 'No answer in 300 ms' },
  },
])('an answer $what', async ({ answers, gives }) => {
  const received: string[] = [];
  const server = createServer((socket) => {
    // The client destroys its socket as soon as it settles, perhaps while pieces are still being
    // written; an error without a listener would end the test run.
    socket.on('error', () => {});
    socket.once('data', (bytes) => {
      received.push(bytes.toString('latin1'));
      void answers(socket);
    });
  });
  const port = await listen(server, 0);
  const request = { host: '127.0.0.1', port, message: 'Zoë 🛏 €', connectTimeoutMs: 5000, answerTimeoutMs: 300 };
  const answer = await exchangeHotellinxMessage(request, connect).catch(toHotellinxErrorData);
  server.close();
  if (typeof gives === 'string') expect(answer).toBe(gives);
  else expect(answer).toMatchObject(gives);
  // Each unit that has no byte of its own takes the room of one.
  expect(received.join('')).toBe('Zoë ?? ?');
});

test('a hotel that is off has been asked nothing', async () => {
  const server = createServer();
  const port = await listen(server, 0);
  // Listening first and closing again yields a port that nobody answers on, so the failure comes
  // before anything is written.
  await new Promise((resolve) => server.close(resolve));
  const request = { host: '127.0.0.1', port, message: 'x', connectTimeoutMs: 5000, answerTimeoutMs: 300 };
  const answer = await exchangeHotellinxMessage(request, connect).catch(toHotellinxErrorData);
  expect(answer).toMatchObject({ kind: 'connect', afterSend: false });
});
