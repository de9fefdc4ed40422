import { spawn } from 'node:child_process';
import { describeError } from './describeError';
import { texts } from './texts';

const TITLE = 'Vornex POS';

const REASONS = new Map([
  ['ENOSPC', texts.diskFull],
  ['EROFS', texts.diskReadOnly],
]);

/** The text travels in the environment: a path in it must never be read as a command. */
const WINDOWS_BOX =
  'Add-Type -AssemblyName PresentationFramework; ' +
  `[void][Windows.MessageBox]::Show($env:TILL_MESSAGE, '${TITLE}', 'OK', 'Error')`;
const MAC_BOX = `display alert "${TITLE}" message (system attribute "TILL_MESSAGE") as critical`;

/** What each system can show without the browser, which may be the very thing that is missing. */
const boxes = (text: string): Record<string, string[][]> => ({
  win32: [['powershell', '-NoProfile', '-Command', WINDOWS_BOX]],
  darwin: [['osascript', '-e', MAC_BOX]],
  linux: [
    ['zenity', '--error', '--no-markup', `--title=${TITLE}`, `--text=${text}`],
    ['xmessage', '-center', text],
  ],
});

/** True once somebody has closed the window. */
const show = ([program = '', ...args]: string[], text: string): Promise<boolean> =>
  new Promise((resolve) => {
    const box = spawn(program, args, {
      env: { ...process.env, TILL_MESSAGE: text },
      stdio: 'ignore',
      windowsHide: true,
    });
    box.on('error', () => resolve(false));
    box.on('exit', (code) => resolve(code === 0));
  });

/** A till that doesn't start has no page to say why, and nobody at the counter sees a console. */
export async function showStartFailure(error: unknown): Promise<void> {
  const reason = REASONS.get((error as NodeJS.ErrnoException).code ?? '') ?? describeError(error);
  const text = `${texts.cannotStart}\n\n${reason}`;
  for (const box of boxes(text)[process.platform] ?? []) if (await show(box, text)) return;
}
