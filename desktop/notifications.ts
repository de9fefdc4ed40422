import type { Host } from './host';

export function answerNotifications(host: Host): void {
  const { shell, table } = host;
  table.handle('pushNotifications:showLocal', ([{ title, body, silent, action }]) => {
    if (!title || !shell.showsNotifications) return;
    shell.notify({ title, body: body ?? '', silent: silent === true }, () => {
      host.comeForward();
      if (action) host.send('pushNotifications:onNotificationClick', action);
    });
  });
}
