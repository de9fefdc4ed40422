import { spawn } from 'node:child_process';

const OPENERS: Record<string, string[]> = {
  win32: ['rundll32', 'url.dll,FileProtocolHandler'],
  darwin: ['open'],
};

/** Web addresses, mail and telephone numbers only: anything else could start a program. */
function outsideCommand(url: string): [command: string, args: string[]] {
  const address = new URL(url);
  if (!['https:', 'http:', 'mailto:', 'tel:'].includes(address.protocol))
    throw new Error(`Can't open ${address.protocol}`);
  const [command = 'xdg-open', ...args] = OPENERS[process.platform] ?? [];
  return [command, [...args, address.href]];
}

export function openOutside(url: string): void {
  spawn(...outsideCommand(url), { stdio: 'ignore', detached: true })
    .on('error', (error) => console.warn(`Can't open ${url}:`, error))
    .unref();
}
