import { delay } from '../../core/utils/browser';

/**
 * Spares a slow device: writes closer together than `pause` wait, and of those that wait only the newest goes out,
 * so that the last thing shown is the last thing said.
 */
export function newestOnly<T>(
  pause: number,
  write: (value: T) => Promise<boolean>,
): (value: T) => Promise<boolean> {
  let isResting = false;
  let waiting: { value: T; written: Promise<boolean>; settle: (result: Promise<boolean>) => void } | null =
    null;

  const send = (value: T): Promise<boolean> => {
    isResting = true;
    void delay(pause).then(() => {
      isResting = false;
      const next = waiting;
      waiting = null;
      next?.settle(send(next.value));
    });
    return write(value);
  };

  return (value) => {
    if (!isResting) return send(value);
    if (!waiting) {
      let settle!: (result: Promise<boolean>) => void;
      const written = new Promise<boolean>((resolve) => (settle = resolve));
      waiting = { value, written, settle };
    }
    waiting.value = value;
    return waiting.written;
  };
}
