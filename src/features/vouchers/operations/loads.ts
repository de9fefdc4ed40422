/*
 * Builds the load of `Vouchers`, whose records are described by a numeric `voucherId`, and wraps
 * the list in a store action.
 */
import { incrementalLoad } from '@/core/data/incrementalLoad';
import { listOf } from '@/core/data/records';
import type { Voucher } from '@/features/catalog/types';

export const loadVouchers = incrementalLoad('Vouchers', listOf<Voucher>({ voucherId: 'number' }), (vouchers) => ({
  type: 'Vouchers/LOAD_VOUCHERS',
  vouchers,
}));
