import { messageOf } from '@/core/api/errors';
import type { NativeModule } from '@/core/platform/nativeModules';
import { store } from '@/core/store/holder';
import type { TerminalError } from '../nexo/errors';
import type { NexoRequest } from '../nexo/requests';
import type { AuthenticationRequest } from './authentication';
import { answerAuthentication } from './authentication';
import { isAdyenSDKPlatformSupported, logAdyenSDKStep } from './support';

/** What the software gives back: the terminal's answer as a text, plain or packed. */
export interface NativeResult {
  success: boolean;
  transactionResponse?: string;
}

/** What the payment software of a device can do. */
export interface PaymentSdk {
  isSdkSupported: () => Promise<boolean>;
  initialize: () => Promise<string>;
  warmUp: () => Promise<unknown>;
  clearSession: () => Promise<unknown>;
  getInstallationId: () => Promise<string>;
  performTransaction: (request: string, screen: string, paymentInterface: string) => Promise<NativeResult>;
  performReversal: (request: string) => Promise<NativeResult>;
  performDiagnosis: (request: string) => Promise<NativeResult>;
  getTransactionStatus: (request: string) => Promise<NativeResult>;
  completeAuthentication: (requestId: string, sdkData: string) => Promise<unknown>;
  failAuthentication: (requestId: string, message: string) => Promise<unknown>;
}

export const READY = 'SuccessfulInitialization';

/** How the guest's card is read. */
export type PaymentInterface = 'tapToPay' | 'cardReader';

/** The payment software of one maker, on this device. What it can't do here it refuses with a text for the user. */
export abstract class AdyenSDKBase {
  /** By this the maker knows the device; empty until it told. */
  lastInstallationId = '';
  private stopAnswering: (() => void) | null = null;

  protected abstract readonly tag: string;
  protected abstract module(): NativeModule<PaymentSdk> | undefined;
  protected abstract notSupported(): TerminalError;
  protected abstract moduleMissing(): TerminalError;
  /** Has the back office exchange the token for what the software needs to work. */
  protected abstract authenticateSession(setupToken: string): Promise<string>;

  protected log(text: string, isError = false): void {
    logAdyenSDKStep(this.tag, text, isError);
  }

  /** Throws where this device can't do it. */
  private operation<Name extends keyof PaymentSdk>(name: Name): PaymentSdk[Name] {
    if (!isAdyenSDKPlatformSupported()) throw this.notSupported();
    const run = this.module()?.operations[name];
    if (!run) throw this.moduleMissing();
    return run as PaymentSdk[Name];
  }

  async isSdkSupported(): Promise<boolean> {
    return (await this.operation('isSdkSupported')()) ?? false;
  }

  async initialize(): Promise<string> {
    const initialize = this.operation('initialize');
    this.ensureAuthListenerRegistered();
    const state = await initialize();
    this.log(`initialize finished -> ${state}`);
    return state;
  }

  /** Makes the next payment start sooner. */
  async warmUp(): Promise<void> {
    const warmUp = this.operation('warmUp');
    this.ensureAuthListenerRegistered();
    await warmUp();
    this.log('warmUp finished');
  }

  async clearSession(): Promise<void> {
    await this.operation('clearSession')();
    this.log('clearSession finished');
  }

  async getInstallationId(): Promise<string> {
    const read = this.operation('getInstallationId');
    this.ensureAuthListenerRegistered();
    this.lastInstallationId = (await read()) || '';
    return this.lastInstallationId;
  }

  async performTransaction(
    request: NexoRequest,
    screen: object,
    paymentInterface: PaymentInterface,
  ): Promise<NativeResult> {
    const perform = this.operation('performTransaction');
    this.ensureAuthListenerRegistered();
    this.log(`performTransaction started (paymentInterface=${paymentInterface})`);
    return perform(JSON.stringify(request), JSON.stringify(screen), paymentInterface);
  }

  /** Everything else that is asked by one message. */
  async send(
    name: 'performReversal' | 'getTransactionStatus' | 'performDiagnosis',
    request: NexoRequest,
  ): Promise<NativeResult> {
    const send = this.operation(name);
    this.ensureAuthListenerRegistered();
    const answer = await send(JSON.stringify(request));
    this.log(`${name} native callback (success=${answer.success})`);
    return answer;
  }

  /** Whenever the software wants a session, it gets one. */
  ensureAuthListenerRegistered(): void {
    const module = this.module();
    const event = module?.constants.AUTHENTICATION_REQUEST_EVENT;
    if (this.stopAnswering || !module || typeof event !== 'string') return;
    const { completeAuthentication = async () => {}, failAuthentication = async () => {} } = module.operations;
    this.stopAnswering = module.listen(event, (request: AuthenticationRequest) => {
      const authenticate = (setupToken: string) => this.authenticateSession(setupToken);
      void answerAuthentication(this.tag, request, authenticate, { completeAuthentication, failAuthentication });
    });
  }

  teardownAuthListener(): void {
    this.stopAnswering?.();
    this.stopAnswering = null;
  }

  protected state() {
    return store.getState();
  }
}

const TIMED_OUT = /timed out waiting|authentication timed out/i;

/** Whether the software gave up waiting, by what it throws. */
export const hasTimedOut = (error: unknown): boolean =>
  codeOf(error) === 'AdyenSdkOperationTimeout' || TIMED_OUT.test(messageOf(error));

/** Native failures carry a name beside their message. */
export function codeOf(error: unknown): string {
  const code = (error as { code?: unknown } | null)?.code;
  return typeof code === 'string' ? code : '';
}
