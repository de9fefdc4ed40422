// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ZatcaStatus } from '@/features/cashpoint/types';
import { isSigningBlocked } from '@/features/eInvoicing/rules/certificate';
import { ZatcaSettingsTab } from '@/features/eInvoicing/screens/ZatcaSettingsTab';
import { PORTAL_CODE } from '../../../backoffice/routes/zatca';
import type { StartedTill } from '../testing/startTill';
import { startTill } from '../testing/startTill';

let started: StartedTill;

beforeEach(async () => {
  started = await startTill();
});
afterEach(async () => {
  cleanup();
  vi.useRealTimers();
  await started.stop();
});

const status = (fields: Partial<ZatcaStatus>): ZatcaStatus => ({
  moduleActive: true,
  posOnboardingStatus: 'onboarded',
  certExpirationUtc: null,
  invoiceClearanceEnabled: true,
  ...fields,
});

test.each([
  [{ moduleActive: false, posOnboardingStatus: 'not_onboarded' }, false],
  [{}, false],
  [{ posOnboardingStatus: 'not_onboarded' }, true],
  // Written without a "Z", and UTC all the same: noon there is noon nowhere else.
  [{ certExpirationUtc: '2026-12-31T12:00:00' }, true],
  [{ certExpirationUtc: '2026-12-31T12:10:00' }, false],
] as [Partial<ZatcaStatus>, boolean][])('with %j bills wait for the tax office: %s', (fields, isBlocked) => {
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 31, 12, 5), toFake: ['Date'] });
  expect(isSigningBlocked(status(fields))).toBe(isBlocked);
});

test('a manager registers the till with the code from the portal; a wrong one keeps what was typed', async () => {
  const { till } = started;
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 21, userRights: { SuperUserMode: true } } });
  render(
    <Provider store={till as unknown as ReduxStore}>
      <ZatcaSettingsTab />
    </Provider>,
  );
  fireEvent.click(screen.getByTestId('onboardZatca'));
  const type = (name: string, value: string) =>
    fireEvent.change(screen.getByTestId(`zatca-${name}`), { target: { value } });
  for (const name of ['model', 'identifier', 'orgName', 'vatNumber', 'branchName', 'branchAddress']) type(name, name);
  const confirm = () => screen.getByRole('button', { name: 'Confirm' }) as HTMLButtonElement;
  type('otp', '00-000');
  expect(confirm().disabled).toBe(true);
  type('otp', '000000');
  act(() => void fireEvent.click(confirm()));
  await screen.findByText(/one-time code is wrong/);
  type('otp', PORTAL_CODE);
  await vi.waitFor(() => expect(confirm().getAttribute('aria-busy')).toBeNull());
  act(() => void fireEvent.click(confirm()));
  await vi.waitFor(() => expect(till.getState().cashpoint.zatca.posOnboardingStatus).toBe('onboarded'));
});
