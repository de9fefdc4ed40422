/*
 * Russian warning about an outdated Estonian VAT rate; the 20% is fixed text, not a placeholder.
 */
import type { FinishedTranslation } from '../key';

export const estVatChange: FinishedTranslation['estVatChange'] = {
  warning:
    'У этого товара ещё старая эстонская ставка НДС 20%. Обновите данные. Если сообщение останется, исправьте ставку в бэк-офисе.',
  mute: 'Пока скрыть',
};
