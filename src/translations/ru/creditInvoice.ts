/*
 * Russian texts for crediting an invoice: why a credit is refused, which rows and reasons to
 * choose, and how money goes back to a card. `Texts.t` fills the %{...} names from the values
 * passed with the key, so a name spelled otherwise here would show as [missing "%{invoiceNo}"
 * value] on the screen.
 */
import type { FinishedTranslation } from '../key';

/**
 * `reversalUnclear` is kept apart from the failed reversal, since only the failure offers another
 * way to pay back.
 */
export const creditInvoice: FinishedTranslation['creditInvoice'] = {
  creditInvoiceTitle: 'Возвратный счёт',
  cannotCredit: 'По возвратному счёту возврат сделать нельзя',
  validationError: 'По этому счёту возврат сделать нельзя',
  salepointNotAllowed: 'Этот счёт из другой торговой точки. Оформите возврат там.',
  rowsCredited: 'По всем позициям этого счёта возврат уже сделан',
  creditedMeanwhile: 'По части позиций возврат тем временем уже сделан. Проверьте, что ещё можно вернуть.',
  unfinishedCredit: 'Сначала нужно закончить возвратный счёт %{invoiceNo}',
  needsShift: 'Возврат можно сделать только при открытой смене. Сначала откройте смену.',
  selectAll: 'Выбрать все',
  enterReturnReasonForProduct: 'Причина возврата: %{productName}',
  returnReasonQuick: 'Частые причины',
  returnReason: 'Причина возврата',
  specifyReason: 'Введите причину',
  invoiceCardPaymentReversal: 'Вернуть %{paymentSum} на карту?',
  invoiceCardPaymentReversalFailedTitle: 'Не удалось вернуть деньги на карту. Сделать возврат другим способом оплаты?',
  reversalUnclear: 'Ещё не ясно, вернулись ли деньги на карту',
  returnAmount: 'Количество к возврату',
  quickOptions: 'Быстрый выбор',
  creditLastInvoice: 'Возврат по последнему счёту',
  creditInvoice: 'Возвратный счёт',
};
