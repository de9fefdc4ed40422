import type { Page } from 'playwright-core';
import { actions } from './stops/actions';
import { bill } from './stops/bill';
import { bills } from './stops/bills';
import { binding } from './stops/binding';
import { cardPayments } from './stops/cardPayments';
import { clientCards } from './stops/clientCards';
import { clients } from './stops/clients';
import { counter } from './stops/counter';
import { eInvoicing } from './stops/eInvoicing';
import { guestDisplay } from './stops/guestDisplay';
import { handhelds } from './stops/handhelds';
import { login } from './stops/login';
import { notices } from './stops/notices';
import { orders } from './stops/orders';
import { papers } from './stops/papers';
import { payment } from './stops/payment';
import { printers } from './stops/printers';
import { prompts } from './stops/prompts';
import { reversals } from './stops/reversals';
import { settings } from './stops/settings';
import { shiftEnd } from './stops/shiftEnd';
import { terrace } from './stops/terrace';
import type { Visitor } from './visitor';

type Go<Reached> = (visitor: Visitor) => Promise<Reached>;

/** From wherever the last stop has ended to a screen or a dialog; gives the window when that is another than the till's. */
export type Stop = Go<void> | Go<Page>;

export interface Area {
  /** On an Android tablet, whose shell brings more along than a browser. */
  isHandheld?: true;
  /** From a till that nobody has set up yet to where the stops begin. */
  begin: Stop;
  stops: Readonly<Record<string, Stop>>;
}

/** Each is walked through at a till of its own. */
export const areas: Readonly<Record<string, Area>> = {
  login,
  binding,
  bills,
  bill,
  terrace,
  counter,
  clients,
  clientCards,
  payment,
  reversals,
  orders,
  actions,
  shiftEnd,
  settings,
  papers,
  notices,
  prompts,
  printers,
  eInvoicing,
  handhelds,
  cardPayments,
  guestDisplay,
};
