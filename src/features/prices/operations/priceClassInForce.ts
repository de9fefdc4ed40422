import type { ThunkAction } from '@/core/store/thunk';
import { setting } from '@/features/config/settings';
import type { PriceClass } from '@/features/discounts/types';
import { getNowTimes, getValidPriceClass, priceClassValid } from '../rules/priceClass';

/** The price class that sells now: the one asked for if it holds at this moment, else the shop's own choice. */
export const getPriceClassInForce =
  (wantedGid?: number | null): ThunkAction<PriceClass | null> =>
  (_dispatch, getState) => {
    const state = getState();
    return getValidPriceClass(state.discounts.salePriceGroupsWithPrices, {
      now: new Date(),
      dayStart: setting(state, 'dayStart'),
      defaultPriceList: setting(state, 'defaultPriceList').priceClass,
      wantedGid,
    });
  };

export const isPriceClassInForce =
  (salePriceGid: number): ThunkAction<boolean> =>
  (_dispatch, getState) => {
    const state = getState();
    const time = getNowTimes(setting(state, 'dayStart'), new Date());
    return priceClassValid(state.discounts.salePriceGroupsWithPrices[salePriceGid], time);
  };
