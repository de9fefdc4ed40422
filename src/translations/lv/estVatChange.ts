/*
 * Latvian warning about a product still on the old Estonian VAT rate of 20%, with a caption to
 * hide it for now.
 */
import type { FinishedTranslation } from '../key';

export const estVatChange: FinishedTranslation['estVatChange'] = {
  warning:
    'Šai precei vēl ir vecā Igaunijas PVN likme 20%. Atjauniniet datus. Ja šis paziņojums nepazūd, labojiet likmi pārvaldības vidē.',
  mute: 'Pagaidām paslēpt',
};
