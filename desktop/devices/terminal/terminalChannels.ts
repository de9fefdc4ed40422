import { connect } from 'node:net';
import { TerminalLink } from '../../../src/core/platform/terminalLink';
import { TerminalLog } from '../../../src/core/platform/terminalLog';
import type { Host } from '../../host';

const log = (text: string): void => console.log(text);

/** The card terminal on the shop's network: one connection for its work, and one on which it tells how far it is. */
export function answerTerminalRequests(host: Pick<Host, 'table' | 'beforeQuit' | 'send'>): void {
  const link = new TerminalLink(connect, log);
  const terminalLog = new TerminalLog(connect, log);
  const { table } = host;
  table.handle('hardware:terminal:sendRequest', async ([{ config, createNew }]) => ({
    success: true,
    data: await link.sendRequest(config, createNew),
  }));
  table.handle('hardware:terminal:closeConnection', ([{ force }]) => ({
    success: true,
    closed: link.endConnection(force),
  }));
  table.handle('hardware:terminal:getStatus', () => ({ success: true, status: link.getStatus() }));
  table.handle('hardware:terminal:isAvailable', () => ({ success: true, available: link.isAvailable() }));
  table.handle('hardware:terminal:connectToLogClient', async ([{ ip, port }]) => {
    const hear = (text: string) => host.send('hardware:terminal:logClientData', text);
    if (!terminalLog.isConnectedTo(ip, port)) await terminalLog.connectAndListen(ip, port, hear);
    return true as const;
  });
  table.handle('hardware:terminal:closeLogClient', () => {
    terminalLog.destroy();
    return true;
  });
  host.beforeQuit(() => {
    terminalLog.destroy();
    link.endConnection(true);
  });
}
