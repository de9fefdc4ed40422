import { appVersion } from '@/core/constants/environment';
import { ThemedText } from '../text/ThemedText';

/** Which till this is, for whoever asks on the telephone. */
export const VersionText = () => (
  <ThemedText size="sm" accent="secondary">
    VX POS v{appVersion}
  </ThemedText>
);
