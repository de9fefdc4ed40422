import dayjs from 'dayjs';
import { DATE_TIME_FORMAT } from '@/core/constants/formats';
import type { RootState } from '@/core/store/state';
import { getPlatformLabel } from '@/features/webOrders/rules/deliveryPlatforms';
import { selectDineMode, selectWebOrderOfInvoice } from '@/features/webOrders/selectors';
import { translate } from '@/translations/translate';
import type { Keywords } from '../layout/keywords';
import { printableLine } from '../layout/tokens';

function deliveryTime(time: string | null | undefined): string {
  const day = dayjs(time || null);
  return day.isValid() ? day.format(DATE_TIME_FORMAT) : '';
}

function salePointName({ cashpoint }: RootState, originId: number | null | undefined): string {
  const id = originId || cashpoint.config.salepointId;
  return cashpoint.salePoints.find(({ salePointId }) => salePointId === id)?.salePointName ?? '';
}

/** What a receipt tells of the web order that the bill was made for; nothing for a bill that none stands behind. */
export function getWebOrderConf(state: RootState, invoiceNo: number): Keywords {
  const order = selectWebOrderOfInvoice(state, invoiceNo);
  if (!order) return {};
  return {
    '{DineMode}': selectDineMode(state, order.deliveryType)?.dineModeName ?? '',
    '{clName}': printableLine(order.clientName),
    '{yPhone}': printableLine(order.clientPhone),
    '{yMail}': printableLine(order.clientEmail),
    '{yDestAddress}': printableLine(order.deliveryAddress),
    '{ThirdPartyInfo1}': deliveryTime(order.deliveryTime),
    '{ThirdPartyInfo2}': printableLine(order.deliveryInfo),
    '{ThirdPartyInfo3}': printableLine(order.deliveryBy),
    '{ThirdPartyInfo4}': translate(getPlatformLabel(order.deliveryPlatform)),
    '{ThirdPartyInfo5}': salePointName(state, order.originSalePointId),
  };
}
