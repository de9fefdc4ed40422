import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { RefusedClient } from '@/features/clients/rules/refusedClient';
import type { ClientCard } from '@/features/clients/types';
import { isModuleActive } from '@/features/config/selectors';
import { searchAndAddCardByIdCodeOrCardNo, searchCardByWalletBarcodeValue, searchCardByWalletPassId } from './findCard';

const WALLET_PASS_PREFIX = '040';
const PASS_LENGTH = 18;

const takesOldPasses = ({ config }: RootState): boolean =>
  config.walletPassesConfig.some(({ keyword, booleanValue }) => keyword === 'EnableLegacyBarcodes' && !!booleanValue);

/** The code of a card in somebody's phone. Other codes that begin alike are goods, or cards. */
export const isWalletPass = (state: RootState, code: string): boolean =>
  code.startsWith(WALLET_PASS_PREFIX) && (code.length === PASS_LENGTH || takesOldPasses(state));

/** Whose pass it is; the user hears why there is nobody. */
export const findByWalletPass =
  (code: string): ThunkAction<Promise<ClientCard>> =>
  async (_dispatch, getState) => {
    if (!isModuleActive(getState(), ModuleId.walletPass)) {
      showToaster('labels.clients.walletPassRestrictedNoModule', { type: 'danger' });
      throw new RefusedClient('Wallet passes are not switched on');
    }
    if (code.length === PASS_LENGTH) return searchCardByWalletBarcodeValue(code);
    return searchCardByWalletPassId(Number.parseInt(code.slice(WALLET_PASS_PREFIX.length), 10));
  };

/** What a camera reads for a client: the pass in a phone, a card's number or a personal code. */
export const findByScannedCode =
  (code: string): ThunkAction<Promise<ClientCard>> =>
  async (dispatch, getState) =>
    isWalletPass(getState(), code) ? dispatch(findByWalletPass(code)) : searchAndAddCardByIdCodeOrCardNo(code);
