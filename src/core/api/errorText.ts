import { translate } from '@/translations/translate';
import { apiError, messageOf } from './errors';

/** What to tell the user: the back office's own words where it has any, and never those of the HTTP client. */
export function errorText(error: unknown): string {
  const failure = apiError(error);
  if (!failure) return messageOf(error);
  if (!failure.response) return translate('labels.networkNotAvailable');
  return failure.response.data?.error?.messages?.[0]?.text || translate('labels.backOfficeFailed');
}
