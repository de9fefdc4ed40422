import { communicate } from '@/core/api/communicate';
import { apiError, messageOf } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import { nativeModule } from '@/core/platform/nativeModules';
import { perStore, store } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { precisionRound } from '@/core/utils/numbers';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import type { ZiinaStatusRecord } from '@/features/config/types';
import { hardware } from '@/translations/en/hardware';
import { translate } from '@/translations/translate';
import { TerminalError } from '../nexo/errors';
import type { PaymentSdk } from './AdyenSDKBase';
import { AdyenSDKBase } from './AdyenSDKBase';
import { isPosHardwareSessionReady, logAdyenSDKStep } from './support';

declare module '@/core/platform/nativeModules' {
  interface NativeModules {
    ZiinaSdkModule: PaymentSdk;
  }
}

const LIMIT = 90_000;

type KnownStatus = Exclude<keyof (typeof hardware)['ziinaStatus'], 'notIntegrated' | 'unknown'>;
type PlainError = Exclude<keyof (typeof hardware)['ziinaError'], 'PaymentIntentNotPayable'>;

/** Whether the company's account there takes payments. Never rejects: without an answer it doesn't. */
export const fetchZiinaStatus = (): ThunkAction<Promise<ZiinaStatusRecord | null>> => async (dispatch) => {
  // Each payment asks for it first, and no other can begin meanwhile.
  const read = async (): Promise<ZiinaStatusRecord> =>
    // Nothing is an answer, too: there is no account.
    (await fetchData<ZiinaStatusRecord | null>('Ziina/Status')) ?? { ziinaIntegrated: false };
  const ziinaStatus = await withTimeLimit(ANSWER_TIME_LIMIT, read).catch(() => null);
  dispatch({ type: 'Config/LOAD_ZIINA_STATUS', ziinaStatus });
  return ziinaStatus;
};

export const isZiinaIntegrationActive = ({ config }: RootState): boolean =>
  !!config.ziinaStatus?.ziinaIntegrated && config.ziinaStatus.ziinaStatus === 'active';

const isKnown = (status: string): status is KnownStatus =>
  status !== 'unknown' && Object.hasOwn(hardware.ziinaStatus, status);

export function getZiinaStatusMessage(record: ZiinaStatusRecord | null): string {
  if (!record?.ziinaIntegrated) return translate('labels.hardware.ziinaStatus.notIntegrated');
  const { ziinaStatus: status = '' } = record;
  if (isKnown(status)) return translate(`labels.hardware.ziinaStatus.${status}`);
  return translate('labels.hardware.ziinaStatus.unknown', { status });
}

export const ziinaError = (name: PlainError, code: string = name): TerminalError =>
  new TerminalError(code, translate(`labels.hardware.ziinaError.${name}`));

export const notActive = (): TerminalError => ziinaError('IntegrationNotActive', 'ZiinaIntegrationNotActive');

const isPlainError = (name = ''): name is PlainError =>
  name !== 'PaymentIntentNotPayable' && Object.hasOwn(hardware.ziinaError, name);

class ZiinaSDK extends AdyenSDKBase {
  protected readonly tag = 'ZiinaSDK';
  protected module = () => nativeModule('ZiinaSdkModule');
  protected notSupported = () => ziinaError('ZiinaSdkOsNotSupported');
  protected moduleMissing = () => ziinaError('UnknownResponse', 'ZiinaSdkModuleMissing');

  override async initialize(): Promise<string> {
    await store.dispatch(fetchZiinaStatus());
    if (!isZiinaIntegrationActive(this.state())) throw notActive();
    return super.initialize();
  }

  protected async authenticateSession(setupToken: string): Promise<string> {
    if (!isPosHardwareSessionReady(this.state())) throw notActive();
    if (!isZiinaIntegrationActive(this.state())) {
      showToaster('labels.hardware.ziinaError.IntegrationNotActive', { type: 'error' });
      throw notActive();
    }
    const { sdkData, installationId } = await this.requestSession(setupToken);
    if (!sdkData) throw ziinaError('UnknownResponse');
    this.lastInstallationId = installationId ?? '';
    return sdkData;
  }

  private async requestSession(setupToken: string): Promise<{ sdkData?: string; installationId?: string }> {
    try {
      const options = { timeout: LIMIT };
      const answer = await communicate<{ sdkData?: string; installationId?: string } | null>({
        url: 'Ziina/Session',
        method: 'POST',
        data: { setupToken },
        options,
      });
      return answer.data.data ?? {};
    } catch (error) {
      const { errorCode, message } = (apiError(error)?.response?.data ?? {}) as Record<string, string | undefined>;
      const text = isPlainError(errorCode) ? translate(`labels.hardware.ziinaError.${errorCode}`) : message;
      if (text) showToaster(text, { type: 'error', disableTranslate: true });
      throw error;
    }
  }
}

export const ziinaSdk = perStore(() => new ZiinaSDK());

interface PaymentIntent {
  id?: string;
  status?: string;
  latest_error?: { message?: string };
}

interface IntentOrder {
  currency: string;
  amount: number;
  allowTips: boolean;
}

const PAYABLE: readonly (string | undefined)[] = ['requires_payment_instrument', 'requires_user_action', 'pending'];

const toCurrencyBaseUnits = (amount: number, decimals = 2): number => precisionRound(amount * 10 ** decimals, 0);

/** What the back office says of a request that it refused. */
function refusalOf(error: unknown): string {
  const messages = apiError(error)?.response?.data?.error?.messages ?? [];
  const texts = messages.map(({ text }) => text).filter(Boolean);
  return texts.join('\n') || messageOf(error) || translate('labels.hardware.ziinaError.PaymentIntentFailed');
}

/** Announces a payment: the guest then pays exactly that. Gives its id; one that comes to nothing stays unpaid. */
export async function createZiinaPaymentIntent({ currency, amount, allowTips }: IntentOrder): Promise<string> {
  const data = { currency, amount: toCurrencyBaseUnits(amount), allowTips };
  const call = { url: 'Ziina/PaymentIntent', method: 'POST', data, options: { timeout: LIMIT } };
  const answer = await communicate<PaymentIntent | null>(call).catch((error) => {
    throw new TerminalError('ZiinaPaymentIntentFailed', refusalOf(error));
  });
  const { id, status = '', latest_error: reason } = answer.data.data ?? {};
  logAdyenSDKStep('ZiinaPaymentIntent', `payment intent created (id=${id}, status=${status})`);
  if (!id) throw ziinaError('PaymentIntentMissing', 'UnknownResponse');
  if (PAYABLE.includes(status)) return id;
  const text = reason?.message || translate('labels.hardware.ziinaError.PaymentIntentNotPayable', { status });
  throw new TerminalError('ZiinaPaymentIntentNotPayable', text);
}
