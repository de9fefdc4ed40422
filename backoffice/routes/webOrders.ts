import type { Call, Routes } from '../call';
import { integer, record } from '../call';

export interface WebOrder {
  orderId: number;
  invoice: number;
  deliveryStatus: number;
  salepointId: number;
  [field: string]: unknown;
}

declare module '../tables' {
  interface TableRows {
    webOrders: WebOrder;
    /** Whether a delivery platform takes orders for us now, by the integrator's number. */
    integratorStatuses: { integrator: number; active: boolean };
  }
}

function ownOrders({ tables, cashpointId }: Call) {
  const salepointId = tables.get('cashpoints', cashpointId)?.salepointId;
  return tables.all('webOrders').filter((order) => order.salepointId === salepointId);
}

export const webOrderRoutes: Routes = {
  'GET SharedOrders': ownOrders,
  'GET SalePoints/IntegratorStatus': ({ tables, query }) => {
    const integrator = integer(query.get('Integrator'), 'Integrator');
    return tables.get('integratorStatuses', integrator) ?? { integrator, active: false };
  },
  'PUT SalePoints/IntegratorStatus': ({ tables, body }) => {
    const { integrator, active } = record(body);
    const number = integer(integrator, 'integrator');
    tables.put('integratorStatuses', number, { integrator: number, active: active === true });
  },
};
