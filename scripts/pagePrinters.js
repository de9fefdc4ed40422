// Comes before the till's own scripts, as a handheld's shell would: papers go to whoever serves the page, who prints them.
globalThis.tillTcpClient = ({ port }) => {
  const listeners = {};
  const listen = (event, listener) => {
    listeners[event] = listener;
  };
  queueMicrotask(() => listeners.connect?.());
  return {
    on: listen,
    once: listen,
    async write(bytes, done) {
      const answer = await fetch(`/printers/${port}`, { method: 'POST', body: bytes }).catch(() => null);
      done(answer?.ok ? null : new Error('connection closed'));
    },
    end: () => listeners.close?.(),
    setTimeout() {},
    resume() {},
    destroy() {},
  };
};
