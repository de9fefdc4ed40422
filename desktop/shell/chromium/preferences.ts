import { mkdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';

interface Preferences {
  partition?: { default_zoom_level?: { x?: number } };
  [more: string]: unknown;
}

/** The till's own screens ask for passwords; the browser must not offer to keep them. */
const FIRST_PREFERENCES: Preferences = {
  credentials_enable_service: false,
  profile: { password_manager_enabled: false },
  autofill: { profile_enabled: false, credit_card_enabled: false },
};

/** One step of the browser's zoom. */
const STEP = 1.2;

const file = (profile: string): string => path.join(profile, 'Default', 'Preferences');

async function readPreferences(profile: string): Promise<Preferences | null> {
  try {
    return JSON.parse(await readFile(file(profile), 'utf8'));
  } catch {
    return null;
  }
}

async function writePreferences(profile: string, preferences: Preferences): Promise<void> {
  await mkdir(path.dirname(file(profile)), { recursive: true });
  await writeFile(file(profile), JSON.stringify(preferences));
}

/** Only while no browser runs: it reads the file when it starts and writes it when it ends. */
export async function prepareProfile(profile: string): Promise<void> {
  if (!(await readPreferences(profile))) await writePreferences(profile, FIRST_PREFERENCES);
}

export async function readZoom(profile: string): Promise<number> {
  const level = (await readPreferences(profile))?.partition?.default_zoom_level?.x ?? 0;
  return Math.round(STEP ** level * 1000) / 1000;
}

/** Only while no browser runs. */
export async function writeZoom(profile: string, zoom: number): Promise<void> {
  const preferences = (await readPreferences(profile)) ?? FIRST_PREFERENCES;
  const level = Math.log(zoom) / Math.log(STEP);
  await writePreferences(profile, {
    ...preferences,
    partition: { ...preferences.partition, default_zoom_level: { x: level } },
  });
}
