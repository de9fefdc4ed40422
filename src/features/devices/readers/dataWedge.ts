import { ZEBRA_MANUFACTURER } from '@/core/constants/codes';
import { deviceService } from '@/core/platform/deviceService';
import { systemMessages } from '@/core/platform/systemMessages';
import { showToaster } from '@/core/toaster/toaster';

/** The program on Zebra's handhelds that drives their scanner. It keeps a profile for each app that scans. */
const API = 'com.symbol.datawedge.api';
const SCAN = 'com.tarquel.VX5_POS.ACTION';
const RESULT = `${API}.RESULT_ACTION`;
const CATEGORY = 'android.intent.category.DEFAULT';
const PROFILE = { PROFILE_NAME: 'VX5POSDW', PROFILE_ENABLED: 'true', CONFIG_MODE: 'UPDATE' } as const;

const SCANNER = {
  ...PROFILE,
  PLUGIN_CONFIG: {
    PLUGIN_NAME: 'BARCODE',
    RESET_CONFIG: 'true',
    PARAM_LIST: {
      scanner_selection: 'auto',
      scanner_input_enabled: 'true',
      decoder_upca: 'true',
      decoder_upca_preamble: '2',
      decoder_i2of5: 'true',
    },
  },
  APP_LIST: [{ PACKAGE_NAME: 'com.tarquel.vx5_pos', ACTIVITY_LIST: ['*'] }],
};

const BROADCASTS = '2';
const OUTPUT = {
  ...PROFILE,
  PLUGIN_CONFIG: {
    PLUGIN_NAME: 'INTENT',
    RESET_CONFIG: 'true',
    PARAM_LIST: { intent_output_enabled: 'true', intent_action: SCAN, intent_delivery: BROADCASTS },
  },
};

const send = (command: string, value: unknown): void =>
  systemMessages()?.send(`${API}.ACTION`, { [`${API}.${command}`]: value, SEND_RESULT: 'false' });

/** "11.2" is newer than "6.3". */
function isAtLeast(version: string, least: [major: number, minor: number]): boolean {
  const [major = 0, minor = 0] = version.split('.').map((part) => Number.parseInt(part, 10) || 0);
  return major > least[0] || (major === least[0] && minor >= least[1]);
}

function setUpProfile(version: string): void {
  const canBeSetUp = isAtLeast(version, [6, 4]);
  const hasProfiles = isAtLeast(version, [6, 3]);
  if (!canBeSetUp) showToaster('labels.dwApiVerErr', { type: hasProfiles ? 'warning' : 'error' });
  if (hasProfiles) send('CREATE_PROFILE', PROFILE.PROFILE_NAME);
  if (!canBeSetUp) return;
  send('SET_CONFIG', SCANNER);
  send('SET_CONFIG', OUTPUT);
}

/** Once at the start: the scanner of a Zebra handheld learns to tell this app what it reads. */
export async function configureDataWedge(): Promise<void> {
  const messages = systemMessages();
  if (!messages || (await deviceService().manufacturer()) !== ZEBRA_MANUFACTURER) return;
  const stop = messages.listen([RESULT], CATEGORY, (extras) => {
    const versions = extras[`${API}.RESULT_GET_VERSION_INFO`] as { DATAWEDGE?: string } | undefined;
    if (!versions) return;
    stop();
    setUpProfile(String(versions.DATAWEDGE ?? ''));
  });
  send('GET_VERSION_INFO', '');
}

/** Hears what that scanner reads, until the function that it gives is called. */
export function listenToDataWedge(onCode: (code: string) => void): () => void {
  const onScan = (extras: Record<string, unknown>): void => {
    const code = extras['com.symbol.datawedge.data_string'];
    if (typeof code === 'string' && code) onCode(code);
  };
  return systemMessages()?.listen([SCAN], CATEGORY, onScan) ?? (() => {});
}
