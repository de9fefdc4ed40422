/*
 * Russian captions for common buttons.
 */
import type { FinishedTranslation } from '../key';

/**
 * cancel is a noun, Отмена, beside verbs such as Сохранить; backspace speaks of the last
 * character, delete does not.
 */
export const button: FinishedTranslation['button'] = {
  yes: 'Да',
  no: 'Нет',
  confirm: 'Подтвердить',
  cancel: 'Отмена',
  save: 'Сохранить',
  edit: 'Изменить',
  back: 'Назад',
  close: 'Закрыть',
  next: 'Далее',
  clearAll: 'Очистить всё',
  apply: 'Применить',
  delete: 'Удалить',
  show: 'Показать',
  hide: 'Скрыть',
  continue: 'Продолжить',
  add: 'Добавить',
  tryAgain: 'Повторить',
  backspace: 'Удалить последний символ',
  keyboard: 'Клавиатура',
};
