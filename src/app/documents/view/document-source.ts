import type { ActionButton } from '../../components/actions/action-button';

/** What the view draws of a document. */
export interface ShownDocument {
  /** Factura-Recibo */
  name: string;
  /** FR 2026A/12 */
  key: string;
  states: readonly { text: string; color: string }[];
  /** Why it was annulled. */
  reason?: string;
  /** What is still to be paid, when there is something. */
  due?: string;
  atCud?: string;
  /** The document that it was made from. */
  originId?: number | null;
  /** Markup. */
  page: string;
  documentActions: readonly ActionButton[];
  printActions: readonly ActionButton[];
}

/** Where a document comes from, and what can be done with it there. */
export interface DocumentSource {
  /** Reads it anew. Rejects with `Cancelled` when there is nothing to show and the operator knows why. */
  load(): Promise<ShownDocument>;
  /** Rejects with `Cancelled` when the operator steps back, or has read what went wrong. */
  run(action: string): Promise<void>;
  /** Whatever is done with it ends the view. */
  readonly isOneShot?: boolean;
}

export const actionKey = (id: string, text: string, icon: string, iconColor = 'primary'): ActionButton => ({
  id,
  text,
  icon,
  iconColor,
  secondary: true,
  bottom: true,
  size: 12,
});
