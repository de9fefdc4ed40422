import type { Connect } from './types';

/** Loaded when the till first needs the hub, so the first screen doesn't wait for it. */
export async function loadSignalR(): Promise<Connect> {
  const { HubConnectionBuilder, LogLevel } = await import('@microsoft/signalr');
  return (url, accessTokenFactory) =>
    new HubConnectionBuilder().withUrl(url, { accessTokenFactory }).configureLogging(LogLevel.None).build();
}
