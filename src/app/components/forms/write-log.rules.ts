/**
 * Remembers when each field was last written, so that a reply can't undo what came after its question:
 * neither the operator's typing nor what a younger question has brought.
 */
export class WriteLog {
  private time = 0;
  private readonly written = new Map<string, number>();

  /** The moment of a question, to be handed in again with its reply. */
  now(): number {
    return ++this.time;
  }

  note(field: string, at = this.now()): void {
    this.written.set(field, at);
  }

  isNewer(field: string, at: number): boolean {
    return (this.written.get(field) ?? 0) > at;
  }
}
