interface Session {
  readonly companyCode: string;
  readonly terminalId: number;
  readonly locationId: number;
  readonly locationPosUseMultiStation: boolean;
}

/** The only place that spells the keys under which sales are stored; other programs read them too. */
export const saleKeys = {
  /**
   * What the keys of this till's open sales begin with; the sale's guid follows. Stations that work together share
   * the sales of their location, a single one keeps its own.
   */
  openSales: (session: Session): string => `${ofStore(session)}pos_sale__`,
  /** The same for what the kitchen still has to prepare of closed sales. Programs that read open sales pass it by. */
  kitchenSales: (session: Session): string => `${ofStore(session)}pos_kds__`,
  /** The same for orders that wait for their kitchen printer. */
  lateTickets: (session: Session): string => `${ofStore(session)}pos_late_ticket__`,
  /** The sale that a waiter's terminal works on, until it goes back to the master station. */
  activeSale: (session: Session): string => `${ofTerminal(session)}pos_active_sale`,
  lastSale: (session: Session): string => `${ofTerminal(session)}pos_last_sale`,
  lastOrderNumber: (session: Session): string => `${ofLocation(session)}pos_last_order_number`,
  /** Sales of this terminal that have become a document. */
  finalizedSales: (session: Session): string => `${ofTerminal(session)}pos_finalized_sales`,
  /** The documents that the cloud service made for this terminal, by their ids. */
  issuedDocuments: (session: Session): string => `${ofTerminal(session)}pos_issued_documents`,
  /** Sales in the store that are damaged, as this terminal's operator has read. */
  damagedSales: (session: Session): string => `${ofTerminal(session)}pos_damaged_sales`,
  /** What the keys of works begin with that this terminal has still to finish. */
  unfinishedWorks: (session: Session): string => `${ofTerminal(session)}pos_unfinished__`,
};

const ofTerminal = ({ companyCode, terminalId }: Session) =>
  `company_code__${companyCode}__terminal_id_${terminalId}__`;
const ofLocation = ({ companyCode, locationId }: Session) =>
  `company_code__${companyCode}__location_id_${locationId}__`;
const ofStore = (session: Session) =>
  session.locationPosUseMultiStation ? ofLocation(session) : ofTerminal(session);
