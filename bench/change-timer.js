// Runs in the measured page: the time from the next event of a kind until an element is painted with another text.
globalThis.timeNext = (event, element) => {
  const textOf = () => document.querySelector(element)?.textContent;
  const before = textOf();
  globalThis.changeTime = new Promise((resolve) => {
    const painted = new MessageChannel();
    // The page may change the text in the same frame as we ask, so we look once that frame is painted.
    const nextFrame = () => requestAnimationFrame(() => painted.port2.postMessage(null));
    const watch = ({ timeStamp }) => {
      painted.port1.onmessage = () =>
        textOf() === before ? nextFrame() : resolve(performance.now() - timeStamp);
      nextFrame();
    };
    // On the window, before the till keeps the event to itself.
    addEventListener(event, watch, { once: true, capture: true });
  });
};
