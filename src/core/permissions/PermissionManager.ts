import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { PromiseTimeout } from '@/core/utils/promiseTimeout';
import { Turns } from '@/core/utils/turns';
import type { PermissionName } from './providers';
import { permissionProviders } from './providers';
import type { PermissionResult } from './result';
import { isSameResult, UNDETERMINED } from './result';

type Listener = (result: PermissionResult) => void;

/** What must rest while the system asks: its question takes the page to the background for a moment. */
interface Pausable {
  pauseWorker(): void;
  resumeWorker(): void;
}

export const permissionLog = (text: string): void => void addPosLog(`Permissions::${text}`);

/** Asks for the device's permissions, one question at a time. */
export class Permissions {
  private readonly turns = new Turns();
  private readonly inFlight = new Map<PermissionName, Promise<PermissionResult>>();
  private readonly statuses = new Map<PermissionName, PermissionResult>();
  private readonly listeners = new Map<PermissionName, Set<Listener>>();
  private promptDepth = 0;

  constructor(
    private readonly background: Pausable,
    private readonly taskTimeoutMs = 120_000,
  ) {}

  getCachedStatus(name: PermissionName): PermissionResult {
    return this.statuses.get(name) ?? UNDETERMINED;
  }

  isPromptVisible(): boolean {
    return this.promptDepth > 0;
  }

  async getStatus(name: PermissionName): Promise<PermissionResult> {
    try {
      return this.remember(name, await permissionProviders()[name].getStatus());
    } catch (error) {
      permissionLog(`${name} status check failed: ${messageOf(error)}`);
      return this.getCachedStatus(name);
    }
  }

  /** Who asks for the same permission meanwhile shares the answer. */
  request(name: PermissionName): Promise<PermissionResult> {
    const running = this.inFlight.get(name);
    if (running) return running;
    const run = this.ask(name)
      .catch((error) => {
        permissionLog(`${name} request failed: ${messageOf(error)}`);
        return this.getCachedStatus(name);
      })
      .finally(() => this.inFlight.delete(name));
    this.inFlight.set(name, run);
    return run;
  }

  async withPromptSession<T>(task: () => Promise<T>): Promise<T> {
    this.beginPrompt();
    try {
      return await task();
    } finally {
      this.endPrompt();
    }
  }

  /** Other questions of the system, such as the one for a USB device, wait in the same queue. */
  runExclusive<T>(_name: string, task: () => Promise<T>): Promise<T> {
    return this.enqueue(task);
  }

  subscribe(name: PermissionName, listener: Listener): () => void {
    const listeners = this.listeners.get(name) ?? new Set();
    this.listeners.set(name, listeners.add(listener));
    return () => void listeners.delete(listener);
  }

  private async ask(name: PermissionName): Promise<PermissionResult> {
    const provider = permissionProviders()[name];
    const known = this.remember(name, await provider.getStatus());
    if (known.granted || known.status === 'unavailable') return known;
    return this.remember(name, await this.enqueue(() => provider.request()));
  }

  private enqueue<T>(task: () => Promise<T>): Promise<T> {
    this.beginPrompt();
    const abandoned = `Prompt abandoned after ${this.taskTimeoutMs}ms`;
    return this.turns
      .take(() => new PromiseTimeout(task(), this.taskTimeoutMs, abandoned).promise)
      .finally(() => this.endPrompt());
  }

  private beginPrompt(): void {
    this.promptDepth += 1;
    if (this.promptDepth === 1) this.background.pauseWorker();
  }

  private endPrompt(): void {
    this.promptDepth = Math.max(0, this.promptDepth - 1);
    if (this.promptDepth === 0) this.background.resumeWorker();
  }

  private remember(name: PermissionName, result: PermissionResult): PermissionResult {
    if (isSameResult(this.statuses.get(name), result)) return result;
    this.statuses.set(name, result);
    for (const listener of this.listeners.get(name) ?? []) listener(result);
    return result;
  }
}
