import type { ScaleReadStatus } from '@/core/platform/scales/reading';
import { showToaster } from '@/core/toaster/toaster';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';

/** Why there is no weight, in words for whoever stands at the scale. */
export class ScaleError extends Error {
  constructor(
    message: string,
    /** The scale is fine: with other goods on it, or a moment later, it would have told the weight. */
    readonly isAboutGoods = false,
    /** What the system says, which no dictionary has. */
    readonly details?: string,
  ) {
    super(message);
  }
}

const REASONS: Readonly<Partial<Record<ScaleReadStatus, PlainTranslationKey>>> = {
  notReady: 'labels.scale.comScaleNotReady',
  timeout: 'labels.scale.comScaleTimeout',
  checksum: 'labels.scale.comScaleChecksumError',
  unstable: 'labels.scale.comScaleUnstable',
  overload: 'labels.scale.comScaleOverload',
  format: 'labels.scale.comScaleFormatError',
  stale: 'labels.scale.comScaleStaleReading',
};

const ABOUT_GOODS: readonly ScaleReadStatus[] = ['unstable', 'overload'];

export const scaleError = (key: PlainTranslationKey, isAboutGoods = false, details?: string): ScaleError =>
  new ScaleError(translate(key), isAboutGoods, details);

export const errorOfStatus = (status: ScaleReadStatus): ScaleError =>
  scaleError(REASONS[status] ?? 'labels.scale.weightRetrievalFailed', ABOUT_GOODS.includes(status));

export function showScaleError(error: unknown): void {
  const { message, details: subMessage } =
    error instanceof ScaleError ? error : scaleError('labels.scale.weightRetrievalFailed', false, String(error));
  showToaster(message, { disableTranslate: true, type: 'danger', subMessage });
}
