/** "AABBGGRR", as the back office stores a colour, without its alpha. */
export function translateABGRToHex(abgr: string | null | undefined): string {
  if (abgr?.length !== 8) return '#000';
  return `#${abgr.slice(6, 8)}${abgr.slice(4, 6)}${abgr.slice(2, 4)}`;
}

export function addAlphaToColor(color: string, alpha = 1): string {
  const byte = Math.round(255 * Math.min(1, Math.max(0, alpha)));
  return `${color}${byte.toString(16).toUpperCase().padStart(2, '0')}`;
}
