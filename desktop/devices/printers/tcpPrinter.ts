import { connect } from 'node:net';
import { printOverTcp } from '../../../src/core/platform/printOverTcp';
import type { LinkedDevice } from '../../bridge/records';

interface Print {
  receipt: Uint8Array;
  device: LinkedDevice;
}

export async function printToTcpPrinter({ receipt, device }: Print): Promise<true> {
  const { port, ip, tcpport } = device;
  if (port !== 'TCP') throw new Error(`Unsupported port type: ${port}`);
  if (!ip || !tcpport) throw new Error('Device IP or TCP port is missing');
  await printOverTcp(connect({ host: ip, port: tcpport }), receipt);
  return true;
}
