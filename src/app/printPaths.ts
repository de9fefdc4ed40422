import { whileTerminalRests } from '@/features/cardPayments/whileTerminalRests';
import { printAtOtherPos } from '@/features/printing/otherPos/send';
import { printToBluetoothPrinter } from '@/features/printing/queue/bluetoothPrinter';
import { printToBuiltInPrinter } from '@/features/printing/queue/builtInPrinter';
import { printToComPrinter } from '@/features/printing/queue/comPrinter';
import { printToDrvPrinter } from '@/features/printing/queue/driverPrinter';
import { printToNetworkPrinter } from '@/features/printing/queue/networkPrinter';
import { printPicture } from '@/features/printing/queue/picturePrinter';
import type { PrintPaths } from '@/features/printing/queue/printQueue';
import { printOnAshburn } from '@/features/terminals/ashburn/papers';
import { printOnCloudTerminal } from '@/features/terminals/cloud/papers';
import { printOnTerminal } from '@/features/terminals/ecr/print';
import { printOnNets } from '@/features/terminals/nets/papers';
import { printOnVoicecom } from '@/features/terminals/voicecom/papers';

/** How each kind of printer is reached. A paper for one that isn't here fails, and the user hears of it. */
export const printPaths: PrintPaths = {
  network: printToNetworkPrinter,
  builtIn: printToBuiltInPrinter,
  bluetooth: printToBluetoothPrinter,
  serial: printToComPrinter,
  driver: printToDrvPrinter,
  picture: printPicture,
  otherCashpoint: printAtOtherPos,
  ingenico: whileTerminalRests(printOnTerminal),
  topwise: whileTerminalRests(printOnNets),
  voicecom: whileTerminalRests(printOnVoicecom),
  ashburn: whileTerminalRests(printOnAshburn),
  adyen: whileTerminalRests(printOnCloudTerminal),
};
