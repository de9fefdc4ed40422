/*
 * Finnish texts for choosing which till a device is. Taking a till already in use signs out the
 * device that holds it, so allCashpointsWarning and confirmOverride both say so and must keep that
 * warning. The two list titles take %{count}.
 */
import type { FinishedTranslation } from '../key';

export const deviceActivation: FinishedTranslation['deviceActivation'] = {
  title: 'Mikä kassa tämä on?',
  subtitle: 'Valitse se luettelosta',
  unassignedCashpoints: 'Vapaat (%{count})',
  allCashpoints: 'Kaikki (%{count})',
  assigned: 'Käytössä',
  callCentre: 'Puhelinpalvelu',
  allCashpointsWarning: 'Jos valitset käytössä olevan kassan, sen nykyinen laite kirjataan ulos',
  noCashpoints: 'Kassoja ei ole. Lisää kassa taustajärjestelmässä.',
  cashpoint: 'Kassa',
  salepoint: 'Toimipiste',
  confirmTitle: 'Käytetäänkö tätä kassaa tällä laitteella?',
  confirmContent: 'Valittu kassa:',
  cancel: 'Peruuta',
  confirm: 'Vahvista',
  confirmOverride: 'Kassa on käytössä toisella laitteella. Se kirjataan ulos.',
  failed: 'Kassaa ei voitu ottaa käyttöön. Yritä uudelleen.',
};
