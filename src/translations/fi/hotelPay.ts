/*
 * Finnish texts for charging an invoice to a hotel room, many of them for cases where the hotel's
 * charge and the invoice's payment don't agree. They tell the user whether the room may already
 * have been charged, since paying again by other means could settle the invoice twice.
 */
import type { FinishedTranslation } from '../key';

/**
 * unconfirmed means that the charge may have gone through, charged that it did but isn't on the
 * invoice yet; both send the user to retry. notCharged and refused are for a room that was not
 * charged.
 */
export const hotelPay: FinishedTranslation['hotelPay'] = {
  title: 'Huonelasku',
  hotel: 'Hotelli',
  roomNumber: 'Huoneen numero',
  unconfirmed:
    'Veloituksesta %{amount} huoneelta %{room} (%{guest}) ei saatu vahvistusta. Huoneelta on ehkä jo veloitettu. Paina ”Yritä uudelleen”. Huoneelta ei veloiteta kahdesti.',
  charged:
    'Huoneelta %{room} (%{guest}) veloitettiin %{amount}, mutta maksu ei ole vielä laskulla. Lisää se painamalla ”Yritä uudelleen”.',
  payAnotherWayWarning:
    'Jatka vain, jos olet varma, ettei huoneelta veloitettu. Tarkista se hotellijärjestelmästä. Muuten lasku saattaa tulla maksetuksi kahdesti.',
  voidCharged:
    'Laskun summaa on jo veloitettu huoneelta, joten laskua ei voi mitätöidä. Maksa loput ja hyvitä lasku sitten.',
  notCharged: 'Huoneelta ei veloitettu',
  notFound:
    'Tälle laskulle ei vielä löytynyt veloitusta. Jos sitä ei näy hotellijärjestelmässäkään, paina ”Maksa muulla tavalla”.',
  refused: 'Huoneelta ei veloitettu: %{reason}',
  paidTooMuch:
    'Anna takaisin %{tooMuch}: huoneelta %{room} veloitettiin %{amount} laskusta %{invoiceNo}, joka maksettiin myös muulla tavalla tai halpeni sillä välin',
  chargedAfterEnd:
    'Tarkista, maksettiinko lasku %{invoiceNo} kahdesti: huoneelta %{room} veloitettiin siitä %{amount}, vaikka se oli jo suljettu muualla',
  leftOpen:
    'Tarkista huone %{room} hotellijärjestelmästä: lasku %{invoiceNo} suljettiin muualla, ja siitä on ehkä veloitettu %{amount} myös huoneelta',
};
