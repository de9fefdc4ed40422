import { expect, test } from 'vitest';
import type { RootState } from '@/core/store/state';
import type { Device } from '@/features/devices/types';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { cardTerminalPrinterDriver, escPosCommands, sdkPrinterCommands } from '../escpos/commands';
import { getNumberOfReceiptsToPrint } from './copies';
import { getPrinterWithDriverFromState, shouldPromptForIpReceiptPrinterSelection } from './printerChoice';
import { getPrinterDriver } from './printerDriver';
import { fitToPrinter } from './widths';

const [RECEIPTS, SECOND, TERMINAL, TERMINAL_PRINTER, LOCAL_LINK] = [14, 79, 27, 31, 73];

interface Shop {
  models?: number[];
  config?: Record<string, number | boolean>;
}

const shop = ({ models = [], config = {} }: Shop) => {
  const entries = Object.entries(config).map(([keyword, value]) => ({
    keyword,
    ...(typeof value === 'number' ? { intValue: value } : { booleanValue: value }),
  }));
  return {
    devices: { list: models.map((deviceId) => ({ deviceId })) },
    config: { posConfig: entries, posConfigV2: Object.fromEntries(entries.map((entry) => [entry.keyword, entry])) },
  } as unknown as RootState;
};

const ingenico = { EMV_USEINGENICOPRINT: true };

/** Where a bill, a card terminal's receipt and a shift report come out. */
test.each<[Shop, (number | undefined)[]]>([
  [{ models: [RECEIPTS, TERMINAL_PRINTER] }, [TERMINAL_PRINTER, RECEIPTS, RECEIPTS]],
  [{ models: [RECEIPTS, TERMINAL_PRINTER], config: ingenico }, [TERMINAL_PRINTER, TERMINAL_PRINTER, RECEIPTS]],
  [{ models: [RECEIPTS] }, [RECEIPTS, RECEIPTS, RECEIPTS]],
  [{ models: [RECEIPTS, TERMINAL], config: ingenico }, [RECEIPTS, TERMINAL, RECEIPTS]],
  [{ models: [RECEIPTS, LOCAL_LINK], config: ingenico }, [RECEIPTS, undefined, RECEIPTS]],
  [{ models: [TERMINAL_PRINTER] }, [TERMINAL_PRINTER, TERMINAL_PRINTER, TERMINAL_PRINTER]],
  [{ models: [] }, [undefined, undefined, undefined]],
])('with %j papers come out of %j', (setup, models) => {
  const state = shop(setup);
  const choices = [[], [true], [false, true]].map((flags) => getPrinterWithDriverFromState(state, ...flags));
  expect(choices.map((choice) => choice?.printer.deviceId)).toEqual(models);
});

test('asks for a printer only where bills come out of one of several', () => {
  const asks = (...models: number[]) => shouldPromptForIpReceiptPrinterSelection(shop({ models }));
  expect([asks(RECEIPTS), asks(RECEIPTS, SECOND), asks(RECEIPTS, SECOND, TERMINAL_PRINTER)]).toEqual([
    false,
    true,
    false,
  ]);
});

test.each<[number[], Record<string, number>, number]>([
  [[1, 2], { cashPayPrintCount: 1, bankPayPrintCount: 2 }, 2],
  [[1], { cashPayPrintCount: 0 }, 0],
  [[982], { customPrintCount: 3 }, 3],
  [[3, 12], { cashPayPrintCount: 5 }, 1],
  [[], { cashPayPrintCount: 5 }, 1],
])('a bill paid by %j with %j prints %i times', (types, config, copies) => {
  const invoice = { payments: types.map((paymentType) => ({ paymentType }) as InvoicePayment) } as Invoice;
  expect(getNumberOfReceiptsToPrint(shop({ config }), invoice)).toBe(copies);
  expect(getNumberOfReceiptsToPrint(shop({ config }), invoice, true)).toBe(1);
});

test('a receipt that was built for a picture comes out as text, and loses what the printer lacks', () => {
  const drawn = ['{<8}', '{FontB}', 'Coffee', '{>6}', '4.50', '{LF}', 'a < b', '{pCut}'];
  expect(fitToPrinter(drawn, escPosCommands).join('|')).toBe('{FontB}|Coffee|  |  |4.50|{LF}|a < b|{pCut}');
  expect(fitToPrinter(drawn, cardTerminalPrinterDriver).join('|')).toBe('{FontB}|Coffee|  |  |4.50|{LF}|a < b');
});

test('each kind of printer gets the commands that it knows', () => {
  const drivers = [{ deviceId: 14, port: 'SDK' }, { deviceId: 27, port: 'TCP' }, null].map((device) =>
    getPrinterDriver(device as Device | null),
  );
  expect(drivers).toEqual([sdkPrinterCommands, cardTerminalPrinterDriver, escPosCommands]);
});
