import type { SerialDevice } from './serialDevice';

const ENQ = 0x05;
const ACK = 0x06;
const DC1 = 0x11;

/** A scale whose load changes while it is asked. */
export interface Scale {
  /** Kilograms, one after the other at each reading; the last one stays. */
  load(...weights: number[]): void;
  unit: string;
  stop(): void;
}

/** Sends what lies on it ten times a second, as scales at a counter do. */
export function streamingScale(line: SerialDevice): Scale {
  const weights = [0];
  const scale = {
    unit: 'kg',
    load: (...next: number[]) => void weights.splice(0, weights.length, ...next),
    stop: () => clearInterval(timer),
  };
  const timer = setInterval(() => {
    const [weight = 0] = weights.length > 1 ? weights.splice(0, 1) : weights;
    line.send(`${weight.toFixed(3).padStart(8)} ${scale.unit}\r\n`);
  }, 100);
  return scale;
}

/** Answers when it is asked, and says whether the load has come to rest. */
export function askedScale(line: SerialDevice): Scale {
  const weights = [0];
  const scale = {
    unit: 'kg',
    load: (...next: number[]) => void weights.splice(0, weights.length, ...next),
    stop: () => {},
  };
  const frame = (): Uint8Array => {
    const isSteady = weights.length === 1;
    const [weight = 0] = isSteady ? weights : weights.splice(0, 1);
    const sign = weight < 0 ? '-' : ' ';
    const number = Math.abs(weight).toFixed(3).padStart(6);
    const bytes = Buffer.from(`\x01\x02${isSteady ? 'S' : 'U'}${sign}${number}${scale.unit.padStart(2)}\0\x03\x04`);
    bytes[12] = bytes.subarray(2, 12).reduce((sum, byte) => sum ^ byte, 0);
    return bytes;
  };
  line.onData((bytes) => {
    if (bytes[0] === ENQ) line.send(Uint8Array.of(ACK));
    if (bytes[0] === DC1) line.send(frame());
  });
  return scale;
}
