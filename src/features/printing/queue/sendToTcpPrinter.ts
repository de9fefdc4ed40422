import { addPosLog } from '@/core/log/appLogger';
import { hostApi } from '@/core/platform/hostApi';
import { printOverTcp } from '@/core/platform/printOverTcp';
import { tcpClient } from '@/core/platform/tcpClient';
import { validateLocalNetworkAccess } from '@/features/devices/operations/deviceAccess';
import type { ReceiptPicture } from '../picture/renderReceipt';
import type { PrintTarget } from '../types';
import { sendImageToEscPosTcpPrinter } from './epsonPrinter';

async function send(bytes: Uint8Array, device: PrintTarget, isStallFine: boolean): Promise<void> {
  if (hostApi) {
    if (await hostApi.hardware.printer.printToTcpPrinter(bytes, device)) return;
    throw new Error('Failed to print receipt');
  }
  const connect = tcpClient();
  if (!connect) throw new Error('This device has no way to network printers');
  await printOverTcp(connect({ host: device.ip ?? '', port: device.tcpport ?? 0 }), bytes, isStallFine);
}

/**
 * Brings the bytes of a receipt to a printer on the shop's network. `isStallFine`: on a handheld a printer that stops
 * reading in the middle counts as printing.
 */
export async function sendReceiptToTcpPrinter(
  bytes: Uint8Array,
  device: PrintTarget,
  isStallFine = true,
): Promise<void> {
  if (!device.ip || !device.tcpport) throw new Error('Unable to send receipt to tcp printer, ip or port missing');
  if (!(await validateLocalNetworkAccess())) {
    void addPosLog('Local network access permission is not allowed, cannot connect to printer.');
    throw new Error('MissingLocalNetworkAccessPermission');
  }
  try {
    await send(bytes, device, isStallFine);
    void addPosLog(`IP Printer (${device.ip}:${device.tcpport}) successfully printed receipt`);
  } catch (error) {
    const text = error instanceof Error ? error.message : String(error);
    void addPosLog(`IP Printer (${device.ip}:${device.tcpport}) gave error: ${text}`);
    throw new Error(text === 'timeout' ? 'Connection timeout' : text);
  }
}

/** The printer's service for pictures is granted a minute, and the host listens a little longer. */
export const LONGEST_PICTURE = 75_000;

/** Prints a picture through the service that Epson's network printers have for it. */
export async function sendImageToTcpPrinter(picture: ReceiptPicture, { ip }: PrintTarget): Promise<void> {
  if (!hostApi) return sendImageToEscPosTcpPrinter(picture, ip ?? '');
  const { data: imageBase64, width, height } = picture;
  await hostApi.hardware.printer.printImageToEposPrinter({ ip: ip ?? '', imageBase64, width, height });
}
