import { fetchData } from '@/core/api/fetchData';
import type { IssuedVoucher } from '../types';

/** Nothing when nobody was ever given such a number. What was scanned stays one part of the address. */
export async function loadVoucherDataByNo(voucherNo: string): Promise<IssuedVoucher | null> {
  const voucher = await fetchData<IssuedVoucher | null>(`Vouchers/${encodeURIComponent(voucherNo)}`);
  return voucher?.voucherNo ? voucher : null;
}
