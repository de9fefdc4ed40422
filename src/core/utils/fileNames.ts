/** A name that came from outside, without the folders it may carry; nothing when no name is left. */
export function bareFileName(name: string | null | undefined): string {
  const bare = (name ?? '').split(/[/\\]/).at(-1) ?? '';
  return bare === '.' || bare === '..' ? '' : bare;
}
