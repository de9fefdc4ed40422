// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

vi.hoisted(() => {
  // The platform is read when the page loads.
  Object.assign(globalThis, { handheldPlatform: 'android', handheldPlatformVersion: '33' });
});

import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { envConfig } from '@/core/constants/environment';
import type { TillStore } from '@/core/store/createTillStore';
import type { Device } from '@/features/devices/types';
import { adyenSdk } from '@/features/terminals/sdk/adyen';
import { parseAdyenSDKDeviceInfo } from '@/features/terminals/sdk/deviceInfo';
import { AdyenSoftposConfigAddress } from '@/features/terminals/sdk/softposRegions';
import { leaveTrial, testConnection } from '@/features/terminals/sdk/trial';
import { useAdyenSDKModuleStatus } from '@/features/terminals/sdk/useAdyenSDKModuleStatus';
import { connectTerminalCloud } from '../../../backoffice/demo/otherTerminals';
import type { ScriptedSdk } from '../../../backoffice/paymentSdk';
import { paymentSdk } from '../../../backoffice/paymentSdk';
import { terminalCloud } from '../../../backoffice/terminalCloud';
import { TerminalSoftware } from '../../../backoffice/terminalSoftware';
import type { Shop } from '../testing/wholeTills';
import { startShop } from '../testing/wholeTills';
import { findDeviceForm } from './deviceForms';

const TAP = 82;
const ASHBURN = 55;

let shop: Shop;
let till: TillStore;
let sdk: ScriptedSdk;

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  shop = await startShop();
  connectTerminalCloud(shop.office);
  till = await shop.workAt(1);
  sdk = paymentSdk(terminalCloud(shop.office.tables));
  vi.stubGlobal('tillNativeModules', { AdyenSdkModule: sdk.module });
});

afterEach(async () => {
  cleanup();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  await shop.stop();
});

function add(device: Device, onExitEdit: () => void): void {
  const Form = findDeviceForm(device.deviceId);
  if (!Form) throw new Error('There is no form');
  const footer = { editable: true, deletable: true, openDeleteConfirmationModal: () => {} };
  render(
    <Provider store={till as unknown as ReduxStore}>
      <Form device={device} isAdd handleBack={() => {}} onExitEdit={onExitEdit} footerButtonsRequiredProps={footer} />
    </Provider>,
  );
}

const button = (name: string) => screen.getByRole('button', { name }) as HTMLButtonElement;
const stored = () => till.getState().devices.list.find(({ deviceId }) => deviceId === TAP);

test('a device is saved once it has taken up its connection', async () => {
  const saved = vi.fn();
  add({ deviceId: TAP }, saved);
  expect(button('Confirm').disabled).toBe(true);
  await waitFor(() => expect(button('Confirm').disabled).toBe(false));
  fireEvent.click(button('Confirm'));
  await waitFor(() => expect(saved).toHaveBeenCalled());
  expect(stored()).toMatchObject({ ip: 'handheld-1', port: 'SDK' });
  expect(parseAdyenSDKDeviceInfo(stored()?.deviceInfo)).toMatchObject({
    provider: 'adyen',
    installationId: 'handheld-1',
    softposConfigAddress: AdyenSoftposConfigAddress.Test,
  });
});

test('whoever only tries another region leaves payments as they were', async () => {
  const deviceInfo = JSON.stringify({ softposConfigAddress: AdyenSoftposConfigAddress.US });
  till.dispatch({ type: 'Devices/ADD_DEVICE', device: { deviceId: TAP, ip: 'handheld-1', deviceInfo } });
  expect(await testConnection('adyen', AdyenSoftposConfigAddress.Australia)).toBe('handheld-1');
  expect(adyenSdk().softposConfigAddress).toBe(AdyenSoftposConfigAddress.Australia);
  await leaveTrial(AdyenSoftposConfigAddress.Australia);
  expect(adyenSdk().softposConfigAddress).toBe(AdyenSoftposConfigAddress.US);
  expect(sdk.calls).toContain('clearSession');
});

test('software that the platform has delivered meanwhile holds nobody back', async () => {
  const state = { installed: false, installing: true, permanentlyUnavailable: false, restartRequired: false };
  Object.assign(sdk.module.operations, { getModuleInstallState: async () => ({ ...state }) });
  const { result, rerender } = renderHook(useAdyenSDKModuleStatus, { initialProps: true });
  await waitFor(() => expect(result.current.blocked).toBe(true));
  rerender(false);
  state.installed = true;
  await act(async () => rerender(true));
  expect(result.current.blocked).toBe(false);
});

test('a terminal that the till runs on is added once it takes orders from the till', async () => {
  const software = new TerminalSoftware();
  vi.stubGlobal('tillNativeModules', software.modules);
  const saved = vi.fn();
  add({ deviceId: ASHBURN }, saved);
  fireEvent.click(button('Confirm'));
  await vi.waitFor(() => expect(till.getState().toaster.toasts.at(-1)?.message).toMatch(/cannot connect/));
  expect(saved).not.toHaveBeenCalled();
  cleanup();
  envConfig.ASHBURN_MODE_KEY = 'of its maker';
  add({ deviceId: ASHBURN }, saved);
  fireEvent.click(button('Confirm'));
  await waitFor(() => expect(saved).toHaveBeenCalled());
  envConfig.ASHBURN_MODE_KEY = '';
  expect(software.mode).toBe('ECR');
  expect(till.getState().devices.list).toContainEqual(expect.objectContaining({ deviceId: ASHBURN, port: 'SDK' }));
});
