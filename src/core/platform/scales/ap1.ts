import type { ScaleReadResult } from './reading';
import { describeBytes, readDecimal, ScaleReadStatus, textOf } from './reading';

/** Scales that are asked for each weight: ENQ, their ACK, DC1, and a frame with a check byte. */
const ENQ = 0x05;
const ACK = 0x06;
const DC1 = 0x11;
const AP1_FRAME_LENGTH = 15;

/** How long a scale may take to answer, and to send its frame. */
const READY_TIMEOUT = 3000;
const FRAME_TIMEOUT = 3000;

/** A weight that swings is asked for again. */
const LEAST_ATTEMPTS = 4;
const MOST_ATTEMPTS = 24;
const RETRY_WINDOW = 5000;
const RETRY_DELAY = 250;

/** By then every scale has answered or been given up. */
export const AP1_LONGEST_READ = READY_TIMEOUT + FRAME_TIMEOUT + RETRY_WINDOW + 4000;

/** The line to a scale, from the page on a handheld and from the host on a desktop. */
export interface ScaleSerialLink {
  /** Forgets what has arrived. */
  flush(): Promise<void> | void;
  write(bytes: Uint8Array): Promise<void> | void;
  /** Fewer bytes than asked for when the time is over. */
  read(count: number, timeoutMs: number): Promise<Uint8Array>;
}

export const ap1Checksum = (frame: Uint8Array): number => frame.subarray(2, 12).reduce((sum, byte) => sum ^ byte, 0);

function parseAp1Frame(frame: Uint8Array): ScaleReadResult {
  const failed = (status: Exclude<ScaleReadStatus, 'ok'>): ScaleReadResult => ({ status, raw: describeBytes(frame) });
  if (frame.length < AP1_FRAME_LENGTH) return failed(ScaleReadStatus.Timeout);
  if (frame[12] !== ap1Checksum(frame)) return failed(ScaleReadStatus.Checksum);
  const text = textOf(frame);
  if (text[2] !== 'S') return failed(ScaleReadStatus.Unstable);
  if (text[3] === 'F') return failed(ScaleReadStatus.Overload);
  const weight = readDecimal(text.slice(4, 10));
  if (weight === null) return failed(ScaleReadStatus.Format);
  return {
    status: ScaleReadStatus.Ok,
    weight: text[3] === '-' && weight !== 0 ? -weight : weight,
    unit: text.slice(10, 12).trim(),
  };
}

async function performAp1Read(link: ScaleSerialLink): Promise<ScaleReadResult> {
  await link.flush();
  await link.write(Uint8Array.of(ENQ));
  const answer = await link.read(1, READY_TIMEOUT);
  if (answer[0] !== ACK) {
    return { status: ScaleReadStatus.NotReady, ...(answer.length > 0 && { raw: describeBytes(answer) }) };
  }
  await link.write(Uint8Array.of(DC1));
  return parseAp1Frame(await link.read(AP1_FRAME_LENGTH, FRAME_TIMEOUT));
}

const wait = (milliseconds: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** One weight; whoever puts the goods down gets some seconds until the scale is steady. */
export async function performAp1ReadWithRetry(link: ScaleSerialLink): Promise<ScaleReadResult> {
  const until = Date.now() + RETRY_WINDOW;
  for (let attempt = 1; ; attempt += 1) {
    const result = await performAp1Read(link);
    const isWorthAnother = attempt < LEAST_ATTEMPTS || (Date.now() < until && attempt < MOST_ATTEMPTS);
    if (result.status !== ScaleReadStatus.Unstable || !isWorthAnother) return result;
    await wait(RETRY_DELAY);
  }
}
