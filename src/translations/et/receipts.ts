/*
 * Estonian texts for receipts and other printouts: what a printout is called, and what to tell the
 * cashier when it does not come out. Names such as receiptOf and orderOf give a wording that fits
 * the %{ticket} place in the messages.
 */
import type { FinishedTranslation } from '../key';

/**
 * Kitchen orders need stronger words than receipts, because cooks who get no order do not start on
 * it; orderNotBuilt, orderNotPrinted and orderNotThereYet therefore ask the cashier to tell the
 * kitchen. With 'Tellimus 15' as %{ticket}, the last begins 'Anna köögile kohe ise teada: Tellimus
 * 15.' It and notThereYet also say that the other POS prints later, so a reprint could give two
 * copies. maybeThereAlready warns against making the same thing twice.
 */
export const receipts: FinishedTranslation['receipts'] = {
  time: 'Aeg',
  sum: 'Summa',
  turnover: 'Käive',
  selectTempBillClients: 'Vali külalised',
  selectAllClients: 'Kõik külalised',
  voidInvCount: 'Tühistatud arveid',
  voidInvSum: 'Tühistatud summa',
  createTempBills: 'Prindi vahearved',
  receiptOf: 'Tšekk %{invoiceNo}',
  tempBillOf: 'Vahearve %{invoiceNo}',
  orderOf: 'Tellimus %{invoiceNo}',
  cancelledOrderOf: 'Tühistatud tellimus %{invoiceNo}',
  courseCallOf: 'Arve %{invoiceNo} käik',
  queueNumberOf: 'Järjekorranumber %{number}',
  giftCardsOf: 'Kinkekaardid %{numbers}',
  discountCodesOf: 'Sooduskoodid %{numbers}',
  cardSlip: 'Kaarditšekk',
  notBuilt: 'Tšekki %{invoiceNo} ei õnnestunud printida. Prindi see uuesti arvete ajaloost.',
  testReceipt: 'Proovitšekk',
  testSent: 'Proovitšekk on printeris. Kui midagi välja ei tule, kontrolli paberit ja kaant.',
  testSentToPos: 'Proovitšekk on teel kassasse %{pos}. Kui midagi välja ei tule, kontrolli sealset printerit.',
  testNotPrinted:
    'Proovitšekk jäi printimata. Kontrolli, et printer on sees, paber on olemas ja ühendus on selline, nagu siin määratud.',
  notPrinted: 'Printimata: %{ticket}. Kontrolli printerit: %{printer}.',
  pressToPrint: 'Uuesti printimiseks vajuta siia.',
  orderNotBuilt: 'Arve %{invoiceNo} tellimust ei õnnestunud printida. Anna köögile ise teada.',
  orderNotPrinted: '%{ticket} ei jõudnud kööki: köögiprinteril „%{printer}“ pole siin seadet. Anna köögile ise teada.',
  maybeThereAlready: 'Võib olla juba prinditud: ära tee topelt',
  notThereYet: '%{ticket} pole veel jõudnud kassasse %{pos}. Seal prinditakse hiljem.',
  orderNotThereYet:
    'Anna köögile kohe ise teada: %{ticket}. See pole veel jõudnud kassasse %{pos} ja prinditakse seal hiljem.',
  ofOtherPos: 'Väljatrükk teisest kassast %{time}',
  otherPosNotPrinted:
    'Printimata: väljatrükk teisest kassast. Küsi sealt, mis see oli, ja kontrolli printerit „%{printer}“: Sätted, Seadmed.',
};
