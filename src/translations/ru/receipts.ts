import type { FinishedTranslation } from '../key';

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
  cardSlip: 'Чек по карте',
  notBuilt: 'Не удалось напечатать чек %{invoiceNo}. Напечатайте его ещё раз из истории счетов.',
  testReceipt: 'Пробный чек',
  testSent: 'Пробный чек передан на принтер. Если ничего не вышло, проверьте бумагу и крышку.',
  testSentToPos: 'Пробный чек отправлен на кассу %{pos}. Если там ничего не вышло, проверьте принтер.',
  testNotPrinted:
    'Пробный чек не напечатан. Проверьте, что принтер включён, бумага есть, а подключение такое, как указано здесь.',
  notPrinted: 'Не напечатано: %{ticket}. Проверьте принтер: %{printer}.',
  pressToPrint: 'Нажмите здесь, чтобы напечатать ещё раз.',
  orderNotBuilt: 'Не удалось напечатать заказ по счёту %{invoiceNo}. Передайте его кухне сами.',
  orderNotPrinted: 'Не дошло до кухни: %{ticket}. Для «%{printer}» здесь нет принтера. Передайте кухне сами.',
  maybeThereAlready: 'Возможно, уже напечатано: не готовьте дважды',
  notThereYet: 'Ещё не дошло до кассы %{pos}: %{ticket}. Там напечатается позже.',
  orderNotThereYet: 'Ещё не дошло до кассы %{pos}: %{ticket}. Там напечатается позже, а кухне передайте сами сейчас.',
  ofOtherPos: 'Печать с другой кассы %{time}',
  otherPosNotPrinted:
    'С другой кассы пришла печать, но «%{printer}» здесь её не напечатает. Узнайте там, что это было, и проверьте принтер в настройках, раздел «Устройства».',
};
