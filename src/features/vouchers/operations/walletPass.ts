import { apiError } from '@/core/api/errors';
import { fetchData, sendWrite } from '@/core/api/fetchData';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { LocalisedText } from '@/core/utils/apiTexts';
import { getApiErrorMessage } from '@/core/utils/apiTexts';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { GiftCardRefusal } from '../rules/GiftCardRefusal';
import type { GiftCardMail, GiftCardPass } from '../types';

function reasonOf(error: unknown, state: RootState): string {
  const texts = apiError(error)?.response?.data?.error?.messages as LocalisedText[] | undefined;
  return getApiErrorMessage(texts, selectActiveWaiter(state)?.languageCode ?? 'en');
}

/** Whether a gift card can go to a phone. Rejects with what the back office says, or with an empty text. */
export const getGiftCardWalletPass =
  (voucherNo: string): ThunkAction<Promise<GiftCardPass>> =>
  async (_dispatch, getState) => {
    try {
      return await fetchData<GiftCardPass>(`WalletPasses/GiftCard/${encodeURIComponent(voucherNo)}`);
    } catch (error) {
      throw new GiftCardRefusal(reasonOf(error, getState()));
    }
  };

/** Sends a gift card to somebody's phone, by mail. The user hears how that went; a failure rejects as well. */
export const sendGiftCardWalletPass =
  ({ thirdParty, ...mail }: GiftCardMail): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const greeting = thirdParty ?? { recipientName: '', senderName: '', senderMessage: '' };
    try {
      await sendWrite('post', 'WalletPasses/SendGiftCard', { ...mail, emailToThirdParty: !!thirdParty, ...greeting });
    } catch (error) {
      const reason = reasonOf(error, getState());
      if (reason) showToaster(reason, { type: 'error', disableTranslate: true });
      else showToaster('labels.giftCards.sendGiftCardFail', { type: 'error' });
      throw error;
    }
    showToaster('labels.giftCards.sendGiftCardSuccess', { type: 'success' });
  };
