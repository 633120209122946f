// Plays the program around the till on a phone or tablet: `/?device=tablet` begins it, `/?device=` ends it.
(() => {
  // `?device=` gives an empty string, which is stored and ends the play; without the parameter the
  // earlier choice stays for this tab.
  const asked = new URLSearchParams(location.search).get('device');
  if (asked !== null) sessionStorage.setItem('device', asked);
  const formFactor = sessionStorage.getItem('device');
  if (formFactor !== 'phone' && formFactor !== 'tablet') return;

  // A refusal is thrown as bare text, just as the simulated devices throw it.
  const ask = async (name, ...args) => {
    const reply = await fetch(`/desk/shell/${name}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(args),
    });
    const answer = await reply.json();
    if (!reply.ok) throw answer.message;
    return answer;
  };

  // `part('serial', 'list')` gives { list }, which posts its arguments to /desk/shell/serial/list.
  const part = (name, ...operations) =>
    Object.fromEntries(
      operations.map((operation) => [operation, (...args) => ask(`${name}/${operation}`, ...args)]),
    );

  globalThis.posSettings = { ...globalThis.posSettings, formFactor };
  globalThis.posShell = {
    http: {
      send: async ({ method, url, body }) => {
        const headers = { 'content-type': 'application/json' };
        const reply = await fetch(url, {
          method,
          ...(body !== undefined && { headers, body: JSON.stringify(body) }),
        });
        // The body is handed on as text, unparsed, for success and failure alike.
        const text = await reply.text();
        if (!reply.ok) throw { status: reply.status, error: text };
        return { status: reply.status, data: text };
      },
    },
    lowEnergy: {
      ...part(
        'lowEnergy',
        'isEnabled',
        'stopScan',
        'connect',
        'disconnect',
        'requestMtu',
        'refreshDeviceCache',
      ),
      // The devices arrive together once the scan has been answered, and are then reported one by
      // one.
      scan: async (seconds, found) => (await ask('lowEnergy/scan', seconds)).forEach(found),
      // The bytes are spread into an array because a typed array would become an object with index
      // keys in JSON. `void` drops the empty list that the server sends for no result.
      write: async (id, service, characteristic, bytes) =>
        void (await ask('lowEnergy/write', id, service, characteristic, [...bytes])),
    },
    serial: {
      ...part('serial', 'list', 'connect', 'disconnect', 'clear'),
      write: async (bytes) => void (await ask('serial/write', [...bytes])),
    },
    activities: { packageId: 'test.tessaro.pos', ...part('activities', 'startForResult') },
  };
})();
