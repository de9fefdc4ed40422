/*
 * Reads, mails and removes the cards that clients keep in their phones. The reads only return
 * lists, while both writes tell the user the outcome in a toaster and reject on failure, so a
 * caller needs no message of its own but must handle the rejection.
 */
import { apiError } from '@/core/api/errors';
import { fetchData, sendWrite } from '@/core/api/fetchData';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { LocalisedText } from '@/core/utils/apiTexts';
import { getApiErrorMessage } from '@/core/utils/apiTexts';
import { selectActiveWaiter } from '@/features/waiter/selectors';

/** What a card in somebody's phone stands for. */
export const WalletPassType = { loyalty: 1, gymMembership: 2, giftCard: 3 } as const;

export interface WalletPassTemplate {
  id: number;
  passType: number;
}

/** A card in a phone belongs to its owner's account there. */
export interface WalletPassBinding {
  id: number;
  templateType: number;
}

/**
 * A null answer becomes an empty list, so callers can loop over it without a check; a failed
 * request still rejects.
 */
export const getWalletPassTemplates = async (): Promise<readonly WalletPassTemplate[]> =>
  (await fetchData<WalletPassTemplate[] | null>('WalletPasses/Templates')) ?? [];

export const getWalletPassBindings = async (clientCardId: number): Promise<readonly WalletPassBinding[]> =>
  (await fetchData<WalletPassBinding[] | null>(`ClientCards/${clientCardId}/PassBindings`)) ?? [];

interface PassMail {
  clientCardId: number;
  email: string;
  languageCode: string;
  passType: number;
}

/** The user hears how it went; a failure rejects as well. */
export const sendWalletPassEmail =
  (mail: PassMail): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    try {
      await sendWrite('post', 'WalletPasses/Send', mail);
    } catch (error) {
      const texts = apiError(error)?.response?.data?.error?.messages as LocalisedText[] | undefined;
      // The reason is looked up in the active waiter's language, or in English when no waiter is
      // active.
      const reason = getApiErrorMessage(texts, selectActiveWaiter(getState())?.languageCode ?? 'en');
      // A reason from the answer is finished text, so translation is switched off for it; the
      // fallback is a key and needs translating.
      if (reason) showToaster(reason, { type: 'error', disableTranslate: true });
      else showToaster('labels.clients.sendWalletPassFail', { type: 'error' });
      // Without this the promise would resolve, and the success message below would follow the
      // error.
      throw error;
    }
    showToaster('labels.clients.sendWalletPassSuccess', { type: 'success' });
  };

export async function removeWalletPassBinding(id: number): Promise<void> {
  try {
    await sendWrite('delete', `PassBindings/${id}`);
  } catch (error) {
    showToaster('labels.clients.removeWalletPassBindingFail', { type: 'error' });
    // Passed on so that the caller doesn't treat the binding as gone.
    throw error;
  }
  showToaster('labels.clients.removeWalletPassBindingSuccess', { type: 'success' });
}
