import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { getModule, getPosConfig } from '@/core/utils/config';
import type { FeatureModule, PosConfigEntry } from '@/features/config/types';
import type { DineMode, WebOrder } from './types';

export const selectWebOrders = (state: RootState): readonly WebOrder[] => state.webOrders.webOrders;

export const selectOrdersRequiringAttention = (state: RootState): number => state.webOrders.ordersRequiringAttention;

/** The back office's record of a dine mode; the predefined ones may have none. */
export const selectDineMode = (state: RootState, dineModeId: number): DineMode | undefined =>
  state.webOrders.dineModes.find((mode) => mode.dineModeId === dineModeId);

/** Nothing for a bill that was opened at a till. */
export const selectWebOrderOfInvoice = (state: RootState, invoiceNo: number): WebOrder | undefined =>
  selectWebOrders(state).find(({ invoice }) => invoice === invoiceNo);

/** Whether the shop takes orders from the web, unless it has switched them off. */
export const webSaleAvailable = (modules: readonly FeatureModule[], posConfig: readonly PosConfigEntry[]): boolean =>
  Boolean(getModule(modules, ModuleId.webSale).active) &&
  getPosConfig(posConfig, 'ENABLEWEBORDERS').booleanValue !== false;

export const selectIsWebSaleAvailable = ({ modules, config }: RootState): boolean =>
  webSaleAvailable(modules.modules, config.posConfig);

export const shouldPlayNotificationSound = ({ config, webOrders }: RootState): boolean =>
  config.posConfigV2.webOrderNotificationSound?.booleanValue ?? webOrders.playNotificationSound;

export const shouldShowFinishedOrders = ({ config, webOrders }: RootState): boolean =>
  config.posConfigV2.webOrdersShowFinishedOrders?.booleanValue ?? webOrders.showFinishedOrders;

/** One of `WebOrderSortingBasis`. */
export const getSortingBasis = ({ config, webOrders }: RootState): number =>
  config.posConfigV2.webOrdersSortingBasis?.intValue ?? webOrders.sortingBasis;

export const shouldShowSalepointName = ({ config, webOrders }: RootState): boolean =>
  config.posConfigV2.webOrdersShowSalepointName?.booleanValue ?? webOrders.showSalepointName;

/** One of `WebOrderInvoiceCloseTriggerType`. */
export const getPaidInvoiceCloseTrigger = ({ config, webOrders }: RootState): number =>
  config.posConfigV2.webOrdersPaidInvoiceCloseTrigger?.intValue ?? webOrders.paidInvoiceCloseTrigger;

/** Whether the guest's bill prints when an order is accepted. */
export function shouldPrintTempReceiptOnConfirm({ config }: RootState): boolean {
  const { webOrderPrintOnConfirm } = config.posConfigV2;
  if (webOrderPrintOnConfirm) return webOrderPrintOnConfirm.booleanValue ?? false;
  return getPosConfig(config.deliveryConfig, 'printReceiptOnConfirm').booleanValue ?? true;
}
