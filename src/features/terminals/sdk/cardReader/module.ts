import type { NativeModule } from '@/core/platform/nativeModules';
import { nativeModule } from '@/core/platform/nativeModules';
import { TerminalError, translateAdyenCardReaderError } from '../../nexo/errors';
import { codeOf } from '../AdyenSDKBase';
import { logAdyenSDKStep } from '../support';
import type { DockFirmware, DockState, FirmwareState, ReaderState } from './types';

/** What the maker's software does for a reader beside the device; states come as JSON texts. */
export interface CardReaderModule {
  launchDeviceManager: () => Promise<unknown>;
  subscribeCardReaderState: () => Promise<unknown>;
  unsubscribeCardReaderState: () => Promise<unknown>;
  getCardReaderState: () => Promise<string>;
  getDockState: () => Promise<string>;
  getFirmwareUpdateState: () => Promise<string>;
  getDockFirmwareUpdateSummary: () => Promise<string>;
  prepareCardReaderForTransaction: () => Promise<unknown>;
  reconnectCardReader: () => Promise<unknown>;
}

const TAG = 'AdyenCardReaderManager';

function parse<T>(text: string | null | undefined): T | null {
  if (!text) return null;
  try {
    return JSON.parse(text) as T;
  } catch {
    logAdyenSDKStep(TAG, `failed to parse card reader JSON snapshot: ${text}`, true);
    return null;
  }
}

/** Rejects with a text for the user. */
async function run<Name extends keyof CardReaderModule>(
  name: Name,
): Promise<Awaited<ReturnType<CardReaderModule[Name]>>> {
  const module = nativeModule('AdyenSdkModule') as NativeModule<CardReaderModule> | undefined;
  const operation = module?.operations[name];
  if (!operation) throw new TerminalError('AdyenSdkModuleMissing', translateAdyenCardReaderError('UnknownResponse'));
  try {
    return (await operation()) as Awaited<ReturnType<CardReaderModule[Name]>>;
  } catch (error) {
    const code = codeOf(error) || 'AdyenSdkCardReaderOperationFailed';
    throw new TerminalError(code, translateAdyenCardReaderError(code, error instanceof Error ? error.message : ''));
  }
}

interface Listeners {
  reader: (state: ReaderState) => void;
  dock: (state: DockState) => void;
}

/** The reader as the maker's software knows it. */
export const AdyenCardReaderManager = {
  launchDeviceManager: () => run('launchDeviceManager'),
  getCardReaderState: async () => parse<ReaderState>(await run('getCardReaderState')),
  getDockState: async () => parse<DockState>(await run('getDockState')),
  getFirmwareUpdateState: async () => parse<FirmwareState>(await run('getFirmwareUpdateState')),
  getDockFirmwareUpdateSummary: async () => parse<DockFirmware>(await run('getDockFirmwareUpdateSummary')),
  prepareCardReaderForTransaction: () => run('prepareCardReaderForTransaction'),
  reconnectCardReader: () => run('reconnectCardReader'),
  unsubscribeCardReaderState: () => run('unsubscribeCardReaderState'),

  /** Gives the function that stops listening. */
  async subscribeCardReaderState(listeners: Listeners): Promise<() => void> {
    const module = nativeModule('AdyenSdkModule');
    const hear = <T>(event: unknown, listener: (state: T) => void): (() => void) => {
      if (typeof event !== 'string' || !module) return () => {};
      return module.listen(event, ({ stateJson }: { stateJson: string }) => {
        const state = parse<T>(stateJson);
        if (state) listener(state);
      });
    };
    const stops = [
      hear(module?.constants.CARD_READER_STATE_CHANGED_EVENT, listeners.reader),
      hear(module?.constants.CARD_READER_DOCK_STATE_CHANGED_EVENT, listeners.dock),
    ];
    const stop = () => {
      for (const each of stops) each();
    };
    await run('subscribeCardReaderState').catch((error) => {
      stop();
      throw error;
    });
    return stop;
  },
};
