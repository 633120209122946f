import type { StationAddresses } from '../../core/records/agent.model';

/**
 * Whether the location means this station. A network may lease the master's former IP address to another
 * station, so the IP counts only where one of the MAC addresses is missing.
 */
export function isMasterStation(location: StationAddresses, own: StationAddresses): boolean {
  if (location.mac && own.mac) return isSameAddress(location.mac, own.mac);
  return location.ip !== '' && isSameAddress(location.ip, own.ip);
}

export const isSameAddress = (a: string, b: string) => a.toUpperCase() === b.toUpperCase();
