import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { getPosConfig } from '@/core/utils/config';
import type { PriceClass } from '@/features/discounts/types';
import { getNowTimes, getValidPriceClass, priceClassValid } from '../rules/priceClass';

/** When the shop's business day begins, "06:00"; without one the calendar decides. */
const dayStartOf = (state: RootState): string | null | undefined =>
  getPosConfig(state.config.vx4000Config, 'dayStart').textValue;

/** The price class that sells now: the one asked for if it holds at this moment, else the shop's own choice. */
export const getPriceClassInForce =
  (wantedGid?: number | null): ThunkAction<PriceClass | null> =>
  (_dispatch, getState) => {
    const state = getState();
    return getValidPriceClass(state.discounts.salePriceGroupsWithPrices, {
      now: new Date(),
      dayStart: dayStartOf(state),
      defaultPriceList: state.config.posConfigV2.defaultPriceList?.intValue,
      wantedGid,
    });
  };

export const isPriceClassInForce =
  (salePriceGid: number): ThunkAction<boolean> =>
  (_dispatch, getState) => {
    const state = getState();
    const time = getNowTimes(dayStartOf(state), new Date());
    return priceClassValid(state.discounts.salePriceGroupsWithPrices[salePriceGid], time);
  };
