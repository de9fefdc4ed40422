import type { FinishedTranslation } from '../key';

export const estVatChange: FinishedTranslation['estVatChange'] = {
  warning:
    'Tuotteella on vielä Viron vanha ALV-kanta 20\u00a0%. Päivitä tiedot. Jos tämä viesti ei katoa, korjaa kanta taustajärjestelmässä.',
  mute: 'Piilota toistaiseksi',
};
