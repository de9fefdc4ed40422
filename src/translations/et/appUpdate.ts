/*
 * Estonian texts for updating the app: when to install, how the download goes and which update
 * track is used.
 */
import type { FinishedTranslation } from '../key';

/**
 * Keep %{version} unchanged in both version lines, since the value is put in by that name: 'Uus
 * versioon: %{version}' becomes 'Uus versioon: 2.1'.
 */
export const appUpdate: FinishedTranslation['appUpdate'] = {
  appUpdateAvailable: 'Uus versioon on saadaval',
  download: 'Laadi alla',
  later: 'Hiljem',
  installedVersion: 'Praegune versioon: %{version}',
  latestVersion: 'Uus versioon: %{version}',
  updateAndRestart: 'Uuenda ja taaskäivita',
  installOnNextStart: 'Paigalda järgmisel käivitamisel',
  downloading: 'Uuenduse allalaadimine',
  updateError: 'Uuendamine ebaõnnestus. Kassa proovib hiljem uuesti.',
  updateTrack: 'Uuenduskanal',
  tempTrack: 'Ajutine kanal',
  tempTrackExpiry: 'Ajutise kanali lõpp',
  notSet: 'Määramata',
  unknown: 'Teadmata',
};
