import dayjs from 'dayjs';
import type { TempUpdateTrack, UpdateTrackInfo } from './types';

/** Its last day counts whole. */
export const isTempUpdateTrackApplicable = (track: TempUpdateTrack | null | undefined): boolean =>
  !!track?.trackExp && !dayjs(track.trackExp).isBefore(dayjs(), 'day');

/** Empty where no track names a feed. */
export function getRelevantTrackUrl(info: UpdateTrackInfo | null): string {
  const track = isTempUpdateTrackApplicable(info?.tempTrack) ? info?.tempTrack : info?.updateTrack;
  return track?.trackUrl ?? '';
}
