/*
 * Holds the settings of this device with their defaults and changes them by path. SET_CONFIG
 * descends through nested records and rebuilds only those along the path, while the invoice page
 * layout has an action of its own. A wipe goes back to the defaults.
 */
import { InvPageLayout, SaleOrderPeriodType } from '@/core/constants/enums';
import { createReducer, withFields } from '@/core/store/reducer';
import type { LocalConfigState } from './types';

const initial: LocalConfigState = {
  id: 0,
  kitchenPrinter: { enabled: false, ip: '', port: '9100' },
  receiptPrinter: { enabled: false, ip: '', port: '9100' },
  terminal: { enabled: false, ip: '', port: '4445', printingEnabled: false },
  theme: { variant: 'light' },
  appVersion: '',
  statusBubbleVisible: false,
  configurableLayout: true,
  invoicePageLayout: InvPageLayout.equalSizes,
  enableProductScanWithCamera: false,
  cameraScanConvertUPCAToEan13: false,
  cameraScanContinuousMode: false,
  useCameraForForusAppCrm: false,
  saleOrderFilter: { periodType: SaleOrderPeriodType.byDocDate, showAccepted: false },
};

function withValueAt<S extends object>(record: S, [name, ...rest]: readonly string[], value: unknown): S {
  // An empty path names nothing to change, so the record comes back as it is.
  if (name === undefined) return record;
  // Only own fields count; an inherited name such as "constructor" would otherwise be taken for a
  // stored record.
  const held = Object.hasOwn(record, name) ? record[name as keyof S] : undefined;
  // For ['laterSetting', 'deep'] and 1, nothing is held under the first name, so the descent goes
  // on in {} and yields { deep: 1 }.
  const next = rest.length ? withValueAt((held ?? {}) as object, rest, value) : value;
  return withFields(record, { [name]: next } as Partial<S>);
}

export const localConfigReducer = createReducer<LocalConfigState>(initial, {
  SET_CONFIG: (state, { path, value }) => withValueAt(state, path, value),
  'Invoice/SET_INVOICE_PAGE_LAYOUT': (state, { payload }) => withFields(state, { invoicePageLayout: payload }),
  // This is the same object each time, so the defaults must never be changed in place.
  WIPE_localConfig: () => initial,
});
