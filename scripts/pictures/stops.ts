import { actions } from './stops/actions';
import { bill } from './stops/bill';
import { bills } from './stops/bills';
import { clients } from './stops/clients';
import { login } from './stops/login';
import { orders } from './stops/orders';
import { payment } from './stops/payment';
import { settings } from './stops/settings';
import type { Visitor } from './visitor';

/** From wherever the last stop has ended to a screen or a dialog. */
export type Stop = (visitor: Visitor) => Promise<unknown>;

export interface Area {
  /** From a till that nobody has set up yet to where the stops begin. */
  begin: Stop;
  stops: Readonly<Record<string, Stop>>;
}

/** Each is walked through at a till of its own. */
export const areas: Readonly<Record<string, Area>> = {
  login,
  bills,
  bill,
  clients,
  payment,
  orders,
  actions,
  settings,
};
