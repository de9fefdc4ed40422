import type { FinishedTranslation } from '../key';

export const hotelPay: FinishedTranslation['hotelPay'] = {
  title: 'Huonelasku',
  hotel: 'Hotelli',
  roomNumber: 'Huoneen numero',
  unconfirmed:
    'Veloitusta %{amount} huoneelta %{room} (%{guest}) ei vahvistettu. Huonetta on voitu veloittaa. Paina ”Yritä uudelleen”. Huonetta ei veloiteta kahdesti.',
  charged:
    'Huoneelta %{room} (%{guest}) veloitettiin %{amount}, mutta maksu ei ole vielä laskulla. Lisää se painamalla ”Yritä uudelleen”.',
  payAnotherWayWarning:
    'Jatka vain, jos olet varma, ettei huonetta veloitettu. Tarkista se hotellijärjestelmästä. Muuten lasku voidaan maksaa kahdesti.',
  notCharged: 'Huonetta ei veloitettu',
  notFound:
    'Tälle laskulle ei vielä löytynyt veloitusta. Jos sitä ei näy hotellijärjestelmässäkään, paina ”Maksa muulla tavalla”.',
  refused: 'Huonetta ei veloitettu: %{reason}',
  paidTooMuch:
    'Huoneelta %{room} veloitettiin %{amount} laskusta %{invoiceNo}, joka maksettiin myös muulla tavalla. Anna takaisin %{tooMuch}.',
  chargedAfterEnd:
    'Huoneelta %{room} veloitettiin %{amount} laskusta %{invoiceNo}, joka oli jo suljettu muualla. Tarkista, maksettiinko se kahdesti.',
  leftOpen:
    'Lasku %{invoiceNo} suljettiin muualla, ja siitä on voitu veloittaa myös huoneelta %{room} %{amount}. Tarkista se hotellijärjestelmästä.',
};
