/*
 * Latvian texts for updating the app: the offer, the download, a failure and the update track.
 */
import type { FinishedTranslation } from '../key';

/**
 * Keep %{version} spelled as it is in both version lines. updateError promises that the till will
 * try again later.
 */
export const appUpdate: FinishedTranslation['appUpdate'] = {
  appUpdateAvailable: 'Pieejams atjauninājums',
  download: 'Lejupielādēt',
  later: 'Vēlāk',
  installedVersion: 'Instalētā versija: %{version}',
  latestVersion: 'Jaunā versija: %{version}',
  updateAndRestart: 'Atjaunināt un restartēt',
  installOnNextStart: 'Instalēt nākamajā palaišanas reizē',
  downloading: 'Lejupielādē atjauninājumu',
  updateError: 'Neizdevās atjaunināt. Kase vēlāk mēģinās vēlreiz.',
  updateTrack: 'Atjauninājumu kanāls',
  tempTrack: 'Pagaidu kanāls',
  tempTrackExpiry: 'Pagaidu kanāls beidzas',
  notSet: 'Nav iestatīts',
  unknown: 'Nezināms',
};
