import { Suspense, useLayoutEffect } from 'react';
import { Route, Routes } from 'react-router';
import { removeSplash } from './firstScreen';
import type { ScreenRoute } from './routes';
import { LoadingAppDataScreen } from './screens/LoadingAppDataScreen';

/** Whatever the first screen had to wait for has come: it is painted as the splash goes. */
function SplashEnd() {
  useLayoutEffect(removeSplash, []);
  return null;
}

/** The screens of one table. A path without one shows that the till is busy, never an empty page. */
export function ScreenRoutes({ routes }: { routes: readonly ScreenRoute[] }) {
  return (
    <Suspense fallback={<LoadingAppDataScreen />}>
      <Routes>
        {routes.map((route) => (
          <Route key={route.path} {...route} />
        ))}
        <Route path="*" element={<LoadingAppDataScreen />} />
      </Routes>
      <SplashEnd />
    </Suspense>
  );
}
