import type { BackOffice } from './backOffice';

export interface BoundTill {
  cashpointId: number;
  /** Gives the status and the `data` of the answer. */
  ask: (method: string, url: string, body?: unknown) => { status: number; data: unknown; errorCode?: string };
}

/** A device that was bound to a cashpoint, for tests and simulations that speak to the back office directly. */
export function bindTill(office: BackOffice, cashpointId: number, deviceId = `device-${cashpointId}`): BoundTill {
  const activationCode = office.tables.get('cashpoints', cashpointId)?.activationCode;
  let token = '';
  const ask: BoundTill['ask'] = (method, url, body) => {
    // As it would travel: nothing of the till's own records stays in our tables.
    const sent = body === undefined ? undefined : JSON.parse(JSON.stringify(body));
    const answer = office.handle({ method, url, body: sent, headers: { authorization: `Bearer ${token}` } });
    const { data, error } = (answer.body ?? {}) as { data?: unknown; error?: { code: string } };
    return { status: answer.status, data, errorCode: error?.code };
  };
  const bound = ask('POST', 'activate', { activationCode, deviceId });
  if (bound.status !== 200) throw new Error(`Cashpoint ${cashpointId} can't be bound: ${bound.errorCode}`);
  ({ token } = bound.data as { token: string });
  return { cashpointId, ask };
}
