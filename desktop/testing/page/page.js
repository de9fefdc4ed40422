// Does what the test tells it: each command names something of the page, and calls it when it is a function.
const asked = new URLSearchParams(location.search).get('secondaryDisplay') === 'true' ? 'guest' : 'main';
const address = tillEnvironment.API;

const channel = new BroadcastChannel('test');
const heard = [];
channel.onmessage = ({ data }) => heard.push(data);

const refused = [];
addEventListener('securitypolicyviolation', ({ effectiveDirective, blockedURI }) => {
  refused.push(`${effectiveDirective} ${blockedURI}`);
});

const openStore = () =>
  new Promise((resolve, reject) => {
    const request = indexedDB.open('test', 1);
    request.onupgradeneeded = () => request.result.createObjectStore('kept');
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

const settle = (request) =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

globalThis.test = {
  atStart: { platform: hostApi.platform, appDirectory: hostApi.appDirectory, downloads: hostApi.downloadsDirectory },
  heard,
  say: (text) => channel.postMessage(text),
  keep: async (value) =>
    void (await settle((await openStore()).transaction('kept', 'readwrite').objectStore('kept').put(value, 'x'))),
  kept: async () => settle((await openStore()).transaction('kept').objectStore('kept').get('x')),
  size: () => ({ width: innerWidth, height: innerHeight, left: screenX }),
  /** The user closing the window. A page can't while there is a way back to the splash, which a new page may have. */
  close: () => {
    close();
    setTimeout(test.close, 100);
  },
  /** Seconds that the sound lasts, once it can be heard from there on. */
  lengthOfSound: (src, from) =>
    new Promise((resolve, reject) => {
      const sound = new Audio(src);
      sound.onloadedmetadata = () => {
        sound.currentTime = from;
      };
      sound.onseeked = () => resolve(sound.duration);
      sound.onerror = () => reject(new Error(sound.error.message));
    }),
  refused,
  listenForUpdates: () => hostApi.autoUpdater.onUpdateDownloaded((update) => heard.push(update)),
  listenForUrls: () => void desktopShim.onOpenedWithUrl((url) => heard.push(url)),
};

async function run({ name, args }) {
  const path = name.split('.');
  const owner = path.slice(0, -1).reduce((value, key) => value[key], globalThis);
  const member = owner[path.at(-1)];
  return typeof member === 'function' ? member.apply(owner, args) : member;
}

async function serve() {
  const page = crypto.randomUUID();
  for (;;) {
    const command = await (await fetch(`${address}next?window=${asked}&page=${page}`)).json();
    const answer = await run(command).then(
      (value) => ({ value }),
      (error) => ({ error: error.message }),
    );
    const body = JSON.stringify(answer, (_key, value) => (value instanceof Uint8Array ? { bytes: [...value] } : value));
    await fetch(`${address}answer?id=${command.id}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body,
    });
  }
}

serve();
