/*
 * Russian labels for facts about the till, its versions and devices; websocketOff speaks of
 * instant updates, not of the technique.
 */
import type { FinishedTranslation } from '../key';

export const config: FinishedTranslation['config'] = {
  POS: 'Касса',
  logLevel: 'Уровень журнала',
  connectedDevices: 'Подключённые устройства',
  apiVersion: 'Версия API',
  appVersion: 'Версия приложения',
  unsentActivities: 'Неотправленные изменения',
  companyName: 'Компания',
  api: 'API',
  websocketOff: 'Мгновенные обновления отключены',
};
