/** Turns one sale into one document, however often and however fast it is asked to. */
export class Closing {
  private state: 'open' | 'closing' | 'closed' = 'open';

  /** `work` gives null when there is no document: then it can be tried again. Null, too, while another press is at it. */
  async once<T>(work: () => Promise<T | null>): Promise<T | null> {
    if (this.state !== 'open') return null;
    this.state = 'closing';
    let closed: T | null = null;
    try {
      return (closed = await work());
    } finally {
      this.state = closed ? 'closed' : 'open';
    }
  }
}
