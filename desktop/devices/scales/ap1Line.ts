import type { SerialPort } from 'serialport';
import type { ScaleSerialLink } from '../../../src/core/platform/scales/ap1';

const LOOK_EVERY = 10;

/** What arrives on an open port, byte by byte. */
export function ap1Line(port: SerialPort): ScaleSerialLink {
  let received = Buffer.alloc(0);
  port.on('data', (bytes) => {
    received = Buffer.concat([received, bytes]);
  });
  return {
    flush() {
      received = Buffer.alloc(0);
    },
    write: (bytes) =>
      new Promise((resolve, reject) => void port.write(bytes, (error) => (error ? reject(error) : resolve()))),
    async read(count, timeoutMs) {
      const until = Date.now() + timeoutMs;
      while (received.length < count && Date.now() < until) {
        await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY));
      }
      const taken = received.subarray(0, count);
      received = received.subarray(count);
      return taken;
    },
  };
}
