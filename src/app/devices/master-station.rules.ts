export interface Addresses {
  mac: string;
  ip: string;
}

/** The station whose agent answers from the address that the location names. */
export function isMasterStation(location: Addresses, own: Addresses): boolean {
  const isSame = (a: string, b: string) => a !== '' && a.toLowerCase() === b.toLowerCase();
  return isSame(location.mac, own.mac) || isSame(location.ip, own.ip);
}
