/*
 * Russian texts for paying from a client's bonus money, balance or card, or by bank transfer.
 */
import type { FinishedTranslation } from '../key';

/**
 * creditCardTitle means the client's balance, not a bank card. Zero counts as too little: the text
 * asks for a sum above 0.
 */
export const clientPayment: FinishedTranslation['clientPayment'] = {
  bonusTitle: 'Бонусные деньги',
  creditCardTitle: 'Баланс клиента',
  discountPayCardTitle: 'Карта клиента',
  bankTransferTitle: 'Банковский перевод',
  noClientCard: 'Сначала выберите карту клиента',
  noCompany: 'Сначала выберите бизнес-клиента',
  notEnoughBalance: 'На карте клиента не хватает денег. Доступно: %{maxSum}',
  paymentTooLarge: 'Сумма больше, чем осталось оплатить',
  paymentCantBeNegativeOrZero: 'Введите сумму больше 0',
};
