import { once } from 'node:events';
import { cp, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { runHost } from './runningHost';

/** Tells as soon as the page has taken its splash away and drawn what is under it. */
const WATCH = `
const look = () => {
  if (document.getElementById('splash-overlay')) requestAnimationFrame(look);
  else requestAnimationFrame(() => fetch(tillEnvironment.API + 'first-screen', { method: 'POST' }));
};
addEventListener('DOMContentLoaded', look);
`;

export interface StartsToMeasure {
  /** What the till finds there it restores. The first start on a new folder makes the browser's profile too. */
  userData: string;
  starts: number;
  /** The folder of the built page. */
  page?: string;
  /** Known to the page before its first script. */
  given?: Record<string, unknown>;
}

/** The built till, whose page tells when its first screen stands. */
async function copyTill({ page = 'dist/page', given = {} }: StartsToMeasure): Promise<string> {
  const folder = await mkdtemp(path.join(tmpdir(), 'till-start-'));
  await cp('dist/host', path.join(folder, 'host'), { recursive: true });
  await cp(page, path.join(folder, 'page'), { recursive: true });
  const document = path.join(folder, 'page', 'index.html');
  const html = await readFile(document, 'utf8');
  await writeFile(document, html.replace('<head>', '<head><script src="/watch.js"></script>'));
  const script = `Object.assign(globalThis, ${JSON.stringify(given)});${WATCH}`;
  await writeFile(path.join(folder, 'page', 'watch.js'), script);
  return folder;
}

/** Milliseconds from `node` to the first screen, for each start. */
export async function measureStarts(options: StartsToMeasure): Promise<number[]> {
  const program = await copyTill(options);
  let stands = (): void => {};
  const server = createServer((request, response) => {
    if (request.url === '/first-screen') stands();
    response.writeHead(404).end();
  }).listen(0, '127.0.0.1');
  await once(server, 'listening');
  const environment = {
    TILL_USER_DATA: options.userData,
    TILL_API: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    TILL_DISPLAYS: '{0,0 1920x1080}',
  };
  try {
    const times: number[] = [];
    for (let count = 0; count < options.starts; count += 1) {
      const firstScreen = new Promise<void>((resolve) => {
        stands = resolve;
      });
      const start = performance.now();
      const till = runHost(path.join(program, 'host', 'main.mjs'), environment);
      await Promise.race([firstScreen, till.ended.then(() => Promise.reject(new Error(till.output())))]);
      times.push(performance.now() - start);
      till.process.kill();
      await till.ended;
    }
    return times;
  } finally {
    server.closeAllConnections();
    server.close();
    await rm(program, { recursive: true, force: true });
  }
}
