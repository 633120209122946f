/*
 * Runs `isMasterStation` over pairs of addresses, the location's first and the station's own
 * second.
 */
import type { StationAddresses } from '../../core/records/agent.model';
import { isMasterStation } from './master-station.rules';

const station = (mac: string, ip: string): StationAddresses => ({ mac, ip });

// In the last row both sides are empty and therefore equal; `isSameAddress` rules out '' first, or
// every station would match.
it.each<[string, StationAddresses, StationAddresses, boolean]>([
  ['the same MAC, whatever its letters', station('aa:01', '10.0.0.1'), station('AA:01', '10.0.0.7'), true],
  ['the same IP with another network card', station('AA:01', '10.0.0.1'), station('AA:02', '10.0.0.1'), true],
  ['neither', station('AA:01', '10.0.0.1'), station('AA:02', '10.0.0.2'), false],
  ['a location that names no master', station('', ''), station('', ''), false],
])('%s', (_case, location, own, isMaster) => {
  expect(isMasterStation(location, own)).toBe(isMaster);
});
