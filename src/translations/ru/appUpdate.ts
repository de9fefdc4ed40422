/*
 * Russian texts for updating the app, from the offer to a failed try.
 */
import type { FinishedTranslation } from '../key';

/**
 * tempTrackExpiry ends in the word for "until" and reads as unfinished without a time behind it.
 * Keep %{version} spelled as it is.
 */
export const appUpdate: FinishedTranslation['appUpdate'] = {
  appUpdateAvailable: 'Есть обновление',
  download: 'Скачать',
  later: 'Позже',
  installedVersion: 'Установлена версия: %{version}',
  latestVersion: 'Новая версия: %{version}',
  updateAndRestart: 'Обновить и перезапустить',
  installOnNextStart: 'Установить при следующем запуске',
  downloading: 'Загружается обновление',
  updateError: 'Обновление не удалось. Касса попробует ещё раз позже.',
  updateTrack: 'Канал обновлений',
  tempTrack: 'Временный канал',
  tempTrackExpiry: 'Временный канал до',
  notSet: 'Не задано',
  unknown: 'Неизвестно',
};
