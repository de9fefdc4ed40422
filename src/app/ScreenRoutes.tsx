import { Suspense, useEffect } from 'react';
import { Route, Routes } from 'react-router';
import { removeSplash } from './firstScreen';
import type { ScreenRoute } from './routes';
import { LoadingAppDataScreen } from './screens/LoadingAppDataScreen';

/** The first screen is drawn: whatever it had to wait for has come. */
function SplashEnd() {
  useEffect(removeSplash, []);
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
