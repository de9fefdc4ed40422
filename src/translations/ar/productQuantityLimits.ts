/*
 * Arabic wording for limits on the remaining quantity of a product: setting, changing and removing
 * them, and what is said when too little is left.
 */
import type { FinishedTranslation } from '../key';

/**
 * unavailableMessage is a question that allows adding anyway, while unavailableModifierMessage
 * just points to the limits. Both need %{productName} and %{available} spelled as in English.
 */
export const productQuantityLimits: FinishedTranslation['productQuantityLimits'] = {
  title: 'حدود الكمية',
  limitedProducts: 'المنتجات المحدودة',
  allProducts: 'كل المنتجات',
  availableQuantity: 'الكمية المتبقية',
  limit: 'الحد',
  setLimit: 'تعيين حد',
  updateLimit: 'تغيير الحد',
  removeLimit: 'إزالة الحد',
  removeSelectedLimits: 'إزالة الحدود المحددة',
  enterAvailableQuantity: 'كم بقي؟',
  confirmRemoveLimit: 'هل تريد إزالة حد هذا المنتج؟',
  confirmRemoveSelectedLimits: 'هل تريد إزالة حدود المنتجات المحددة؟',
  noLimits: 'لم يُعثر على منتجات',
  setLimitFailed: 'تعذّر تعيين الحد. أعد المحاولة.',
  removeLimitFailed: 'تعذّرت إزالة الحد. أعد المحاولة.',
  unavailableTitle: 'الكمية المتبقية لا تكفي',
  unavailableMessage: '%{productName}: المتبقي %{available}. هل تريد الإضافة على أي حال؟',
  unavailableModifierMessage: '%{productName}: المتبقي %{available}. تحقق من حدود الكمية.',
  cancelAdd: 'عدم الإضافة',
  acknowledge: 'حسنًا',
};
