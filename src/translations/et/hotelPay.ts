/*
 * Estonian texts for charging an invoice to a hotel room, mostly for cases where the room account
 * and the invoice may disagree.
 */
import type { FinishedTranslation } from '../key';

/**
 * What is known about the charge decides the text. In unconfirmed it may already be on the room,
 * and trying again does not charge twice; in charged it is on the room but not yet on the invoice;
 * in notCharged and refused nothing was charged. Blurring these could make a cashier take the
 * money twice. In paidTooMuch, %{amount} is the whole room charge and %{tooMuch} the part to give
 * back: 40 charged for an invoice that fell to 30 gives back 10.
 */
export const hotelPay: FinishedTranslation['hotelPay'] = {
  title: 'Hotellimakse',
  hotel: 'Hotell',
  roomNumber: 'Toa number',
  unconfirmed:
    'Summa %{amount} kandmine toa %{room} kontole (%{guest}) jäi kinnituseta. See võib juba toa kontol olla. Vajuta „Proovi uuesti“. Teist korda seda toa kontole ei kanta.',
  charged:
    'Toa %{room} kontole (%{guest}) on kantud %{amount}, aga makset pole veel arvel. Lisamiseks vajuta „Proovi uuesti“.',
  payAnotherWayWarning:
    'Jätka ainult siis, kui oled kindel, et toa kontole midagi ei kantud. Kontrolli hotellisüsteemist. Muidu võib arve saada kaks korda makstud.',
  voidCharged: 'Summa on juba toa kontol, seega ei saa arvet tühistada. Maksa ülejäänu ja krediteeri siis arve.',
  notCharged: 'Toa kontole ei kantud midagi',
  notFound:
    'Selle arve kannet toa kontolt veel ei leitud. Kui ka hotellisüsteemis seda pole, vajuta „Maksa muul viisil“.',
  refused: 'Toa kontole ei kantud midagi: %{reason}',
  paidTooMuch:
    'Anna tagasi %{tooMuch}: toa %{room} kontole kanti %{amount} arve %{invoiceNo} eest, mis maksti ka muul viisil või läks vahepeal odavamaks',
  chargedAfterEnd:
    'Kontrolli, kas arve %{invoiceNo} maksti kaks korda: toa %{room} kontole kanti selle eest %{amount}, kuigi arve oli juba mujal suletud',
  leftOpen:
    'Kontrolli hotellisüsteemist tuba %{room}: arve %{invoiceNo} suleti mujal, aga selle eest võib ka toa kontole olla kantud %{amount}',
};
