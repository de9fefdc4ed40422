import type { Translation } from '../key';

export const storeState: Translation['storeState'] = {
  storeState: 'المخزون',
  loadStoreState: 'عرض المخزون',
  loadStoreStateHint: 'اضغط «عرض المخزون»',
  store: 'المستودع',
  noStoreState: 'هذا المنتج غير متوفر في أي مستودع',
};
