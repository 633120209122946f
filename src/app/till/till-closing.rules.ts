interface TillClosingSettings {
  readonly isStaff: boolean;
  readonly posCanCloseTillsWithPendingSales: boolean;
  readonly posCanCloseTillsWithPendingSalesIgnoreStaff: boolean;
}

/** The company lets this operator close a till whatever is still open. */
export function mayCloseWithOpenSales(settings: TillClosingSettings): boolean {
  return (
    settings.posCanCloseTillsWithPendingSales ||
    (settings.isStaff && settings.posCanCloseTillsWithPendingSalesIgnoreStaff)
  );
}
