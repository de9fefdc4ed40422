/*
 * Arabic wording for a queue screen on which orders go from in preparation to ready and handed
 * over.
 */
import type { FinishedTranslation } from '../key';

/**
 * backToInProgress reads "not ready", the opposite of markReady.
 */
export const qds: FinishedTranslation['qds'] = {
  title: 'الانتظار',
  inProgress: 'قيد التحضير',
  readyForPickup: 'جاهز للاستلام',
  markReady: 'جاهز',
  handedOver: 'تم التسليم',
  backToInProgress: 'غير جاهز',
  noOrders: 'لا توجد طلبات',
  revert: 'تراجع',
  settings: 'إعدادات شاشة الانتظار',
  hideReadyOrdersOlderThan: 'إخفاء الطلبات الجاهزة بعد',
  configUpdateFailed: 'تعذّر حفظ الإعداد. أعد المحاولة.',
};
