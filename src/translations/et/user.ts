/*
 * Estonian texts for resetting invoices by hand.
 */
import type { FinishedTranslation } from '../key';

/**
 * manualResetContent has to keep saying that unsent changes are lost, because the user agrees to
 * the reset on that basis.
 */
export const user: FinishedTranslation['user'] = {
  manualResetTitle: 'Kas lähtestada arved?',
  manualResetContent: 'Kõik saatmata muudatused arvetel ja nende ridadel lähevad kaotsi',
  confirmManualReset: 'Jah, lähtesta',
  denyManualReset: 'Ei',
  resetButton: 'Lähtesta arved',
  resetDone: 'Arved on lähtestatud',
};
