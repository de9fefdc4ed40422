import { addressIn, askLink } from './link';

/** Gives the token by which the terminal takes orders from this till; the cashier reads the code on its display. */
export async function pairPayntPaxLocalLink(ip: string, serialNumber: string, pairingCode: string): Promise<string> {
  if (!ip || !serialNumber || !pairingCode) return '';
  const query = { tid: serialNumber, pairingCode };
  const { authToken } = await askLink<{ authToken: string }>(
    { ip: addressIn(ip) },
    { method: 'GET', operation: 'pair', query },
  );
  return typeof authToken === 'string' ? authToken : '';
}
