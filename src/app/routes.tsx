import type { ComponentType, ReactNode } from 'react';
import { lazy, Suspense } from 'react';
import { Route, Routes } from 'react-router';
import { RouterContextProvider } from '@/core/navigation/previousLocation';
import { AppNavigatorGuard } from './navigation/AppNavigatorGuard';
import { LoadingAppDataScreen } from './screens/LoadingAppDataScreen';

/** A screen whose code is fetched when it is first opened: `screen(async () => (await import('…')).UsersScreen)`. */
export const screen = (load: () => Promise<ComponentType>): ReactNode => {
  const Screen = lazy(async () => ({ default: await load() }));
  return <Screen />;
};

interface ScreenRoute {
  path: string;
  element: ReactNode;
}

/** Every place outside the frames that a waiter works in. Each feature adds its own. */
const screens: readonly ScreenRoute[] = [];

export function AppRoutes() {
  return (
    <RouterContextProvider>
      <AppNavigatorGuard />
      <Suspense fallback={<LoadingAppDataScreen />}>
        <Routes>
          {screens.map((route) => (
            <Route key={route.path} {...route} />
          ))}
          <Route path="*" element={<LoadingAppDataScreen />} />
        </Routes>
      </Suspense>
    </RouterContextProvider>
  );
}
