import type { HostApi } from '../../../desktop/bridge/hostApi';
import type { SecondaryScreen } from '../../../desktop/bridge/records';

type Host = Pick<HostApi['secondaryDisplay'], 'openWindow' | 'closeWindow'>;

/** Opens and closes the guest's window as screens come and go, and as the shop wants it. */
export class DisplayWindow {
  private screens: readonly SecondaryScreen[] = [];
  private isOn = false;
  private isOpen = false;
  private isAsking = false;
  private hasChanged = false;

  constructor(private readonly host: Host) {}

  setScreens(screens: readonly SecondaryScreen[]): void {
    // With any screen that goes the host closes the window, whichever it stood on.
    const isOneGone = this.screens.some(({ id }) => !screens.some((screen) => screen.id === id));
    if (isOneGone) this.isOpen = false;
    this.screens = screens;
    this.judge();
  }

  setOn(isOn: boolean): void {
    if (isOn === this.isOn) return;
    this.isOn = isOn;
    this.judge();
  }

  private judge(): void {
    this.hasChanged = true;
    if (this.isAsking) return;
    const [first] = this.screens;
    if (this.isOn && first) {
      if (!this.isOpen) void this.open(first.id);
    } else if (this.isOpen) {
      this.isOpen = false;
      this.host.closeWindow().catch((error) => console.warn('[SecondaryDisplay] Failed to close:', error));
    }
  }

  private async open(screenId: string): Promise<void> {
    this.isAsking = true;
    this.hasChanged = false;
    this.isOpen = await this.host.openWindow(screenId).catch(() => false);
    this.isAsking = false;
    // Only then: a refusal would be followed by the next request without end.
    if (this.hasChanged) this.judge();
  }
}
