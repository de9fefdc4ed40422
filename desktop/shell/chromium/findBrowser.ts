import { existsSync } from 'node:fs';
import path from 'node:path';

type Environment = Record<string, string | undefined>;

const WINDOWS_BROWSERS = [
  'Google\\Chrome\\Application\\chrome.exe',
  'Chromium\\Application\\chrome.exe',
  'Microsoft\\Edge\\Application\\msedge.exe',
];
const MAC_BROWSERS = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
];
const LINUX_BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'microsoft-edge'];

function places(platform: string, environment: Environment): string[] {
  if (platform === 'darwin') return MAC_BROWSERS;
  const [folders, browsers, { join }] =
    platform === 'win32'
      ? [
          [environment.ProgramFiles, environment['ProgramFiles(x86)'], environment.LOCALAPPDATA],
          WINDOWS_BROWSERS,
          path.win32,
        ]
      : [(environment.PATH ?? '').split(':'), LINUX_BROWSERS, path.posix];
  return browsers.flatMap((browser) =>
    folders.filter((folder) => !!folder).map((folder) => join(folder ?? '', browser)),
  );
}

/** The browser that draws the till's windows: any Chromium will do, and Windows always has one. */
export function findBrowser(
  platform: string = process.platform,
  environment: Environment = process.env,
  exists: (file: string) => boolean = existsSync,
): string {
  const found = places(platform, environment).find(exists);
  if (!found) throw new Error('The till needs Chromium, Chrome or Edge on this machine');
  return found;
}
