const nothing = async (): Promise<void> => {};

/** The desktop has no Bluetooth of its own: all succeeds there, and nothing is ever found. */
export const BleManagerStub = {
  start: nothing,
  scan: nothing,
  connect: nothing,
  disconnect: nothing,
  retrieveServices: async (): Promise<object> => ({}),
  retrieveCharacteristics: nothing,
  readCharacteristic: nothing,
  writeCharacteristic: nothing,
  notifyCharacteristic: nothing,
  stopScan: nothing,
  stopMonitor: nothing,
  startNotification: nothing,
  stopNotification: nothing,
  writeWithoutResponse: nothing,
  read: nothing,
  write: nothing,
  notify: nothing,
  readDescriptor: nothing,
  writeDescriptor: nothing,
};

/** What it tells by itself. */
export interface BluetoothEvents {
  discovered: { id: string; name?: string | null; rssi?: number };
  stopScan: unknown;
}

/**
 * Devices say what each of their channels can do, some in a list and some in a record. A printer has one that can do both
 * "Notify" and "WriteWithoutResponse"; no other device is taken for one.
 */
export interface BluetoothServices {
  characteristics?: { service: string; characteristic: string; properties: object }[];
}

/** The device's address, and its channel there. */
type Channel = [address: string, service: string, characteristic: string];

/** What the till asks of a handheld's own Bluetooth. */
export interface BleManager {
  start(options?: { showAlert: boolean }): Promise<unknown>;
  /** Looks for devices that have these services, or for all, and says "stopScan" at the end. */
  scan(services: string[], seconds: number, withRepeats: boolean): Promise<unknown>;
  connect(address: string): Promise<unknown>;
  disconnect(address: string): Promise<unknown>;
  retrieveServices(address: string): Promise<BluetoothServices>;
  startNotification(...channel: Channel): Promise<unknown>;
  stopNotification(...channel: Channel): Promise<unknown>;
  /** Brings a whole paper at once: the shell cuts it into what the device takes. */
  writeWithoutResponse(...to: [...Channel, bytes: number[]]): Promise<unknown>;
  /** Gives the function that stops listening. */
  listen?<Event extends keyof BluetoothEvents>(
    event: Event,
    handler: (payload: BluetoothEvents[Event]) => void,
  ): () => void;
}

export const bleManager = (): BleManager => globalThis.tillShell?.bluetooth ?? BleManagerStub;
