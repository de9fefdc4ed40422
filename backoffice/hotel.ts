import type { Socket } from 'node:net';
import { createServer } from 'node:net';
import { listen } from './listen';

/** A sum on a guest's account. */
export interface Posting {
  transactionId: string;
  room: string;
  guest: string;
  cents: number;
  /** By sales codes, as far as any are named. */
  sales: Record<string, number>;
}

/** What becomes of one transfer; as it should where nothing stands. */
export interface HotelCourse {
  /** The hotel says no, by one of its codes. */
  declines?: string;
  /** The connection breaks once the account is charged: the till hears nothing of it. */
  answerLost?: boolean;
  /** The connection breaks before anything is charged. */
  requestLost?: boolean;
  /** Nobody answers. */
  isSilent?: boolean;
  takes?: number;
}

export interface Hotel {
  readonly port: number;
  readonly postings: Posting[];
  /** Every frame that came whole. */
  readonly frames: string[];
  /** For the transfers to come, one after the other. */
  readonly courses: HotelCourse[];
  stop: () => Promise<void>;
}

const LENGTH_FIELD = 8;
const HEADER = 32;
const OK = '2000';
const UNKNOWN_ROOM = '2001';

/** Fields by their places in the body, counted from 1. */
const field = (frame: string, place: number, width: number): string =>
  frame.slice(HEADER + place - 1, HEADER + place - 1 + width).trim();

function postingOf(frame: string): Posting {
  const slots = (frame.length - HEADER - 107) / 20;
  const sales: Record<string, number> = {};
  for (let slot = 0; slot < slots; slot += 1) {
    const cents = Math.round(Number(field(frame, 97 + 10 * slot, 10)) * 100);
    if (cents !== 0) sales[field(frame, 108 + 15 * slots + 5 * slot, 5)] = cents;
  }
  return {
    transactionId: field(frame, 13, 6),
    room: field(frame, 28, 30),
    guest: field(frame, 64, 20),
    cents: Math.round(Number(field(frame, 87, 10)) * 100),
    sales,
  };
}

function answerTo(frame: string, status: string, names: readonly string[]): string {
  const body = [
    frame.slice(HEADER, HEADER + 18),
    status,
    ' '.repeat(41),
    ...Array.from({ length: 10 }, (_, place) => (names[place] ?? '').slice(0, 20).padEnd(20)),
    'EUR',
    '0.00'.padStart(10),
  ].join('');
  const length = String(HEADER + body.length).padStart(LENGTH_FIELD);
  return length + frame.slice(LENGTH_FIELD, HEADER) + body;
}

/** Who sleeps in a room; nothing when there is no such room. */
type GuestsOf = (room: string) => readonly string[] | undefined;

/** The guests' accounts, and what the hotel says to a frame; how that gets to the till is another matter. */
export class HotelBooks {
  readonly postings: Posting[] = [];

  constructor(private readonly guestsOf: GuestsOf) {}

  isTransfer = (frame: string): boolean => frame.slice(LENGTH_FIELD, LENGTH_FIELD + 4) === 'PPTR';

  answer(frame: string, refusal?: string): string {
    if (this.isTransfer(frame)) return this.post(frame, refusal);
    const guests = this.guestsOf(field(frame, 28, 30));
    return answerTo(frame, guests ? OK : UNKNOWN_ROOM, guests ?? ['No such room']);
  }

  /** What is marked as a repetition is charged once. */
  private post(frame: string, refusal?: string): string {
    const posting = postingOf(frame);
    const isRepeated = field(frame, 23, 1) === '1';
    const isKnown = isRepeated && this.postings.some(({ transactionId }) => transactionId === posting.transactionId);
    const status = isKnown ? OK : (refusal ?? (this.guestsOf(posting.room) ? OK : UNKNOWN_ROOM));
    if (status === OK && !isKnown) this.postings.push(posting);
    return answerTo(frame, status, status === OK ? [posting.guest] : ['The hotel says no']);
  }
}

export interface HotelOptions {
  /** Any free one. */
  port?: number;
  guestsOf: GuestsOf;
  courseOf?: (posting: Posting) => HotelCourse;
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Networks may cut an answer anywhere: this one comes byte by byte. */
async function trickle(socket: Socket, answer: string): Promise<void> {
  socket.setNoDelay(true);
  for (const byte of Buffer.from(answer, 'latin1')) {
    if (socket.destroyed) return;
    socket.write(Buffer.of(byte));
    await new Promise(setImmediate);
  }
}

/** The system of a hotel that keeps its guests' accounts, as the till speaks with it over the network. */
export async function startHotel({ port = 0, guestsOf, courseOf }: HotelOptions): Promise<Hotel> {
  const books = new HotelBooks(guestsOf);
  const frames: string[] = [];
  const courses: HotelCourse[] = [];
  const sockets = new Set<Socket>();

  async function hear(socket: Socket, frame: string): Promise<void> {
    frames.push(frame);
    const course = books.isTransfer(frame) ? (courses.shift() ?? courseOf?.(postingOf(frame)) ?? {}) : {};
    await pause(course.takes ?? 0);
    if (course.requestLost) return void socket.destroy();
    const answer = books.answer(frame, course.declines);
    if (course.isSilent) return;
    if (course.answerLost) return void socket.destroy();
    await trickle(socket, answer);
  }

  const server = createServer((socket) => {
    let received = '';
    sockets.add(socket);
    socket.on('error', () => {});
    socket.on('close', () => sockets.delete(socket));
    socket.on('data', (bytes) => {
      received += bytes.toString('latin1');
      const length = Number(received.slice(0, LENGTH_FIELD));
      if (received.length < LENGTH_FIELD || received.length < length) return;
      const frame = received.slice(0, length);
      received = received.slice(length);
      void hear(socket, frame);
    });
  });
  return {
    port: await listen(server, port),
    postings: books.postings,
    frames,
    courses,
    stop: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        for (const socket of sockets) socket.destroy();
      }),
  };
}
