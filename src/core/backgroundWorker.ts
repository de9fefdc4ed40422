/*
 * Turns app state changes into work on the bills. Leaving the active state frees the open bill at
 * the hub and sends the unsent ones; coming back stops the background work, takes the bill again
 * and, if the till counts as offline, fetches the bills. Changes run through appStateChanged,
 * which compares each with the last one it accepted, does the worker's own step and then tells the
 * subscribers. Services are looked up at the moment of use, so they must be provided before the
 * first change that needs them.
 */
import { askAlive } from './api/isAlive';
import { emit } from './hub/socket';
import { addPosLog } from './log/appLogger';
import type { AppState, AppStateSource } from './platform/appState';
import { appStateSource } from './platform/appState';
import { backgroundExecution } from './platform/backgroundExecution';
import { platformName } from './platform/platform';
import { service } from './services';
import type { Store } from './store/holder';
import { store } from './store/holder';
import type { ThunkAction } from './store/thunk';
import type { TimerId } from './utils/clock';

declare module '@/core/services' {
  interface Services {
    loadInvoices: () => ThunkAction<Promise<unknown>>;
    /** Sends the bills that the back office doesn't have yet. */
    sendPendingInvoices: () => ThunkAction<Promise<unknown>>;
    /**
     * While true, going to the background neither frees the open bill nor sends any.
     */
    isCardPaymentActive: () => boolean;
  }
}

/**
 * Milliseconds. The worker ends its task itself, because iOS may terminate an app whose background
 * task outlasts the time it is given.
 */
const IOS_TASK_LIMIT = 25_000;
/**
 * Milliseconds; a return within them clears the timer, so a short glance elsewhere sends nothing.
 */
const ANDROID_DELAY = 1000;

type Callbacks<A extends unknown[]> = Map<string, (...args: A) => void>;

/** One that throws keeps none of the others from being called. */
function callEach<A extends unknown[]>(callbacks: Callbacks<A>, complaint: string, ...args: A): void {
  for (const [key, callback] of callbacks) {
    try {
      callback(...args);
    } catch (error) {
      console.error(`${complaint}: ${key}`, error);
    }
  }
}

/** Watches a handheld go to the background and come back, and tells the hub which bill this till holds open. */
export class BackgroundWorker {
  currentlyOpenInvoice: number | null = null;
  /**
   * Called in the order in which the keys were first added; a callback may remove itself while the
   * Map is being walked.
   */
  private readonly subscriptions: Callbacks<[AppState]> = new Map();
  private readonly foregroundHandlers: Callbacks<[]> = new Map();
  /**
   * On iOS it ends the background task, on Android it starts the sending.
   */
  private timer: TimerId | null = null;
  private paused = false;
  private hasBeenActive: boolean;
  private appStateVisible: AppState;
  private readonly stopListening: () => void;

  constructor(
    private readonly store: Pick<Store, 'getState' | 'dispatch'>,
    source: AppStateSource = appStateSource,
    private readonly platform = platformName,
  ) {
    // Read before subscribing, so that the first change already has a state to be compared with.
    this.appStateVisible = source.current();
    this.hasBeenActive = this.appStateVisible === 'active';
    this.stopListening = source.subscribe((next) => this.appStateChanged(next));
  }

  /** Replaces the subscriber of that name. */
  subscribeToAppStateChange(key: string, callback: (state: AppState) => void): void {
    this.subscriptions.set(key, callback);
  }

  unsubscribeFromAppStateChange(key: string): void {
    this.subscriptions.delete(key);
  }

  registerForegroundHandler(key: string, callback: () => void): void {
    this.foregroundHandlers.set(key, callback);
  }

  unregisterForegroundHandler(key: string): void {
    this.foregroundHandlers.delete(key);
  }

  /**
   * Only remembers the bill: the hub hears of it from here at the next departure or return. Both 0
   * and undefined count as no bill.
   */
  setCurrentlyOpenedInvoice(invoiceNo?: number | null): void {
    this.currentlyOpenInvoice = invoiceNo || null;
  }

  /** A system's prompt takes the page to the background for a moment; that is no reason to leave the bill. */
  pauseWorker(): void {
    this.paused = true;
  }

