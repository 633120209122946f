import type { StationAddresses } from '../../core/records/agent.model';

/** Whether the location means this station: one address is enough, as a computer may get another network card. */
export const isMasterStation = (location: StationAddresses, own: StationAddresses): boolean =>
  isSameAddress(location.mac, own.mac) || isSameAddress(location.ip, own.ip);

export const isSameAddress = (a: string, b: string) => a !== '' && a.toUpperCase() === b.toUpperCase();
