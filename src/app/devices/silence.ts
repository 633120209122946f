/** No question to a device takes so long, with its answer and the pause before the next one. */
const LONGEST_ROUND = 20_000;

/** How long a device has not been heard, looked at after each question. */
export class Silence {
  private since = Date.now();
  private lookedAt = this.since;

  /** In milliseconds. A computer that slept has heard nobody meanwhile, and begins to listen when it wakes. */
  lasted(): number {
    const now = Date.now();
    if (now - this.lookedAt > LONGEST_ROUND) this.since = now;
    this.lookedAt = now;
    return now - this.since;
  }
}
