import type { ComponentType, ReactNode } from 'react';
import { lazy } from 'react';
import type { LaterCode } from '@/core/utils/laterCode';
import { laterCode } from '@/core/utils/laterCode';

interface ScreenCode extends LaterCode<ComponentType> {
  Content?: ComponentType;
}

const failed = new Set<ScreenCode>();

const waitFor = (code: ScreenCode): ComponentType =>
  lazy(async () => {
    try {
      return { default: await code.fetch() };
    } catch (error) {
      failed.add(code);
      throw error;
    }
  });

/** Whatever has come by now is drawn at once: waiting for it, however shortly, would show that the till is busy. */
function Screen({ code }: { code: ScreenCode }) {
  code.Content ??= code.value ?? waitFor(code);
  return <code.Content />;
}

/** A screen whose code is a file of its own: `screen(async () => (await import('…')).UsersScreen)`. */
export const screen = (load: () => Promise<ComponentType>): ReactNode => <Screen code={laterCode(load)} />;

/** Without this, a screen that couldn't be fetched once would stay away until the page is loaded again. */
export function forgetFailedScreens(): void {
  for (const code of failed) code.Content = undefined;
  failed.clear();
}
