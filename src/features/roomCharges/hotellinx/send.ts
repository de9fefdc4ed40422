/*
 * Carries one finished frame to the hotel and brings the answer back. It goes through the host's
 * hardware API where there is one, otherwise over a TCP client, for which nearby addresses first
 * need access to the local network. Failures carry a flag for whether anything had been sent, and
 * `toHotellinxError` decides by it if a charge may have been made.
 */
import { hostApi } from '@/core/platform/hostApi';
import type { HotelExchange } from '@/core/platform/hotellinxExchange';
import { exchangeHotellinxMessage, HotellinxTransportError } from '@/core/platform/hotellinxExchange';
import { tcpClient } from '@/core/platform/tcpClient';
import { validateLocalNetworkAccess } from '@/features/devices/operations/deviceAccess';

/**
 * Private, loopback and link-local addresses, `.local` names, and bare names without a dot or
 * colon.
 */
const NEARBY = [
  /^(10|127)\.\d+\.\d+\.\d+$/,
  /^192\.168\.\d+\.\d+$/,
  /^169\.254\.\d+\.\d+$/,
  /^172\.(1[6-9]|2\d|3[01])\.\d+\.\d+$/,
  /^(f[cd][0-9a-f]{2}:|fe[89ab][0-9a-f]:|::1$)/,
  /\.local$/,
  /^[^.:]+$/,
];

/** Its address lies within the shop's own walls. */
const isPrivateNetworkHost = (host: string): boolean => NEARBY.some((shape) => shape.test(host.toLowerCase()));

/** Hands a frame over and gives the hotel's answer; rejects with a `HotellinxTransportError`, unless the host itself fails. */
export async function sendHotellinxMessage(request: HotelExchange, isCloud: boolean): Promise<string> {
  if (hostApi) {
    const reply = await hostApi.hardware.hotellinx.exchange(request);
    if (reply.success) return reply.data;
    const { kind, afterSend, message } = reply.error;
    // The host reports its error as plain data; it is made a class instance again for the
    // `instanceof` check in `toHotellinxError`.
    throw new HotellinxTransportError(kind, afterSend, message);
  }
  // A hotel outside the cloud counts as nearby whatever its address looks like.
  const isNearby = !isCloud || isPrivateNetworkHost(request.host);
  if (isNearby && !(await validateLocalNetworkAccess())) {
    throw new HotellinxTransportError('connect', false, 'Local network access denied');
  }
  const connect = tcpClient();
  if (!connect) throw new HotellinxTransportError('connect', false, 'This device has no way to the hotel');
  return exchangeHotellinxMessage(request, connect);
}
