/*
 * Estonian texts for limiting the quantity of a product, and for the warning when too little is
 * left.
 */
import type { FinishedTranslation } from '../key';

/**
 * unavailableMessage ends in a question, so the product can be added all the same;
 * unavailableModifierMessage asks nothing and points to the limits instead. With 2 left, both say
 * 'alles 2'. The removal questions come as a pair, one for a single product and one for the
 * selected ones.
 */
export const productQuantityLimits: FinishedTranslation['productQuantityLimits'] = {
  title: 'Koguse piirangud',
  limitedProducts: 'Piiratud tooted',
  allProducts: 'Kõik tooted',
  availableQuantity: 'Alles',
  limit: 'Piirang',
  setLimit: 'Määra piirang',
  updateLimit: 'Muuda',
  removeLimit: 'Eemalda piirang',
  removeSelectedLimits: 'Eemalda valitud piirangud',
  enterAvailableQuantity: 'Kui palju on alles?',
  confirmRemoveLimit: 'Selle toote piirang eemaldatakse. Kas jätkata?',
  confirmRemoveSelectedLimits: 'Valitud toodete piirangud eemaldatakse. Kas jätkata?',
  noLimits: 'Tooteid ei leitud',
  setLimitFailed: 'Piirangut ei õnnestunud määrata. Proovi uuesti.',
  removeLimitFailed: 'Piirangut ei õnnestunud eemaldada. Proovi uuesti.',
  unavailableTitle: 'Kogusest ei piisa',
  unavailableMessage: '%{productName}: alles %{available}. Kas lisada siiski?',
  unavailableModifierMessage: '%{productName}: alles %{available}. Kontrolli koguse piiranguid.',
  cancelAdd: 'Ära lisa',
  acknowledge: 'OK',
};
