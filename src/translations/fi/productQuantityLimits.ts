/*
 * Finnish texts for limits on how much of a product is left: listing, setting, changing and
 * removing them.
 */
import type { FinishedTranslation } from '../key';

/**
 * unavailableMessage asks whether to add the product anyway, while unavailableModifierMessage asks
 * nothing and points to the limits. Both take the product's name and the quantity left, as in
 * “Kahvi: jäljellä 2”.
 */
export const productQuantityLimits: FinishedTranslation['productQuantityLimits'] = {
  title: 'Määrärajat',
  limitedProducts: 'Rajatut tuotteet',
  allProducts: 'Kaikki tuotteet',
  availableQuantity: 'Jäljellä',
  limit: 'Raja',
  setLimit: 'Aseta raja',
  updateLimit: 'Muuta rajaa',
  removeLimit: 'Poista raja',
  removeSelectedLimits: 'Poista valitut rajat',
  enterAvailableQuantity: 'Paljonko on jäljellä?',
  confirmRemoveLimit: 'Tuotteen raja poistetaan. Jatketaanko?',
  confirmRemoveSelectedLimits: 'Valittujen tuotteiden rajat poistetaan. Jatketaanko?',
  noLimits: 'Tuotteita ei löytynyt',
  setLimitFailed: 'Rajaa ei voitu asettaa. Yritä uudelleen.',
  removeLimitFailed: 'Rajaa ei voitu poistaa. Yritä uudelleen.',
  unavailableTitle: 'Ei tarpeeksi jäljellä',
  unavailableMessage: '%{productName}: jäljellä %{available}. Lisätäänkö silti?',
  unavailableModifierMessage: '%{productName}: jäljellä %{available}. Tarkista määrärajat.',
  cancelAdd: 'Älä lisää',
  acknowledge: 'OK',
};
