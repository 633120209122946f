// Runs in the measured page: the time from the next key until the list's first row is painted with another text.
globalThis.timeNextKey = (firstRow) => {
  const textOf = () => document.querySelector(firstRow)?.textContent;
  const before = textOf();
  globalThis.keyTime = new Promise((resolve) => {
    const painted = new MessageChannel();
    const watch = (event) => {
      painted.port1.onmessage = () => resolve(performance.now() - event.timeStamp);
      const look = () =>
        textOf() === before ? requestAnimationFrame(look) : painted.port2.postMessage(null);
      requestAnimationFrame(look);
    };
    document.addEventListener('keydown', watch, { once: true, capture: true });
  });
};
