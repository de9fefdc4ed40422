import type { ThunkAction } from '@/core/store/thunk';
import type { Device } from '@/features/devices/types';
import { changeTerminalStatus } from '../actions';
import type { Conversation } from '../cardTerminal';
import { listenToTerminal } from './link';

/** What the terminal's codes mean for the cashier; some only together with the text around them. */
const statuses: Readonly<Record<string, (text: string) => string>> = {
  337: () => 'INSERT_PIN',
  344: () => 'CONNECTING_TO_BANK',
  350: (text) => (text.includes('EMV PIN OK') ? 'CORRECT_PIN' : 'CARD_REMOVED'),
  351: () => 'WRONG_PIN',
  500: () => 'PERFORMING_TRANSACTION',
  501: () => 'AUTHORIZATION_OK',
  600: () => 'READING_CARD',
  602: () => 'REMOVE_CARD',
  700: () => 'INSERT_CHIP_CARD',
  736: (text) => (text.includes('CLESS Cardholder verification (online PIN)') ? 'INSERT_PIN' : ''),
};

const INSERT_CARD = 'INSERT_CARD';

/** Once the guest's card is in it, the terminal can't be stopped from here. */
const mayStop = (status: string): boolean => status === INSERT_CARD;

/** Shows how far the terminal is, by what it tells on its second connection. */
export const connectToPos =
  (device: Device, tell: Conversation['tell']): ThunkAction =>
  (dispatch) => {
    const show = (status: string): void => {
      dispatch(changeTerminalStatus(status));
      tell(`labels.transaction.${status}`, mayStop(status));
    };
    show(INSERT_CARD);
    listenToTerminal(device, (text) => {
      const code = /S#(\d+)/i.exec(text)?.[1];
      if (code === undefined) return;
      if (text.includes('PIN Numeric')) dispatch({ type: 'PIN_INPUT' });
      if (text.includes('PIN Correction')) dispatch({ type: 'PIN_DELETE' });
      const status = Object.hasOwn(statuses, code) ? statuses[code]?.(text) : '';
      if (status) show(status);
    });
  };
