/*
 * Finnish texts for updating the app, from the notice of a new version to download, restart and
 * failure. The two version texts carry %{version}, which must keep that spelling, as the type
 * checks only that a string is there.
 */
import type { FinishedTranslation } from '../key';

export const appUpdate: FinishedTranslation['appUpdate'] = {
  appUpdateAvailable: 'Päivitys saatavilla',
  download: 'Lataa',
  later: 'Myöhemmin',
  installedVersion: 'Asennettu versio: %{version}',
  latestVersion: 'Uusi versio: %{version}',
  updateAndRestart: 'Päivitä ja käynnistä uudelleen',
  installOnNextStart: 'Asenna seuraavassa käynnistyksessä',
  downloading: 'Ladataan päivitystä',
  updateError: 'Päivitys ei onnistunut. Kassa yrittää myöhemmin uudelleen.',
  updateTrack: 'Päivityskanava',
  tempTrack: 'Väliaikainen kanava',
  tempTrackExpiry: 'Väliaikainen kanava päättyy',
  notSet: 'Ei asetettu',
  unknown: 'Ei tiedossa',
};
