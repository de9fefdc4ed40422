import { messageOf } from '@/core/api/errors';
import { perStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { isAdyenCardReaderDeviceAvailable, isCardReaderConnected } from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import type { PlainTranslationKey } from '@/translations/key';
import { codeOf } from '../AdyenSDKBase';
import { logAdyenSDKStep } from '../support';
import { mapFirmwareUpdateSeverity } from './firmware';
import { AdyenCardReaderManager as manager } from './module';
import type { CardReaderSlice, ReaderState } from './types';

const CARD_READER_PREPARE_DEBOUNCE_MS = 2 * 60_000;
const CARD_READER_FIRMWARE_CHECK_DEBOUNCE_MS = 30 * 60_000;

const log = (text: string, isError = false): void => logAdyenSDKStep('CardReaderActions', text, isError);

export const isAdyenCardReaderConfigured = (state: RootState): boolean =>
  isAdyenCardReaderDeviceAvailable(selectDevices(state));

const change = (fields: Partial<CardReaderSlice>) => ({ type: 'CardReader/CHANGE', fields }) as const;

/** What the user can do about a reader that doesn't answer; null where nobody knows. */
export function resolveCardReaderGuidanceKey(error: unknown): PlainTranslationKey | null {
  switch (codeOf(error)) {
    case 'AdyenSdkCardReaderBluetoothPermissionMissing':
      return 'labels.hardware.cardReaderBluetoothPermissionGuidance';
    case 'AdyenSdkCardReaderBluetoothDisabled':
      return 'labels.hardware.cardReaderBluetoothDisabledGuidance';
    case 'AdyenSdkCardReaderNotInitialized':
      return 'labels.hardware.deviceManagerSdkNotReady';
    default:
      return null;
  }
}

/** Gives what the user can do when it fails. */
export const refreshCardReaderState = (): ThunkAction<Promise<PlainTranslationKey | null>> => async (dispatch) => {
  try {
    const connectionState = await manager.getCardReaderState();
    if (connectionState) dispatch(change({ connectionState }));
    const dockState = await manager.getDockState();
    if (dockState) dispatch(change({ dockState }));
    return null;
  } catch (error) {
    log(`state refresh failed: ${messageOf(error)}`, true);
    return resolveCardReaderGuidanceKey(error);
  }
};

const refreshCardReaderFirmwareState = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const firmwareUpdateState = await manager.getFirmwareUpdateState();
  const isDocked = getState().cardReader.dockState?.state === 'Connected';
  const dockFirmwareUpdateSummary = isDocked ? await manager.getDockFirmwareUpdateSummary() : null;
  const firmwareUpdateSeverity = mapFirmwareUpdateSeverity(firmwareUpdateState, dockFirmwareUpdateSummary);
  const known = { firmwareUpdateState, dockFirmwareUpdateSummary, firmwareUpdateSeverity };
  const isOver = firmwareUpdateSeverity === 'none' ? { firmwarePromptAcknowledged: false } : {};
  dispatch(change({ ...known, lastFirmwareCheckAt: Date.now(), ...isOver }));
};

export const checkCardReaderFirmwareIfDue = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const { lastFirmwareCheckAt, connectionState } = getState().cardReader;
  if (!isAdyenCardReaderConfigured(getState()) || !isCardReaderConnected(connectionState)) return;
  if (lastFirmwareCheckAt !== null && Date.now() - lastFirmwareCheckAt < CARD_READER_FIRMWARE_CHECK_DEBOUNCE_MS) return;
  await dispatch(refreshCardReaderFirmwareState()).catch((error) => {
    log(`firmware check failed: ${messageOf(error)}`, true);
  });
};

const reader = perStore(() => ({ preparedAt: 0, stopListening: () => {} }));

/** Before somebody may pay: the reader takes a while to wake. Never while it charges a card. */
export const prepareAdyenCardReaderForTransaction = (): ThunkAction<Promise<void>> => async (_dispatch, getState) => {
  if (!isAdyenCardReaderConfigured(getState()) || askingForMoney().isRunning()) return;
  if (Date.now() - reader().preparedAt < CARD_READER_PREPARE_DEBOUNCE_MS) return;
  reader().preparedAt = Date.now();
  try {
    await manager.reconnectCardReader();
    await manager.prepareCardReaderForTransaction();
    log('reader prepare finished');
  } catch (error) {
    log(`reader prepare failed: ${messageOf(error)}`, true);
  }
};

/** Opens the maker's own screen for its readers. Rejects with a text for the user. */
export const launchCardReaderDeviceManager = (): ThunkAction<Promise<void>> => async (dispatch) => {
  dispatch(change({ deviceManagerOpen: true }));
  try {
    await manager.launchDeviceManager();
  } catch (error) {
    dispatch(change({ deviceManagerOpen: false }));
    throw error;
  }
};

/** The user is back from that screen. */
export const handleCardReaderAppResumed = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const { deviceManagerOpen, subscribed } = getState().cardReader;
  if (!deviceManagerOpen) return;
  dispatch(change({ deviceManagerOpen: false }));
  if (!subscribed) return;
  await dispatch(refreshCardReaderState());
  await dispatch(checkCardReaderFirmwareIfDue());
};

const heardOfReader =
  (connectionState: ReaderState): ThunkAction =>
  (dispatch, getState) => {
    const wasConnected = isCardReaderConnected(getState().cardReader.connectionState);
    dispatch(change({ connectionState }));
    if (!wasConnected && isCardReaderConnected(connectionState)) void dispatch(checkCardReaderFirmwareIfDue());
  };

/** Follows the reader as long as somebody is logged in. */
export const subscribeCardReaderState = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  if (getState().cardReader.subscribed) return;
  dispatch(change({ subscribed: true }));
  try {
    reader().stopListening = await manager.subscribeCardReaderState({
      reader: (state) => dispatch(heardOfReader(state)),
      dock: (dockState) => dispatch(change({ dockState })),
    });
  } catch (error) {
    log(`state subscription failed: ${messageOf(error)}`, true);
    dispatch(change({ subscribed: false }));
    return;
  }
  await dispatch(refreshCardReaderState());
  await dispatch(checkCardReaderFirmwareIfDue());
};

export const unsubscribeCardReaderState = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  if (!getState().cardReader.subscribed) return;
  reader().preparedAt = 0;
  reader().stopListening();
  dispatch({ type: 'CardReader/RESET' });
  await manager.unsubscribeCardReaderState().catch((error) => log(`unsubscribe failed: ${messageOf(error)}`, true));
};
