/** The pictures of the icons that the sources name: scripts/usedIcons.ts finds them. */
declare module 'virtual:icons' {
  const pictures: Record<string, import('./glyphs').Picture>;
  export default pictures;
}
