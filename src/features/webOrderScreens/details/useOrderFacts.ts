import { useSelector } from '@/core/store/hooks';
import { selectDineMode, shouldShowSalepointName } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';

/** What the shop calls the way in which the guest gets the order, and the place that it came to. */
export function useOrderFacts({ deliveryType, originSalePointId }: WebOrder) {
  const dineMode = useSelector((state) => selectDineMode(state, deliveryType)?.dineModeName);
  const salePoint = useSelector((state) => {
    if (!shouldShowSalepointName(state)) return null;
    const { salePoints, assigned } = state.cashpoint;
    const nameOf = (id: number | null | undefined) =>
      salePoints.find(({ salePointId }) => salePointId === id)?.salePointName;
    return nameOf(originSalePointId) ?? nameOf(assigned?.salepointId) ?? '-';
  });
  return { dineMode, salePoint };
}
