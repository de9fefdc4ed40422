import type { NativeModule } from '@/core/platform/nativeModules';
import { JSONToBase64 } from '@/core/utils/encoding';
import type { NativeResult, PaymentSdk } from '@/features/terminals/sdk/AdyenSDKBase';
import type { TerminalCloud } from './terminalCloud';
import { INSTALLATION } from './terminalCloud';

/** Stands among the calls where the guest is done. */
export const CARD_IS_OUT = 'the card is out';

const AUTHENTICATION = 'authenticationRequest';

export interface ScriptedSdk {
  module: NativeModule<PaymentSdk>;
  /** What the till asked of it. */
  readonly calls: string[];
  /** By what it was let in. */
  readonly sessions: string[];
  /** The next payment fails with this before any card is read. */
  fails: { code: string; message: string } | null;
  /** The next payment never comes back, though the card is charged. */
  hangs: boolean;
}

/** A maker's payment software for handhelds: it charges the cards of the given cloud, and asks for a session at each start. */
export function paymentSdk(cloud: Pick<TerminalCloud, 'relay'>): ScriptedSdk {
  const handlers = new Set<(payload: never) => void>();
  const waiting = new Map<string, (isLetIn: boolean) => void>();
  const script = { calls: [] as string[], sessions: [] as string[], fails: null, hangs: false } as ScriptedSdk;
  let requests = 0;

  const authenticate = (): Promise<boolean> =>
    new Promise((resolve) => {
      requests += 1;
      waiting.set(`${requests}`, resolve);
      for (const handle of handlers) handle({ requestId: `${requests}`, setupToken: `token ${requests}` } as never);
    });

  async function ask(request: string): Promise<NativeResult> {
    const { status, body } = await cloud.relay('https://device/sync', 'POST', request);
    if (status !== 200) throw Object.assign(new Error('The connection was lost'), { code: 'AdyenSdkOperationTimeout' });
    return { success: true, transactionResponse: JSONToBase64(body) };
  }

  const operations: PaymentSdk = {
    isSdkSupported: async () => true,
    initialize: async () => ((await authenticate()) ? 'SuccessfulInitialization' : 'AuthenticationFailed'),
    warmUp: async () => {},
    clearSession: async () => {},
    getInstallationId: async () => INSTALLATION,
    async performTransaction(request) {
      const { fails, hangs } = script;
      Object.assign(script, { fails: null, hangs: false });
      if (fails) throw Object.assign(new Error(fails.message), { code: fails.code });
      const answer = ask(request).finally(() => script.calls.push(CARD_IS_OUT));
      return hangs ? new Promise(() => {}) : answer;
    },
    performReversal: ask,
    performDiagnosis: ask,
    getTransactionStatus: ask,
    async completeAuthentication(requestId, sdkData) {
      script.sessions.push(sdkData);
      waiting.get(requestId)?.(true);
    },
    failAuthentication: async (requestId) => waiting.get(requestId)?.(false),
  };
  const noted = Object.fromEntries(
    Object.entries(operations).map(([name, run]) => [
      name,
      (...args: never[]) => {
        script.calls.push(name);
        return (run as (...given: never[]) => unknown)(...args);
      },
    ]),
  );
  return Object.assign(script, {
    module: {
      constants: { SDK_BUNDLED: true, AUTHENTICATION_REQUEST_EVENT: AUTHENTICATION },
      operations: noted as unknown as PaymentSdk,
      listen(event: string, handler: (payload: never) => void) {
        if (event === AUTHENTICATION) handlers.add(handler);
        return () => void handlers.delete(handler);
      },
    },
  });
}
