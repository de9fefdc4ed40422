import { perStore } from '@/core/store/holder';
import type { BackOffice } from '../../backoffice/backOffice';
import { paymentSdk } from '../../backoffice/paymentSdk';
import { terminalCloud } from '../../backoffice/terminalCloud';
import type { SimulatedTime } from './time';

/** Each till takes cards by software of its own, which dies with it. Its maker knows the same guests as the cloud does. */
export function connectSdk({ tables }: BackOffice, time: SimulatedTime): void {
  const cloud = terminalCloud(tables);
  const software = perStore(() =>
    paymentSdk({
      relay: (...message) =>
        new Promise((resolve) => {
          const answer = time.here(resolve);
          void cloud.relay(...message).then((relayed) => time.later(() => answer(relayed), 5));
        }),
    }),
  );
  Object.defineProperty(globalThis, 'tillNativeModules', {
    configurable: true,
    get: () => ({ AdyenSdkModule: software().module }),
  });
}
