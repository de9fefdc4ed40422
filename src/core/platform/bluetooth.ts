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

/** What a handheld's own Bluetooth does under the same names, whatever it takes and gives. */
export type BleManager = Record<keyof typeof BleManagerStub, (...given: unknown[]) => Promise<unknown>> & {
  /** Gives the function that stops listening. */
  listen?<Event extends keyof BluetoothEvents>(
    event: Event,
    handler: (payload: BluetoothEvents[Event]) => void,
  ): () => void;
};

/** Devices say what each of their channels can do, some in a list and some in a record. */
export interface BluetoothServices {
  characteristics?: { service: string; characteristic: string; properties: object }[];
}

export const bleManager = (): BleManager => globalThis.tillShell?.bluetooth ?? BleManagerStub;
