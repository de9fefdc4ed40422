import type { Page } from 'playwright-core';
import { actions } from './stops/actions';
import { bill } from './stops/bill';
import { bills } from './stops/bills';
import { binding } from './stops/binding';
import { clients } from './stops/clients';
import { login } from './stops/login';
import { notices } from './stops/notices';
import { orders } from './stops/orders';
import { papers } from './stops/papers';
import { payment } from './stops/payment';
import { settings } from './stops/settings';
import type { Visitor } from './visitor';

type Go<Reached> = (visitor: Visitor) => Promise<Reached>;

/** From wherever the last stop has ended to a screen or a dialog; gives the window when that is another than the till's. */
export type Stop = Go<void> | Go<Page>;

export interface Area {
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
  clients,
  payment,
  orders,
  actions,
  settings,
  papers,
  notices,
};
