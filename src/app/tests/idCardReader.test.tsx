// @vitest-environment jsdom
import { act, cleanup, render, renderHook, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setHostApi } from '@/core/platform/hostApi';
import { provideService } from '@/core/services';
import { CreateClientModal } from '@/features/crm/CreateClientModal';
import { ReadClientCardModal } from '@/features/crm/reading/ReadClientCardModal';
import type { ClientOnIdCard } from '@/features/devices/readers/idCardReader';
import { readFromIdCardReader } from '@/features/devices/readers/idCardReader';
import { useIdCardReader } from '@/features/devices/readers/useIdCardReader';
import type { CardTerminal } from '@/features/terminals/cardTerminal';
import type { IdCard, IdCardReaderStatus } from '../../../desktop/bridge/records';
import type { Shop } from '../testing/smallShop';
import { closeShop, openShop } from '../testing/smallShop';

const MARI: IdCard = {
  firstName: 'MARI',
  lastName: 'MÄNNIK',
  sex: 'F',
  citizenship: 'EST',
  identificationCode: '48411050291',
  card: 'AB1',
  birthDate: null,
};

let shop: Shop;
let status: IdCardReaderStatus;
let isPluggedIn: boolean;
/** What the host tells the page. */
let tell: { card(card: IdCard): void; status(status: IdCardReaderStatus): void };

/** The company's choice, which comes with the cashpoint. */
function setIdCards(idCardReader: boolean): void {
  const assignedCashpoint = { cashpointId: 1, idCardReader };
  shop.till.dispatch({ type: 'Cashpoint/ACTIVATION_SUCCESS', data: { assignedCashpoint } as never });
}

beforeEach(() => {
  vi.useFakeTimers();
  shop = openShop();
  setIdCards(true);
  isPluggedIn = false;
  status = { readerConnected: true, cardPresent: false, readerName: 'OMNIKEY' };
  tell = { card: () => {}, status: () => {} };
  const idCardReader = {
    start: async () => (isPluggedIn ? { success: true } : { success: false, error: 'No service' }),
    getStatus: async () => ({ success: true, status }),
    readCard: async () => ({ success: true, data: MARI }),
    onCardRead: (listener: typeof tell.card) => {
      tell.card = listener;
      return () => {};
    },
    onStatusChange: (listener: typeof tell.status) => {
      tell.status = listener;
      return () => {};
    },
  };
  setHostApi({ hardware: { idCardReader } } as never);
});

afterEach(() => {
  cleanup();
  setHostApi(undefined);
  closeShop();
  vi.useRealTimers();
});

test('a screen hears of a reader that is plugged in while it is open, and of the cards in it', async () => {
  const clients: ClientOnIdCard[] = [];
  const { result } = renderHook(() => useIdCardReader({ onCardRead: (client) => clients.push(client) }));
  await act(() => vi.advanceTimersByTimeAsync(4000));
  expect(result.current.connected).toBe(false);
  isPluggedIn = true;
  await act(() => vi.advanceTimersByTimeAsync(2000));
  expect(result.current.connected).toBe(true);
  act(() => tell.card(MARI));
  expect(clients).toMatchObject([{ firstName: 'MARI', card: 'AB1', sex: 2, birthDate: null, credit: 0, phone: '' }]);
});

test('where the company has no use for it, the card stays unread, and the waiter hears why', async () => {
  await expect(readFromIdCardReader()).rejects.toThrow('ID card is not present');
  status = { ...status, cardPresent: true };
  expect(await readFromIdCardReader()).toMatchObject({ lastName: 'MÄNNIK' });
  setIdCards(false);
  await expect(readFromIdCardReader()).rejects.toThrow('not switched on');
  const onCardRead = vi.fn();
  renderHook(() => useIdCardReader({ onCardRead }));
  act(() => tell.card(MARI));
  expect(onCardRead).not.toHaveBeenCalled();
  expect(shop.till.getState().toaster.toasts.at(-1)?.message).toContain('not switched on');
});

test.each(['the reader was faster', 'the guest gives up', 'nobody waits when the reader says that it is empty'])(
  'the payment terminal is free for the next guest: %s',
  async (what) => {
    const stops: AbortSignal[] = [];
    const readIdCard = (_device: unknown, stopped: AbortSignal) => () => {
      stops.push(stopped);
      return new Promise<never>((_resolve, reject) => {
        stopped.addEventListener('abort', () => reject(new Error('cancel')));
      });
    };
    const forget = provideService('cardTerminals', { 27: { readIdCard } as unknown as CardTerminal });
    for (const deviceId of [32, 27]) {
      shop.till.dispatch({ type: 'Devices/ADD_DEVICE', device: { deviceId, rowId: deviceId } });
    }
    const { unmount } = render(
      <Provider store={shop.till as unknown as ReduxStore}>
        <ReadClientCardModal onFound={() => {}} onCancel={() => {}} />
      </Provider>,
    );
    if (what.startsWith('nobody')) unmount();
    await act(() => vi.advanceTimersByTimeAsync(100));
    if (what.startsWith('the reader')) act(() => tell.card(MARI));
    if (what.startsWith('the guest')) unmount();
    await act(() => vi.advanceTimersByTimeAsync(100));
    expect(stops.map(({ aborted }) => aborted)).toEqual(what.startsWith('nobody') ? [] : [true]);
    forget();
  },
);

test('the form of a new client is filled in by the card that is put into the reader, without a press', async () => {
  shop.till.dispatch({ type: 'Devices/ADD_DEVICE', device: { deviceId: 32 } });
  render(
    <Provider store={shop.till as unknown as ReduxStore}>
      <CreateClientModal invoiceNo={1} clientType="private" onClose={() => {}} />
    </Provider>,
  );
  act(() => tell.card(MARI));
  expect(screen.getByTestId<HTMLInputElement>('client-lastName').value).toBe('MÄNNIK');
});
