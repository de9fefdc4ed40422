/*
 * Turns a voucher's optional start and end times into yes-or-no answers and into a label. A
 * missing limit refuses nothing, and both comparisons are strict, so a voucher still counts as
 * valid at the exact moment of either limit.
 */
import dayjs from 'dayjs';
import { DATE_TIME_FORMAT } from '@/core/constants/formats';
import { translate } from '@/translations/translate';
import type { IssuedVoucher } from '../types';

type Period = Pick<IssuedVoucher, 'validityStart' | 'validityEnd'>;

/**
 * A missing time is before nothing, so a voucher without an end doesn't expire.
 */
const isBefore = (time: string | null | undefined, other: number): boolean => !!time && Date.parse(time) < other;

export const isNotValidYet = ({ validityStart }: Period, now = Date.now()): boolean =>
  !!validityStart && Date.parse(validityStart) > now;

export const hasExpired = ({ validityEnd }: Period, now = Date.now()): boolean => isBefore(validityEnd, now);

const text = (time: string): string => dayjs(time).format(DATE_TIME_FORMAT);

/** From when to when it can be used; empty when it always can. */
export function validityText({ validityStart, validityEnd }: Period): string {
  if (validityStart && validityEnd) return `${text(validityStart)} - ${text(validityEnd)}`;
  if (validityEnd) return translate('labels.voucher.validTo', { date: text(validityEnd) });
  return validityStart ? translate('labels.voucher.validFrom', { date: text(validityStart) }) : '';
}
