interface Identification {
  readonly posUseSalesmanAuthentication: boolean;
  readonly terminalPosUseLayoutKds: boolean;
  readonly activeSalesmanId: number;
}

/** Where salesmen identify themselves, nothing may lie above the lock: it would be answered by nobody in particular. */
export function isSomebodyHere(settings: Identification): boolean {
  const { posUseSalesmanAuthentication, terminalPosUseLayoutKds, activeSalesmanId } = settings;
  return !posUseSalesmanAuthentication || terminalPosUseLayoutKds || activeSalesmanId > 0;
}
