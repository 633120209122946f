/** A finger that holds still still trembles by this much. */
export const TREMBLE = 10;
/** A quick finger slides this far over the glass while it taps. */
const SLIDE = 24;

interface Slide {
  /** How far the finger is from where it came down, in pixels. */
  distance: number;
  /** A list around the key has moved with the finger. */
  hasScrolled: boolean;
  /** A list around the key could move the way the finger goes, or has reached its end there. */
  isInList: boolean;
  isOnKey: boolean;
}

/** Whether a finger that wandered still presses the key on which it came down. */
export function stillPresses({ distance, hasScrolled, isInList, isOnKey }: Slide): boolean {
  if (distance <= TREMBLE) return true;
  if (hasScrolled) return false;
  return distance <= SLIDE || (isOnKey && !isInList);
}
