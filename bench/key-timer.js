// Runs in the measured page: the time from the next key until the list's first row is painted with another text.
globalThis.timeNextKey = (firstRow) => {
  const textOf = () => document.querySelector(firstRow)?.textContent;
  const before = textOf();
  globalThis.keyTime = new Promise((resolve) => {
    const painted = new MessageChannel();
    // The page may change the row in the same frame as we ask, so we look once that frame is painted.
    const nextFrame = () => requestAnimationFrame(() => painted.port2.postMessage(null));
    const watch = (event) => {
      painted.port1.onmessage = () =>
        textOf() === before ? nextFrame() : resolve(performance.now() - event.timeStamp);
      nextFrame();
    };
    document.addEventListener('keydown', watch, { once: true, capture: true });
  });
};
