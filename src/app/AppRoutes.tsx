import { RouterContextProvider } from '@/core/navigation/previousLocation';
import { screen } from './lazyScreens';
import { AppNavigatorGuard } from './navigation/AppNavigatorGuard';
import { screens } from './routes';
import { ScreenRoutes } from './ScreenRoutes';

const routes = [
  ...screens,
  { path: '/postLogin/*', element: screen(async () => (await import('./PostLoginRoutes')).PostLoginRoutes) },
  { path: '/actions/*', element: screen(async () => (await import('./PosActionsRoutes')).PosActionsRoutes) },
];

export function AppRoutes() {
  return (
    <RouterContextProvider>
      <AppNavigatorGuard />
      <ScreenRoutes routes={routes} />
    </RouterContextProvider>
  );
}
