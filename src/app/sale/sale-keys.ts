interface Session {
  readonly companyCode: string;
  readonly terminalId: number;
  readonly locationId: number;
  readonly locationPosUseMultiStation: boolean;
}

/**
 * What the keys of this till's open sales begin with; the sale's guid follows. Stations that work together
 * share the sales of their location, a single one keeps its own.
 */
export function openSalesPrefix(session: Session): string {
  const owner = session.locationPosUseMultiStation
    ? `location_id_${session.locationId}`
    : `terminal_id_${session.terminalId}`;
  return `company_code__${session.companyCode}__${owner}__pos_sale__`;
}
