import { setHostApi } from '@/core/platform/hostApi';
import { createHostApi } from '../../../desktop/bridge/hostApi';
import { listenToPages } from '../../../desktop/bridge/hostLink';
import { createPageLink } from '../../../desktop/bridge/pageLink';
import { RequestTable } from '../../../desktop/bridge/requestTable';
import { answerPrinterRequests } from '../../../desktop/devices/printers/printerChannels';
import type { ShellWindow } from '../../../desktop/shell/shell';

const KEY = 'of this start';

/** The desktop's own way to the shop's printers, without its window. Gives the function that takes it away again. */
export function linkPrinters(): () => void {
  const table = new RequestTable();
  answerPrinterRequests({ table, beforeQuit: () => {} });
  const receive = listenToPages(table, KEY);
  const link = createPageLink(KEY, (text) => receive(window, text));
  const window = { isDestroyed: false, post: (text: string) => link.receive(text) } as ShellWindow;
  setHostApi(createHostApi(link, { platform: 'win32', appDirectory: '', downloadsDirectory: '' }));
  return () => setHostApi(undefined);
}
