/*
 * Russian texts for receipts, preliminary bills and kitchen orders: their names, and the messages
 * about printing that failed or is late. The names ending in `Of` say which piece of paper a
 * message is about. With `invoiceNo` 12, `receiptOf` reads "Чек 12".
 */
import type { FinishedTranslation } from '../key';

/**
 * Messages about kitchen orders are separate from the others because the cooks can't wait for
 * paper: they ask the staff to tell the kitchen themselves. `orderNotThereYet` does so although
 * the ticket will print later, and `maybeThereAlready` warns against cooking the same order twice.
 */
export const receipts: FinishedTranslation['receipts'] = {
  time: 'Время',
  sum: 'Сумма',
  turnover: 'Оборот',
  selectTempBillClients: 'Отметьте гостей',
  selectAllClients: 'Все гости',
  voidInvCount: 'Аннулировано счетов',
  voidInvSum: 'Аннулировано на сумму',
  createTempBills: 'Напечатать предчеки',
  receiptOf: 'Чек %{invoiceNo}',
  tempBillOf: 'Предчек %{invoiceNo}',
  orderOf: 'Заказ %{invoiceNo}',
  cancelledOrderOf: 'Отмена заказа %{invoiceNo}',
  courseCallOf: 'Команда готовить подачу, счёт %{invoiceNo}',
  queueNumberOf: 'Номер в очереди %{number}',
  giftCardsOf: 'Подарочные карты %{numbers}',
  discountCodesOf: 'Промокоды %{numbers}',
  cardSlip: 'Чек по карте',
  notBuilt: 'Не удалось напечатать чек %{invoiceNo}. Напечатайте его ещё раз из истории счетов.',
  testReceipt: 'Пробный чек',
  testSent: 'Пробный чек передан на принтер. Если ничего не вышло, проверьте бумагу и крышку.',
  testSentToPos: 'Пробный чек отправлен на кассу %{pos}. Если там ничего не вышло, проверьте принтер.',
  testNotPrinted:
    'Пробный чек не напечатан. Проверьте, что принтер включён, что в нём есть бумага и что он подключён так, как указано здесь.',
  notPrinted: 'Не напечатано: %{ticket}. Проверьте принтер: %{printer}.',
  pressToPrint: 'Нажмите здесь, чтобы напечатать ещё раз.',
  orderNotBuilt: 'Не удалось напечатать заказ по счёту %{invoiceNo}. Сообщите кухне сами.',
  orderNotPrinted: 'Не дошло до кухни: %{ticket}. Для «%{printer}» здесь нет принтера. Сообщите кухне сами.',
  maybeThereAlready: 'Возможно, уже напечатано: не готовьте дважды',
  notThereYet: 'Ещё не дошло до кассы %{pos}: %{ticket}. Там напечатается позже.',
  orderNotThereYet:
    'Ещё не дошло до кассы %{pos}: %{ticket}. Там напечатается позже, а кухне сообщите сами прямо сейчас.',
  ofOtherPos: 'Печать с другой кассы %{time}',
  otherPosNotPrinted:
    'Другая касса прислала что-то на печать, но «%{printer}» здесь не может это напечатать. Узнайте там, что это было, и проверьте принтер в настройках, раздел «Устройства».',
};
