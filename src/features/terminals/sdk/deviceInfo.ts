import type { TransactionUiFormState } from './transactionUi';

/** What is kept of a device that takes cards with software of its maker. What else stands there stays. */
export interface AdyenSDKDeviceInfo {
  provider?: 'adyen' | 'ziina';
  installationId?: string;
  softposConfigAddress?: string;
  transactionUi?: Partial<TransactionUiFormState>;
  lastReaderSerial?: string;
  lastReaderModel?: string;
}

/** Empty for a text that holds no record. */
export function parseAdyenSDKDeviceInfo(text = ''): AdyenSDKDeviceInfo {
  try {
    const value: unknown = JSON.parse(text || '{}');
    return typeof value === 'object' && value !== null && !Array.isArray(value) ? value : {};
  } catch {
    return {};
  }
}
