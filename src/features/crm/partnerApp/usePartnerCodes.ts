/*
 * Runs the partner's thunk for a screen and turns its outcome into a toaster and a plain boolean.
 * A rejection ends in `tellFailure` and becomes false, so whoever calls `take` has no error of the
 * thunk to catch.
 */
import { useCallback } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { apiError, messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { useDispatch } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { RefusedClient } from '@/features/clients/rules/refusedClient';
import { handleForusClientScanned } from './handleForusClientScanned';

/** The partner's service wraps its own answer into the text of the back office. */
function partnersMessage(text: string): string {
  try {
    // The JSON is cut out from the first `{` to the last `}`: of `Failed: {"message":"Used"}
    // (400)` only `{"message":"Used"}` is parsed. Without braces the slice is empty, the parse
    // throws and the catch gives an empty text.
    const { message } = JSON.parse(text.slice(text.indexOf('{'), text.lastIndexOf('}') + 1)) as { message?: unknown };
    return typeof message === 'string' ? message : '';
  } catch {
    return '';
  }
}

function tellFailure(error: unknown): void {
  const text = messageOf(error);
  void addPosLog(`Forus App CRM error: ${text}`);
  // It is in the log by now, but gets no toaster, as the user knows this reason already.
  if (error instanceof RefusedClient) return;
  const errorMessage = partnersMessage(text);
  // An API error without a response got no answer at all, so this case goes before the partner's
  // message.
  const hasNoLine = apiError(error) && !apiError(error)?.response;
  if (hasNoLine) showToaster('labels.networkNotAvailable', { type: 'error' });
  else if (errorMessage) showToaster('labels.clients.forusAppError', { type: 'error', i18nOptions: { errorMessage } });
  else showToaster('labels.settings.scanError', { type: 'error' });
}

/** Takes the codes of the partner's guests, one at a time. True once the bill has their discount; else the user knows why. */
export function usePartnerCodes(invoiceNo: number) {
  const dispatch = useDispatch();
  const { run, isRunning } = useRunGuard();
  const take = useCallback(
    async (code: string): Promise<boolean> => {
      const isGiven = await run(async () => {
        try {
          const isApplied = await dispatch(handleForusClientScanned(code, { invoiceNo }));
          if (isApplied) showToaster('labels.clients.forusAppPartnerAdded', { type: 'success' });
          else showToaster('labels.settings.scanError', { type: 'error' });
          return isApplied;
        } catch (error) {
          tellFailure(error);
          return false;
        }
      });
      // A run that gives no value counts as not given.
      return !!isGiven;
    },
    [dispatch, invoiceNo, run],
  );
  return { take, isRunning };
}
