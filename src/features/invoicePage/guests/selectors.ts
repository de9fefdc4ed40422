import type { RootState } from '@/core/store/state';

/** The shop tells the guests at a table apart, unless it says that it doesn't. */
export const selectHasGuestNumbers = ({ config }: RootState): boolean =>
  (config.posConfigV2.enableClientCode?.intValue ?? 1) !== 0;
