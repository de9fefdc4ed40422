/*
 * Russian texts shown when the system denies the till the local network or Bluetooth. Both groups
 * have the same three names inside, and each message says which devices need the access.
 */
import type { FinishedTranslation } from '../key';

export const permissions: FinishedTranslation['permissions'] = {
  openSettings: 'Открыть настройки',
  localNetwork: {
    title: 'Нет доступа к локальной сети',
    message: 'Он нужен кассе для принтеров и терминалов. Разрешите его в настройках системы.',
    openSettings: 'Открыть настройки',
  },
  bluetooth: {
    title: 'Нет доступа к Bluetooth',
    message: 'Он нужен кассе для принтеров и считывателей карт. Разрешите его в настройках системы.',
    openSettings: 'Открыть настройки',
  },
};