  /**
   * Nothing is caught up: the next change is compared with the state from before the pause.
   */
  resumeWorker(): void {
    this.paused = false;
  }

  /**
   * Listening stops first, so that no late change starts a new timer or task after the old one is
   * gone.
   */
  closeWorker(): void {
    this.stopListening();
    this.stopBackgroundService();
  }

  /**
   * Only crossings of the active border lead to work: active to inactive is a departure, inactive
   * to background after it is merely logged. Subscribers hear of each change that isn't dropped by
   * a pause, crossing or not.
   */
  private appStateChanged(next: AppState): void {
    if (this.paused) return;
    const wasActive = this.appStateVisible === 'active';
    const isActive = next === 'active';
    if (isActive && !wasActive) {
      this.hasBeenActive = true;
      void addPosLog('BackgroundWorker: app active');
      this.cameToForeground();
    } else if (wasActive && !isActive) {
      void addPosLog(`BackgroundWorker: app ${next}`);
      this.wentToBackground();
    } else {
      void addPosLog(`BackgroundWorker: App changed state from ${this.appStateVisible} to ${next}`);
    }
    // Set after the log line above, which still needs the old state, and before the subscribers
    // run.
    this.appStateVisible = next;
    callEach(this.subscriptions, 'Could not invoke app state change to subscriber', next);
  }

  private cameToForeground(): void {
    this.stopBackgroundService();
    if (this.currentlyOpenInvoice) emit('OpenInvoice', this.currentlyOpenInvoice);
    // Not awaited: the foreground handlers run without waiting for the network, and
    // refreshInvoices catches its own failures.
    if (!this.store.getState().offline.online) void this.refreshInvoices();
    callEach(this.foregroundHandlers, 'Could not invoke foreground handler');
  }

  private async refreshInvoices(): Promise<void> {
    try {
      // When this rejects, the load isn't dispatched and the till keeps the bills it has.
      await askAlive();
      await this.store.dispatch(service('loadInvoices')());
    } catch (error) {
      console.warn('Bills not refreshed on return', error);
    }
  }

  private wentToBackground(): void {
    if (!this.hasBeenActive) {
      void addPosLog('BackgroundWorker: skipping background service start - app was never in foreground');
      return;
    }
    // Asked before both steps below, so that during a payment the bill stays taken at the hub as
    // well.
    if (service('isCardPaymentActive')()) {
      void addPosLog('BackgroundWorker: not sending invoices in the background because EMV payment is active');
      return;
    }
    if (this.currentlyOpenInvoice) emit('CloseInvoice');
    this.startBackgroundService();
  }

  /**
   * Nobody waits for the result, so a rejection ends in the log instead of going unhandled.
   */
  private sendInvoices(): void {
    this.store
      .dispatch(service('sendPendingInvoices')())
      .catch((error) => void addPosLog(`Bills not sent in the background: ${error}`));
  }

  /** A till on the counter has no background: it works on. */
  private startBackgroundService(): void {
    const execution = backgroundExecution();
    if (this.platform === 'ios') {
      // A timer left from an earlier task would otherwise end the new one too soon.
      execution.clock.clearTimeout(this.timer);
      // Begun before the sending, so that the requests fall within the time iOS grants.
      execution.beginTask();
      this.sendInvoices();
      this.timer = execution.clock.setTimeout(() => {
        this.timer = null;
        void addPosLog('BackgroundWorker: ending iOS background task before system expiration');
        execution.endTask();
      }, IOS_TASK_LIMIT);
    } else if (this.platform === 'android') {
      this.timer = execution.clock.setTimeout(() => this.sendInvoices(), ANDROID_DELAY);
    }
  }

  /**
   * Runs on each return and on closing, even if nothing was started: after a departure during a
   * card payment there is no timer, and on iOS endTask is called without a task begun here. A
   * sending that is already under way isn't cancelled.
   */
  private stopBackgroundService(): void {
    const execution = backgroundExecution();
    execution.clock.clearTimeout(this.timer);
    this.timer = null;
    if (this.platform === 'ios') execution.endTask();
  }
}

/**
 * Without a source or platform of its own it takes the defaults, and it listens from the moment
 * this module is loaded.
 */
export const backgroundWorker = new BackgroundWorker(store);
