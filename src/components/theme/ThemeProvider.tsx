import type { ReactNode } from 'react';
import { createContext, useContext, useSyncExternalStore } from 'react';
import { isTablet } from '@/core/platform/platform';
import type { ThemeScheme } from './colorRoles';
import { DeviceType, useDeviceType } from './deviceType';
import type { Theme } from './theme';
import { themes } from './theme';

/** What the device stores: a theme, the name that "light" had once, or nothing to follow the operating system. */
export type ThemeVariant = ThemeScheme | 'default' | '';

/** Outside a `ThemeProvider` (a component drawn alone in a test) everything has the light theme of a phone. */
const CurrentTheme = createContext<Theme>(themes.light[DeviceType.Mobile]);

const darkSystem = () => window.matchMedia?.('(prefers-color-scheme: dark)');

function onSystemSchemeChange(changed: () => void): () => void {
  const query = darkSystem();
  query?.addEventListener('change', changed);
  return () => query?.removeEventListener('change', changed);
}

const systemScheme = (): ThemeScheme => (darkSystem()?.matches ? 'dark' : 'light');

/** Around each root. A change of theme or device class redraws only what takes its styles from here. */
export function ThemeProvider({ variant, children }: { variant: ThemeVariant; children: ReactNode }) {
  const system = useSyncExternalStore(onSystemSchemeChange, systemScheme);
  const scheme = variant === 'default' ? 'light' : variant || system;
  const deviceType = useDeviceType();
  // A tablet held upright has a phone's layout, but it is no smaller for that.
  const sizes = isTablet && deviceType === DeviceType.Mobile ? DeviceType.Tablet : deviceType;
  return <CurrentTheme value={themes[scheme][sizes]}>{children}</CurrentTheme>;
}

export const useAppTheme = (): Theme => useContext(CurrentTheme);
