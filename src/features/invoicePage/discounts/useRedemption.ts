/*
 * Sends a discount code to be redeemed for a bill and holds the text and error that the view
 * shows. `redeem` and `scan` share one guarded run: success empties the field, and a refusal
 * leaves the code there with its reason.
 */
import { useState } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { apiError, errorCodeOf } from '@/core/api/errors';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { LocalisedText } from '@/core/utils/apiTexts';
import { getApiErrorMessage } from '@/core/utils/apiTexts';
import { redeemForInvoice } from '@/features/billing/operations/discountCodes';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { en } from '@/translations/en';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';

const KNOWN = en.labels.discounts.errors;

const OFFLINE = 'labels.discounts.errors.networkConnectionMissing';

/** Why a code wasn't taken, as well as anybody can say it. */
function reasonOf(error: unknown, languageCode: string): string {
  const code = errorCodeOf(error);
  // `Object.hasOwn` leaves out inherited names such as `toString`. The cast holds because the key
  // was just found among the English texts.
  if (code && Object.hasOwn(KNOWN, code)) return translate(`labels.discounts.errors.${code}` as PlainTranslationKey);
  const texts = apiError(error)?.response?.data?.error?.messages as LocalisedText[] | undefined;
  // `||` and not `??`, so an empty message also gives way to the general one.
  return getApiErrorMessage(texts, languageCode) || translate('labels.discounts.errors.redeemDiscountCodeFailed');
}

/** A code on its way to the back office: one at a time, whoever typed or scanned it. */
export function useRedemption(invoiceNo: number) {
  const dispatch = useDispatch();
  const isOnline = useSelector((state) => state.offline.online);
  const languageCode = useSelector((state) => selectActiveWaiter(state)?.languageCode) ?? 'en';
  const { run, isRunning } = useRunGuard();
  const [text, setText] = useState('');
  const [error, setError] = useState('');
  const type = (typed: string): void => {
    setText(typed);
    setError('');
  };
  const redeem = (code = text) =>
    run(async () => {
      // Puts a scanned code into the field and drops the old error before the request starts.
      type(code);
      try {
        await dispatch(redeemForInvoice(invoiceNo, code));
        setText('');
      } catch (refusal) {
        setError(isOnline ? reasonOf(refusal, languageCode) : translate(OFFLINE));
      }
    });
  return {
    text,
    error,
    isOnline,
    isRunning,
    type,
    // Wrapped so that an event handed over by a button or field isn't taken for the code.
    redeem: () => redeem(),
    /** A camera sees a code that was refused again and again. */
    scan(code: string): void {
      // After `ABC` was refused it stays in `text` with its error, so seeing `ABC` again does
      // nothing while `XYZ` is sent.
      if (isOnline && code && !(error && code === text)) void redeem(code);
    },
  };
}
