/*
 * Russian names for things that carry a number. With 2, `course` reads "Подача 2" but
 * `printedCourse` "2-я подача".
 */
import type { FinishedTranslation } from '../key';

export const numbered: FinishedTranslation['numbered'] = {
  table: 'Стол %{number}',
  guest: 'Гость %{number}',
  course: 'Подача %{number}',
  printedCourse: '%{number}-я подача',
  invoice: 'Счёт %{number}',
  newInvoice: 'Новый счёт %{number}',
  order: 'Заказ %{number}',
  ticket: 'Билет %{number}',
};
