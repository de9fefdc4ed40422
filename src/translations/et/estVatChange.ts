/*
 * Estonian warning for a product still on the old Estonian VAT rate of 20%.
 */
import type { FinishedTranslation } from '../key';

/**
 * mute says that the warning is hidden for now, not for good.
 */
export const estVatChange: FinishedTranslation['estVatChange'] = {
  warning:
    'Sellel tootel on veel Eesti vana käibemaksumäär 20%. Uuenda andmeid. Kui see teade ei kao, paranda määr halduskeskkonnas.',
  mute: 'Peida esialgu',
};
