import { messageOf } from '@/core/api/errors';
import { backgroundWorker } from '@/core/backgroundWorker';
import { perStore, store } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import {
  getAdyenCardReaderDevice,
  getAdyenTapToPayDevice,
  getZiinaTapToPayDevice,
} from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { READY } from './AdyenSDKBase';
import { adyenSdk, isAdyenMobileSdkEligible, isAdyenTapToPayEnabled, storeReferenceOf } from './adyen';
import { checkCardReaderFirmwareIfDue, prepareAdyenCardReaderForTransaction } from './cardReader/operations';
import { ensureAdyenSDKModuleInstalled, prefetchAdyenSDKModule } from './moduleInstall';
import { resolveAdyenSoftposConfigAddress } from './softposRegions';
import { isAdyenSDKAvailable, isPosHardwareSessionReady, logAdyenSDKStep } from './support';
import { isZiinaIntegrationActive, ziinaSdk } from './ziina';

export type SdkProvider = 'adyen' | 'ziina';

export const sdkOf = (provider: SdkProvider) => (provider === 'adyen' ? adyenSdk() : ziinaSdk());

const log = (text: string, isError = false): void => logAdyenSDKStep('AdyenSDKLifecycle', text, isError);

/** Whose software takes cards that are held to this device: of two makers it is the first with an account. */
function getConfiguredTapToPayProvider(state: RootState): SdkProvider | null {
  const devices = selectDevices(state);
  const isAdyenUsable = isAdyenTapToPayEnabled(state) && isAdyenMobileSdkEligible(state);
  if (isAdyenUsable && getAdyenTapToPayDevice(devices)) return 'adyen';
  return getZiinaTapToPayDevice(devices) ? 'ziina' : null;
}

const getConfiguredAdyenSDKProvider = (state: RootState): SdkProvider | null =>
  getConfiguredTapToPayProvider(state) ?? (getAdyenCardReaderDevice(selectDevices(state)) ? 'adyen' : null);

/** The provider whose payments could start now. */
function usableProvider(state: RootState): SdkProvider | null {
  const provider = getConfiguredAdyenSDKProvider(state);
  const isEligible = provider === 'ziina' ? isZiinaIntegrationActive : isAdyenMobileSdkEligible;
  return provider && isPosHardwareSessionReady(state) && isEligible(state) ? provider : null;
}

/** For whom payments are taken. A session made for another shop would bring the money there. */
const buildAdyenSDKSessionIdentity = (state: RootState) => ({
  provider: getConfiguredAdyenSDKProvider(state),
  cashpointId: selectCashpointId(state) ?? null,
  store: storeReferenceOf(state) || null,
  ziinaActive: state.config.ziinaStatus && isZiinaIntegrationActive(state),
});

type Identity = ReturnType<typeof buildAdyenSDKSessionIdentity>;

/** What can't be told just now, such as after a load that failed, is no change. */
const isAnother = (held: Identity, now: Identity): boolean =>
  (Object.keys(held) as (keyof Identity)[]).some((field) => now[field] !== null && now[field] !== held[field]);

const session = perStore(() => ({
  /** The one initialisation under way. */
  starting: null as Promise<string | null> | null,
  warming: null as Promise<void> | null,
  warmedUpAt: 0,
  isReady: false,
  provider: null as SdkProvider | null,
  identity: null as Identity | null,
  isWatching: false,
}));

export const isAdyenSDKSessionInitialized = (): boolean => session().isReady;

async function start(provider: SdkProvider): Promise<string | null> {
  const held = session();
  const now = store.getState();
  // To hear later that there is no such account is no change: the other maker's session would end for it.
  const identity = { ...buildAdyenSDKSessionIdentity(now), ziinaActive: isZiinaIntegrationActive(now) };
  if (provider === 'adyen') adyenSdk().setSoftposConfigAddress(resolveAdyenSoftposConfigAddress(now));
  try {
    const state = await sdkOf(provider).initialize();
    held.isReady = state === READY;
    if (held.isReady) Object.assign(held, { provider, identity });
    return state;
  } catch (error) {
    held.isReady = false;
    log(`${provider} initialize failed: ${messageOf(error)}`, true);
    return null;
  }
}

/** Gives the state of the software; one at a time, whoever asks. */
export function initializeAdyenSDK(provider: SdkProvider): Promise<string | null> {
  const held = session();
  held.starting ??= start(provider).finally(() => {
    held.starting = null;
  });
  return held.starting;
}

