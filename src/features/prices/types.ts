/** A price class to choose in a form. */
export interface SalePriceGroupOption {
  /**
   * Identifies the option; the label is what the list is sorted by.
   */
  value: number;
  label: string;
}

export interface SalePriceGroupsState {
  salePriceGroupsOptions: SalePriceGroupOption[];
}

/**
 * Merged into the store's action map, which types this payload for dispatch and reducer.
 */
declare module '@/core/store/actions' {
  interface Actions {
    'SalePriceGroups/GET_SALE_PRICE_GROUPS_OPTIONS_SUCCESS': { salePriceGroupOptions: SalePriceGroupOption[] };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    salePriceGroups: SalePriceGroupsState;
  }
}
