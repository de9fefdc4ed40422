/*
 * Arabic wording for looking up stock.
 */
import type { FinishedTranslation } from '../key';

/**
 * loadStoreStateHint quotes loadStoreState, so change both together.
 */
export const storeState: FinishedTranslation['storeState'] = {
  storeState: 'المخزون',
  loadStoreState: 'عرض المخزون',
  loadStoreStateHint: 'اضغط «عرض المخزون»',
  store: 'المستودع',
  noStoreState: 'هذا المنتج غير متوفر في أي مستودع',
};
