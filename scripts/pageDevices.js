// Comes before the till's own scripts, as a handheld's shell would: whoever serves the page connects it to the devices.
globalThis.tillTcpClient = ({ host, port }) => {
  const line = new WebSocket(`/devices/${host}:${port}`);
  const listeners = [];
  const tell = (event, value) => {
    for (const each of listeners) if (each.event === event) each.listener(value);
  };
  const listen = (event, listener) => listeners.push({ event, listener });
  line.binaryType = 'arraybuffer';
  line.onmessage = ({ data }) => (typeof data === 'string' ? tell(data) : tell('data', new Uint8Array(data)));
  line.onclose = () => tell('close');
  return {
    on: listen,
    once: listen,
    write(bytes, done) {
      line.send(bytes);
      done(null);
    },
    end: () => line.readyState === WebSocket.OPEN && line.send('end'),
    setTimeout() {},
    resume() {},
    destroy: () => line.close(),
  };
};
// The demo's printers have addresses that only this machine knows.
globalThis.tillLanInterface = async () => ({
  ip: '127.0.0.9',
  subnetMask: '255.255.255.240',
  socketInterface: 'ethernet',
});
globalThis.tillNativeModules = {
  IpPrinterDiscovery: {
    constants: {},
    operations: {
      discover: async (search) => (await fetch('/printers', { method: 'POST', body: JSON.stringify(search) })).json(),
      cancel: async () => {},
    },
    listen: () => () => {},
  },
};
globalThis.tillLocalFetch = async (request) => {
  try {
    const answer = await fetch('/relay', { method: 'POST', body: JSON.stringify(request) });
    return await answer.json();
  } catch (error) {
    return { success: false, status: 0, error: String(error) };
  }
};
