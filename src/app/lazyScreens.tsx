import type { ComponentType, ReactNode } from 'react';
import { lazy } from 'react';

type Load = () => Promise<ComponentType>;

const loads: Load[] = [];
const failed = new Set<() => void>();

const Screen = ({ code }: { code: { Content: ComponentType } }) => <code.Content />;

/** A screen whose code is a file of its own: `screen(async () => (await import('…')).UsersScreen)`. */
export function screen(load: Load): ReactNode {
  const open = () =>
    lazy(async () => {
      try {
        return { default: await load() };
      } catch (error) {
        failed.add(() => {
          code.Content = open();
        });
        throw error;
      }
    });
  const code = { Content: open() };
  loads.push(load);
  return <Screen code={code} />;
}

/** The first press of the day is as quick as all others, and a tablet that leaves its network lacks no screen. */
export async function fetchScreens(): Promise<void> {
  for (const load of loads)
    await load().catch((error) => console.warn('A screen is fetched when it is opened:', error));
}

/** Without this, a screen that couldn't be fetched once would stay away until the page is loaded again. */
export function forgetFailedScreens(): void {
  for (const renew of failed) renew();
  failed.clear();
}
