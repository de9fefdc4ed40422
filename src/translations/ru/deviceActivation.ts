/*
 * Russian texts for choosing which cashpoint this device is to be. Taking an occupied one
 * disconnects its present device, so the warning stands both at the list and in the confirmation.
 * With `count` 3, `allCashpoints` reads "Все (3)".
 */
import type { FinishedTranslation } from '../key';

export const deviceActivation: FinishedTranslation['deviceActivation'] = {
  title: 'Какая это касса?',
  subtitle: 'Выберите её из списка',
  unassignedCashpoints: 'Свободные (%{count})',
  allCashpoints: 'Все (%{count})',
  assigned: 'Занята',
  callCentre: 'Колл-центр',
  allCashpointsWarning: 'Если выбрать занятую кассу, её нынешнее устройство будет отключено',
  noCashpoints: 'Касс нет. Добавьте кассу в бэк-офисе.',
  cashpoint: 'Касса',
  salepoint: 'Торговая точка',
  confirmTitle: 'Использовать эту кассу на этом устройстве?',
  confirmContent: 'Выбранная касса:',
  cancel: 'Отмена',
  confirm: 'Подтвердить',
  confirmOverride: 'Этой кассой пользуется другое устройство. Оно будет отключено.',
  failed: 'Не удалось назначить кассу. Попробуйте ещё раз.',
};
