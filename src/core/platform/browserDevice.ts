import { perStore } from '@/core/store/holder';
import type { DeviceService } from './deviceService';
import { keyValueStore } from './keyValueStore';

const ENTRY = '@VornexPOS:device';
const SMALLEST_TABLET = 600;

interface Hints {
  model?: string;
  platformVersion?: string;
}

/** What Chromium alone tells; elsewhere these stay empty. */
interface ChromiumNavigator {
  userAgentData?: {
    brands: { brand: string }[];
    getHighEntropyValues(names: string[]): Promise<Hints>;
  };
  deviceMemory?: number;
}

interface Heap {
  memory?: { jsHeapSizeLimit: number; usedJSHeapSize: number };
}

interface Identity {
  deviceId: string;
  createdAt: number;
}

const browser = (): Partial<Navigator & ChromiumNavigator> => globalThis.navigator ?? {};

const place = perStore((): { identity: Promise<Identity> | null } => ({ identity: null }));

async function readIdentity(): Promise<Identity> {
  const kept = await keyValueStore.get(ENTRY);
  if (kept) return JSON.parse(kept) as Identity;
  const made = { deviceId: crypto.randomUUID(), createdAt: Date.now() };
  await keyValueStore.set(ENTRY, JSON.stringify(made));
  return made;
}

/** Two that ask at once get the same one; after a failure the next one tries again. */
function ownIdentity(): Promise<Identity> {
  const known = place();
  known.identity ??= readIdentity();
  known.identity.catch(() => {
    known.identity = null;
  });
  return known.identity;
}

/** A desktop may have a touch screen as well; tablets of one maker call themselves desktops. */
function isTablet(): boolean {
  const { userAgent = '', maxTouchPoints = 0 } = browser();
  const { width = 0, height = 0 } = globalThis.screen ?? {};
  const isHandheld = /android|iphone|ipad/i.test(userAgent) || (/macintosh/i.test(userAgent) && maxTouchPoints > 1);
  return isHandheld && Math.min(width, height) >= SMALLEST_TABLET;
}

export const browserDevice: DeviceService = {
  async describe() {
    const { userAgentData, deviceMemory = 0, storage } = browser();
    const [hints, space, own] = await Promise.all([
      userAgentData?.getHighEntropyValues(['model', 'platformVersion']).catch(() => undefined),
      storage?.estimate().catch(() => undefined),
      ownIdentity().catch(() => undefined),
    ]);
    const model = hints?.model ?? '';
    return {
      brand: userAgentData?.brands.find(({ brand }) => !/not.a.brand/i.test(brand))?.brand ?? '',
      model,
      modelId: model,
      systemVersion: hints?.platformVersion ?? '',
      isTablet: isTablet(),
      carrier: '',
      firstInstallTime: own?.createdAt ?? 0,
      freeDiskStorage: (space?.quota ?? 0) - (space?.usage ?? 0),
      totalMemory: deviceMemory * 1024 ** 3,
    };
  },

  manufacturer: async () => 'unknown',

  uniqueId: async () => (await ownIdentity()).deviceId,

  /** What the page may take and has taken: a till that nears this limit gets slow and dies. */
  async memory() {
    const heap = (globalThis.performance as Heap | undefined)?.memory;
    if (!heap) throw new Error('This browser does not tell its memory use');
    return { total: heap.jsHeapSizeLimit, used: heap.usedJSHeapSize };
  },
};
