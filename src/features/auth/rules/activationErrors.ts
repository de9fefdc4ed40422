import { apiError } from '@/core/api/errors';

type Reason = 'Invalid' | 'Expired' | 'Used';

/** What to tell a user whose code was refused: a text of ours, or the back office's own as it came. */
export function mapActivationError(
  error: unknown,
): { key: `labels.auth.activationCode${Reason}` | 'labels.auth.activationFailed' } | { text: string } {
  const message = apiError(error)?.response?.data?.error?.messages?.[0];
  const code = (message?.errorCode ?? '').toLowerCase();
  const text = message?.text ?? '';
  const lower = text.toLowerCase();
  if (code.includes('invalid') || lower.includes('invalid')) return { key: 'labels.auth.activationCodeInvalid' };
  if (code.includes('expired') || lower.includes('expired')) return { key: 'labels.auth.activationCodeExpired' };
  if (/already|used/.test(code) || /already ?used/.test(lower)) return { key: 'labels.auth.activationCodeUsed' };
  return text ? { text } : { key: 'labels.auth.activationFailed' };
}
