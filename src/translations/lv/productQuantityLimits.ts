/*
 * Latvian texts for limiting how much of a product is left, and for the warnings when that is not
 * enough.
 */
import type { FinishedTranslation } from '../key';

/**
 * unavailableMessage ends by asking whether to add the product anyway, while
 * unavailableModifierMessage asks nothing and points to the limits. noLimits says that no products
 * were found, not that no limit is set.
 */
export const productQuantityLimits: FinishedTranslation['productQuantityLimits'] = {
  title: 'Daudzuma ierobežojumi',
  limitedProducts: 'Ierobežotās preces',
  allProducts: 'Visas preces',
  availableQuantity: 'Atlicis',
  limit: 'Ierobežojums',
  setLimit: 'Ierobežot',
  updateLimit: 'Mainīt',
  removeLimit: 'Noņemt ierobežojumu',
  removeSelectedLimits: 'Noņemt atlasītos ierobežojumus',
  enterAvailableQuantity: 'Cik ir atlicis?',
  confirmRemoveLimit: 'Šīs preces ierobežojums tiks noņemts. Vai turpināt?',
  confirmRemoveSelectedLimits: 'Atlasīto preču ierobežojumi tiks noņemti. Vai turpināt?',
  noLimits: 'Preces nav atrastas',
  setLimitFailed: 'Neizdevās iestatīt ierobežojumu. Mēģiniet vēlreiz.',
  removeLimitFailed: 'Neizdevās noņemt ierobežojumu. Mēģiniet vēlreiz.',
  unavailableTitle: 'Vairs nepietiek',
  unavailableMessage: '%{productName}: atlicis %{available}. Vai tomēr pievienot?',
  unavailableModifierMessage: '%{productName}: atlicis %{available}. Pārbaudiet daudzuma ierobežojumus.',
  cancelAdd: 'Nepievienot',
  acknowledge: 'Labi',
};
