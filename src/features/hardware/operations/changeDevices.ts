import { sendData, sendWrite } from '@/core/api/fetchData';
import { PosAction } from '@/core/constants/posActions';
import { incrementalLoad } from '@/core/data/incrementalLoad';
import { listOf } from '@/core/data/records';
import { addPosErrorLog } from '@/core/log/appLogger';
import { service } from '@/core/services';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { deviceFacts } from '@/features/devices/facts';
import { INGENICO_CARD_PAYMENT_TERMINAL } from '@/features/devices/rules/models';
import { isDX8000Device } from '@/features/devices/rules/paymentDevices';
import type { Device } from '@/features/devices/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import type { PlainTranslationKey } from '@/translations/key';

export const loadDevices = incrementalLoad('Devices', listOf<Device>({ deviceId: 'number' }), (data) => ({
  type: 'Devices/LOAD_SUCCESS',
  data,
}));

/** The user hears of a refusal here; who asked for the change keeps its form open. */
async function orTell<T>(request: Promise<T>, failed: PlainTranslationKey): Promise<T> {
  try {
    return await request;
  } catch (error) {
    showToaster(failed, { type: 'error' });
    throw error;
  }
}

/** The device is changed, whatever its own software makes of it. */
const inBackground = (work: Promise<unknown> | undefined): void =>
  void work?.catch((error) => addPosErrorLog(`A device did not follow its change: ${error}`));

const logDevice = (actionCode: number, device: Device): ThunkAction =>
  addLog(composeLog(actionCode, { description: JSON.stringify(device) }));

const isNetworkTerminal = ({ deviceId }: Device): boolean => deviceId === INGENICO_CARD_PAYMENT_TERMINAL;
const needsSdk = ({ deviceId }: Device): boolean => !!deviceFacts(deviceId)?.needsSdk;

export const addDevice =
  (device: Device): ThunkAction<Promise<Device>> =>
  async (dispatch) => {
    const stored = await orTell(sendData<Device>('post', 'Devices', device), 'labels.hardware.hwAddFailed');
    dispatch({ type: 'Devices/ADD_DEVICE', device: stored });
    if (isNetworkTerminal(device)) service('terminalSetParametersRequest')?.();
    dispatch(logDevice(PosAction.addHardware, device));
    showToaster('labels.hardware.hwAddSuccess', { type: 'success' });
    if (needsSdk(device)) inBackground(service('runAdyenSDKStartupLifecycle')?.());
    return device;
  };

export const updateDevice =
  (device: Device): ThunkAction<Promise<Device>> =>
  async (dispatch) => {
    await orTell(sendWrite('put', `Devices/${device.rowId}`, device), 'labels.hardware.hwUpdateFailed');
    dispatch({ type: 'Devices/UPDATE_DEVICE', device });
    if (isNetworkTerminal(device)) service('terminalSetParametersRequest')?.();
    dispatch(logDevice(PosAction.updateHardware, device));
    showToaster('labels.hardware.hwUpdateSuccess', { type: 'success' });
    return device;
  };

export const deleteDevice =
  (device: Device): ThunkAction<Promise<number | undefined>> =>
  async (dispatch, getState) => {
    const { rowId } = device;
    await orTell(sendWrite('delete', `Devices?rowId=${rowId}`), 'labels.hardware.hwDeleteFailed');
    dispatch({ type: 'Devices/DELETE_DEVICE', rowId });
    dispatch(logDevice(PosAction.deleteHardware, device));
    showToaster('labels.hardware.hwDeleteSuccess', { type: 'success' });
    if (isDX8000Device(device) && !getState().devices.list.some(isDX8000Device)) {
      await service('removeTerminalConnection')?.().catch((error) =>
        console.warn('The terminal is still bound:', error),
      );
    }
    if (needsSdk(device)) inBackground(service('wipeAdyenSDKSession')?.('device-removed'));
    return rowId;
  };

/** The card terminal on the network has moved to another address. */
export const updateIp =
  (ip: string, tcpport: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    const address = {
      cashPointId: String(selectCashpointId(state)),
      deviceId: INGENICO_CARD_PAYMENT_TERMINAL,
      ip,
      tcpport,
    };
    try {
      await sendWrite('put', 'Devices/UpdateDevice', address);
      await dispatch(loadDevices(state.dataSync.maxRowVer ?? 0));
      showToaster('labels.settings.updatingIpSuccess', { type: 'success' });
    } catch (error) {
      void addPosErrorLog(`The terminal's address was not changed: ${error}`);
      showToaster('labels.settings.updatingIpFailed', { type: 'error' });
    }
  };
