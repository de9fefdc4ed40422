import type { ReactNode } from 'react';
import { PerfProfiler } from '@/components/performance/PerfProfiler';
import { WaiterLoginScreen } from '@/features/login/screens/WaiterLoginScreen';
import { screen } from './lazyScreens';
import { InactivityLogoutWarning } from './screens/InactivityLogoutWarning';

export interface ScreenRoute {
  path: string;
  element: ReactNode;
}

/** Every place outside the two frames below. Each feature adds its own. */
export const screens: readonly ScreenRoute[] = [
  {
    path: '/identityAuthentication',
    element: screen(
      async () => (await import('@/features/login/screens/ActivationLoginContainer')).ActivationLoginContainer,
    ),
  },
  {
    path: '/deviceActivation',
    element: screen(
      async () => (await import('@/features/login/screens/DeviceActivationScreen')).DeviceActivationScreen,
    ),
  },
  {
    path: '/users',
    // Where nearly every start leads: fetched apart, it would come last.
    element: <WaiterLoginScreen />,
  },
  {
    path: '/kds',
    element: screen(async () => (await import('@/features/kitchenScreens/KdsPage')).KdsPage),
  },
  {
    path: '/invoice/:invoiceNo',
    element: (
      <InactivityLogoutWarning>
        <PerfProfiler id="InvoicePage">
          {screen(async () => (await import('@/features/invoicePage/screens/InvoicePage')).InvoicePage)}
        </PerfProfiler>
      </InactivityLogoutWarning>
    ),
  },
];

const shiftStart: ScreenRoute = {
  path: '/shiftStart',
  element: screen(async () => (await import('@/features/shifts/screens/ShiftScreen')).ShiftScreen),
};

/** What a waiter works in, by its path below "/postLogin". */
export const postLoginScreens: readonly ScreenRoute[] = [
  shiftStart,
  {
    path: '/bills',
    element: (
      <PerfProfiler id="OpenInvoices">
        {screen(async () => (await import('@/features/openInvoices/screens/OpenInvoicesScreen')).OpenInvoicesScreen)}
      </PerfProfiler>
    ),
  },
  {
    path: '/tickets',
    element: screen(
      async () => (await import('@/features/vouchers/screens/VoucherControlScreen')).VoucherControlScreen,
    ),
  },
  {
    path: '/webOrders/:orderId?',
    element: screen(async () => (await import('@/features/webOrderScreens/screens/WebOrdersPage')).WebOrdersPage),
  },
  { path: '/kds', element: screen(async () => (await import('@/features/kitchenScreens/KdsPage')).KdsPage) },
  {
    path: '/orders',
    element: screen(async () => (await import('@/features/saleOrders/screens/SaleOrdersScreen')).SaleOrdersScreen),
  },
  { path: '/qds', element: screen(async () => (await import('@/features/kitchenScreens/queue/QdsScreen')).QdsScreen) },
];

/** The till's other functions, by their path below "/actions". */
export const actionScreens: readonly ScreenRoute[] = [
  shiftStart,
  { path: '/shifts', element: screen(async () => (await import('@/features/reports/screens/ShiftsPage')).ShiftsPage) },
  {
    path: '/reports',
    element: screen(async () => (await import('@/features/reports/screens/PosShiftReportScreen')).PosShiftReportScreen),
  },
  {
    path: '/invoicesHistory',
    element: screen(async () => (await import('@/features/closedBills/screens/PosActionsList')).PosActionsList),
  },
  {
    path: '/terminalActions',
    element: screen(
      async () => (await import('@/features/cardPayments/screens/TerminalActionsScreen')).TerminalActionsScreen,
    ),
  },
  {
    path: '/productQuantityLimits',
    element: screen(
      async () =>
        (await import('@/features/catalog/limits/screens/ProductQuantityLimitsScreen')).ProductQuantityLimitsScreen,
    ),
  },
  {
    path: '/posPause',
    element: screen(async () => (await import('@/features/posPause/screens/PosPauseScreen')).PosPauseScreen),
  },
  {
    path: '/writeOff',
    element: screen(async () => (await import('@/features/stock/screens/WriteOffPage')).WriteOffPage),
  },
  { path: '/settings', element: screen(async () => (await import('./settings/PosActionsScreen')).PosActionsScreen) },
];