function warmUp(provider: SdkProvider): Promise<void> {
  const held = session();
  held.warming ??= sdkOf(provider)
    .warmUp()
    .then(() => {
      held.warmedUpAt = Date.now();
    })
    .finally(() => {
      held.warming = null;
    });
  return held.warming;
}

const WARM_FOR = 30_000;

async function warmUpAdyenSDK(provider: SdkProvider): Promise<void> {
  if (Date.now() - session().warmedUpAt < WARM_FOR) return;
  await warmUp(provider).catch((error) => log(`${provider} warmUp failed (lifecycle): ${messageOf(error)}`, true));
}

/** Before the software is asked for something that somebody waits for. Rejects with the reason, for the cashier. */
export async function warmUpAdyenSDKForPayment(provider: SdkProvider): Promise<void> {
  await ensureAdyenSDKModuleInstalled();
  await warmUp(provider);
}

function followUps(): void {
  void store.dispatch(prepareAdyenCardReaderForTransaction());
  void store.dispatch(checkCardReaderFirmwareIfDue());
}

/** Nothing touches the software while it charges a card. */
const isCharging = (): boolean => askingForMoney().isRunning();

export async function runAdyenSDKStartupLifecycle(): Promise<void> {
  if (!isAdyenSDKAvailable() || isCharging()) return;
  if (getConfiguredAdyenSDKProvider(store.getState())) prefetchAdyenSDKModule();
  const provider = usableProvider(store.getState());
  if (!provider) return;
  const state = await initializeAdyenSDK(provider);
  log(`startup lifecycle for ${provider} -> ${state}`, state !== READY);
  if (state !== READY) return;
  await warmUpAdyenSDK(provider);
  followUps();
}

async function runAdyenSDKForegroundLifecycle(): Promise<void> {
  if (!isAdyenSDKAvailable() || isCharging()) return;
  if (!session().isReady) return runAdyenSDKStartupLifecycle();
  const provider = usableProvider(store.getState());
  if (!provider) return;
  await warmUpAdyenSDK(provider);
  followUps();
}

/** Each return to the device finds it ready for the next guest. */
export function ensureAdyenSDKForegroundHandler(): void {
  if (session().isWatching || !isAdyenSDKAvailable()) return;
  session().isWatching = true;
  backgroundWorker.registerForegroundHandler('adyenSDKWarmUp', () => {
    runAdyenSDKForegroundLifecycle().catch((error) => log(`foreground handler failed: ${messageOf(error)}`, true));
  });
}

/** The payment under way goes to the shop that it was begun for. */
const untilNothingIsCharged = (): Promise<void> =>
  new Promise((resolve) => {
    if (!isCharging()) return resolve();
    const stop = askingForMoney().subscribe(() => {
      if (isCharging()) return;
      stop();
      resolve();
    });
  });

async function clear(provider: SdkProvider, reason: string): Promise<void> {
  try {
    await sdkOf(provider).clearSession();
    log(`session cleared (${reason}, provider=${provider})`);
  } catch (error) {
    log(`failed to clear session (${reason}, provider=${provider}): ${messageOf(error)}`, true);
  }
}

/** Nobody takes cards for the old shop any more. */
export async function wipeAdyenSDKSession(reason: string): Promise<void> {
  if (!isAdyenSDKAvailable()) return;
  const known = session().provider ?? getConfiguredAdyenSDKProvider(store.getState());
  await untilNothingIsCharged();
  // One that is just being made would be there again afterwards.
  await session().starting;
  for (const provider of known ? [known] : (['adyen', 'ziina'] as const)) await clear(provider, reason);
  Object.assign(session(), { warmedUpAt: 0, isReady: false, provider: null, identity: null });
  adyenSdk().teardownAuthListener();
  ziinaSdk().teardownAuthListener();
}

export async function clearAndReestablishAdyenSDKSession(reason: string): Promise<void> {
  await wipeAdyenSDKSession(reason);
  await runAdyenSDKStartupLifecycle();
}

/** Gives whether the device now works for another shop than its session was made for. */
export async function handleAdyenSDKIdentityChange(): Promise<boolean> {
  const { identity } = session();
  if (!identity || !isAnother(identity, buildAdyenSDKSessionIdentity(store.getState()))) return false;
  log('session identity changed');
  await clearAndReestablishAdyenSDKSession('store-changed');
  return true;
}

export async function runAdyenSDKInitAfterDataSync(): Promise<void> {
  if (!isAdyenSDKAvailable() || isCharging()) return;
  if (!(await handleAdyenSDKIdentityChange())) await runAdyenSDKStartupLifecycle();
}
