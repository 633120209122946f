import { HttpContext, HttpContextToken } from '@angular/common/http';

/** How a request behaves towards the operator. Left out, it is loud and has the usual time limit. */
export interface Manner {
  /**
   * Nobody waits for it: polling, synchronisation, background loads. It only rejects; no alert and no refusal
   * screen tells of it. "asked-again": an answer that gets lost is no matter, but a refused session is.
   */
  quiet?: boolean | 'asked-again';
  /** Milliseconds without a sign of the reply, after which it counts as unanswered. It may have worked all the same. */
  within?: number;
  /**
   * Asked when the reply takes longer than usual. If the other side does not even answer this, the request counts as
   * unanswered at once; if it does, it is at work, and the wait goes on.
   */
  isThere?: () => Promise<boolean>;
}

const MANNER = new HttpContextToken<Manner>(() => ({}));

/** Goes among the options of a request: `http.get(url, inManner({ quiet: true, within: 3000 }))`. */
export function inManner(manner: Manner = {}): { context: HttpContext } {
  return { context: new HttpContext().set(MANNER, manner) };
}

export function mannerOf({ context }: { context: HttpContext }): Manner {
  return context.get(MANNER);
}
