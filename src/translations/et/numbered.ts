/*
 * Estonian names for things known by their number.
 */
import type { FinishedTranslation } from '../key';

/**
 * printedCourse puts the number first as an ordinal, so 2 gives '2. käik', while course gives
 * 'Käik 2'.
 */
export const numbered: FinishedTranslation['numbered'] = {
  table: 'Laud %{number}',
  guest: 'Külaline %{number}',
  course: 'Käik %{number}',
  printedCourse: '%{number}. käik',
  invoice: 'Arve %{number}',
  newInvoice: 'Uus arve %{number}',
  order: 'Tellimus %{number}',
  ticket: 'Pilet %{number}',
};
