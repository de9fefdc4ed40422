/** "AABBGGRR", as the back office stores a colour, without its alpha. */
export function translateABGRToHex(abgr: string | null | undefined): string {
  if (abgr?.length !== 8) return '#000';
  return `#${abgr.slice(6, 8)}${abgr.slice(4, 6)}${abgr.slice(2, 4)}`;
}

export function addAlphaToColor(color: string, alpha = 1): string {
  const byte = Math.round(255 * Math.min(1, Math.max(0, alpha)));
  return `${color}${byte.toString(16).toUpperCase().padStart(2, '0')}`;
}

/** Red, green, blue and, where there is one, alpha, of "#rgb", "#rgba", "#rrggbb" or "#rrggbbaa". */
function channelsOf(color: string): number[] | null {
  const digits = /^#([\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i.exec(color)?.[1];
  if (!digits) return null;
  const pairs = digits.length < 6 ? [...digits].map((digit) => digit + digit) : digits.match(/../g);
  return pairs?.map((pair) => Number.parseInt(pair, 16)) ?? null;
}

const toHex = (channels: number[]): string =>
  `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;

function mixWith(color: string, other: number, share: number): string {
  const channels = share >= 0 && share <= 1 ? channelsOf(color) : null;
  if (!channels) return color;
  return toHex(channels.map((own, index) => (index < 3 ? Math.round(own * (1 - share) + other * share) : own)));
}

/** The colour mixed with black, by a share from 0 to 1; what is no hex colour comes back as it is. */
export const darkenColor = (color: string, share: number): string => mixWith(color, 0, share);
/** The colour mixed with white. */
export const lightenColor = (color: string, share: number): string => mixWith(color, 255, share);

const CHANNELS = ['red', 'green', 'blue'] as const;

/** The colour with more or less of one channel, without its alpha. */
export function changeRGBColorByOffset(color: string, channel: (typeof CHANNELS)[number], offset: number): string {
  const channels = channelsOf(color)?.slice(0, 3);
  if (!channels) return color;
  const changed = CHANNELS.indexOf(channel);
  return toHex(channels.map((own, index) => (index === changed ? Math.min(255, Math.max(0, own + offset)) : own)));
}

/** Whether white text can be read on it better than black; what is no hex colour counts as light. */
export function isDarkColor(color: string): boolean {
  const [red = 255, green = 255, blue = 255] = channelsOf(color) ?? [];
  return 0.299 * red + 0.587 * green + 0.114 * blue < 120;
}
