import type { TpaPosState } from '../../core/enums';

/** What the card terminal answers; a `result` other than 0 says why it did nothing. */
export interface IngenicoReply {
  result?: number;
  /** The receipt, its copies separated by a partial cut. */
  ticket?: string;
  /** The terminal's own fields, `A001`, `A061` …; `tpa-ticket.rules.ts` reads them. */
  data?: Record<string, string | number | null | undefined>;
}

export interface IngenicoStatus extends IngenicoReply {
  /** Missing, no terminal has been set up. */
  posState?: TpaPosState;
  posStateMessage?: string;
  messageCode?: string;
  responseCode?: string;
  operatorMessage?: string;
  profileDescription?: string;
}

/** How a purchase goes on at the terminal. */
export interface IngenicoPoll {
  ppDataType?: string;
  ppDataValue?: string;
}
