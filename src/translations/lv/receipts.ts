/*
 * Latvian texts for sales totals, the names of printed slips, and messages about prints that
 * failed or are still on their way.
 */
import type { FinishedTranslation } from '../key';

/**
 * notPrinted sends the user to the printer, but orderNotPrinted asks to tell the kitchen in
 * person, as the cooks have not received the order. notThereYet and orderNotThereYet both say that
 * another till will print later; only the order text adds telling the kitchen now.
 * maybeThereAlready warns against cooking the same thing twice. testSent claims only that the slip
 * was sent, so it names paper and lid as things to check if nothing comes out.
 */
export const receipts: FinishedTranslation['receipts'] = {
  time: 'Laiks',
  sum: 'Summa',
  turnover: 'Apgrozījums',
  selectTempBillClients: 'Izvēlieties viesus',
  selectAllClients: 'Visi viesi',
  voidInvCount: 'Anulētie rēķini',
  voidInvSum: 'Anulētā summa',
  createTempBills: 'Drukāt priekšrēķinus',
  receiptOf: 'Čeks %{invoiceNo}',
  tempBillOf: 'Priekšrēķins %{invoiceNo}',
  orderOf: 'Pasūtījums %{invoiceNo}',
  cancelledOrderOf: 'Atcelts pasūtījums %{invoiceNo}',
  courseCallOf: 'Kārta gatavošanai %{invoiceNo}',
  queueNumberOf: 'Rindas numurs %{number}',
  giftCardsOf: 'Dāvanu kartes %{numbers}',
  discountCodesOf: 'Atlaižu kodi %{numbers}',
  cardSlip: 'Kartes čeks',
  notBuilt: 'Neizdevās izdrukāt čeku %{invoiceNo}. Izdrukājiet to vēlreiz no rēķinu vēstures.',
  testReceipt: 'Testa čeks',
  testSent: 'Testa čeks ir nosūtīts printerim. Ja nekas neiznāk, pārbaudiet papīru un vāku.',
  testSentToPos: 'Testa čeks ir ceļā uz kasi %{pos}. Ja nekas neiznāk, pārbaudiet printeri tur.',
  testNotPrinted:
    'Testa čeks nav izdrukāts. Pārbaudiet, vai printeris ir ieslēgts, vai tajā ir papīrs un vai tas ir pievienots tā, kā šeit iestatīts.',
  notPrinted: 'Nav izdrukāts: %{ticket}. Pārbaudiet printeri: %{printer}.',
  pressToPrint: 'Spiediet šeit, lai drukātu vēlreiz.',
  orderNotBuilt: 'Neizdevās izdrukāt pasūtījumu rēķinam %{invoiceNo}. Pasakiet virtuvei mutiski.',
  orderNotPrinted:
    'Virtuve nav saņēmusi: %{ticket}. Drukas vietai „%{printer}” šeit nav printera. Pasakiet virtuvei mutiski.',
  maybeThereAlready: 'Varbūt jau izdrukāts: negatavot divreiz',
  notThereYet: 'Kase %{pos} vēl nav saņēmusi: %{ticket}. Tur tas tiks izdrukāts vēlāk.',
  orderNotThereYet:
    'Tagad pasakiet virtuvei mutiski: %{ticket}. Kase %{pos} to vēl nav saņēmusi, un tur tas tiks izdrukāts vēlāk.',
  ofOtherPos: 'Izdruka no citas kases %{time}',
  otherPosNotPrinted:
    'Nav izdrukāta citas kases izdruka. Pajautājiet tur, kas tas bija, un pārbaudiet printeri „%{printer}” iestatījumu sadaļā „Ierīces”.',
};
