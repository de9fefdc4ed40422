import { setHostApi } from '@/core/platform/hostApi';
import { createHostApi } from '../../../desktop/bridge/hostApi';
import { listenToPages, sendEvent } from '../../../desktop/bridge/hostLink';
import { createPageLink } from '../../../desktop/bridge/pageLink';
import { RequestTable } from '../../../desktop/bridge/requestTable';
import type { Host } from '../../../desktop/host';
import { MemoryShell } from '../../../desktop/shell/memory/memoryShell';
import type { ShellWindow } from '../../../desktop/shell/shell';

const KEY = 'of this start';

type LinkedHost = Pick<Host, 'table' | 'send' | 'beforeQuit' | 'platform' | 'shell'>;

/** The desktop's own way to the shop's devices, without its window. Gives the function that takes it away again. */
export function linkHost(answer: (host: LinkedHost) => void): () => Promise<void> {
  const table = new RequestTable();
  const farewells: (() => unknown)[] = [];
  const receive = listenToPages(table, KEY);
  const link = createPageLink(KEY, (text) => receive(window, text));
  const window = { isDestroyed: false, post: (text: string) => link.receive(text) } as ShellWindow;
  answer({
    table,
    send: (event, payload) => sendEvent(window, event, payload),
    beforeQuit: (farewell) => void farewells.push(farewell),
    platform: process.platform,
    shell: new MemoryShell([]),
  });
  setHostApi(createHostApi(link, { platform: 'win32', appDirectory: '', downloadsDirectory: '' }));
  return async () => {
    setHostApi(undefined);
    await Promise.all(farewells.map((farewell) => farewell()));
  };
}
