/*
 * Holds a single Arabic text, the title meaning card.
 */
import type { Translation } from '../key';

export const fakeEmv: Translation['fakeEmv'] = {
  title: 'بطاقة',
};
