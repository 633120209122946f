import type { OfflineInfo } from '../../records/offline.model';
import { type Facts, setting } from './setting';

/** Several stations at one location, and selling offline. */
export const rows = {
  // Several stations
  locationPosUseMultiStation: setting('location__pos_use_multi_station', false),
  locationPosMultiStationOfflineSerie: setting('location__pos_multi_station_offline_serie', 0),
  locationPosMultiStationOfflineSerieName: setting('location__pos_multi_station_offline_serie_name', ''),
  locationPosMasterStationIp: setting('location__pos_master_station_ip', ''),
  locationPosMasterStationMac: setting('location__pos_master_station_mac', ''),
  terminalMacAddress: setting('terminal__terminal_mac_address', ''),

  // Offline
  offlineInfo: setting('offline_info', {} as OfflineInfo),
  posSyncTime: setting('config_system__pos_sync_time', 0),
};

/** Keys that only the rules here read, or nobody yet, with what they are until the cloud service says otherwise. */
export const unnamed = {
  location__pos_use_multi_station_offline: false,
};

/** Somebody may have typed it like the address of a page. */
export const locationPosMasterStationIpWithPort = ({ record }: Facts) =>
  `http://${record.location__pos_master_station_ip.replace(/^https?:\/\/|\/.*$/g, '')}:4100/`;
export const locationPosMasterStationLocalhostWithPort = () => 'http://127.0.0.1:4100/';

export const locationPosMultiStationOffline = (facts: Facts) =>
  canUseOffline(facts) && facts.record.location__pos_use_multi_station_offline;

export const canUseFullOffline = () => true;
export const canUseOffline = ({ record }: Facts) => Boolean(record.offline_info.can_use_offline);
export const statusReasons = ({ record }: Facts) => record.offline_info.status_reasons || [];
/** Signs the documents that are made offline. */
export const privateKey = ({ record }: Facts) => record.offline_info.private_key || '';
export const dateKey = ({ record }: Facts) => record.offline_info.date_key || '';
export const taxRegionId = ({ record }: Facts) => record.offline_info.tax_region_id;
export const taxRegionCode = ({ record }: Facts) => record.offline_info.tax_region_code;

/** The series of documents that are made offline. */
export const serieOffline = ({ record }: Facts) => record.offline_info.serie_info || [];
export const serieOfflineId = ({ record }: Facts) => record.offline_info.offline_serie?.id;
export const serieOfflinePath = ({ record }: Facts) => record.offline_info.offline_serie?.db_path;
export const serieOfflineCreated = ({ record }: Facts) => record.offline_info.offline_serie?.db_created;

export const syncKey = ({ record }: Facts) => `${record.company_code}-${record.location_id}`;
export const syncSalesKey = (facts: Facts) => `${syncKey(facts)}-${serieOfflineId(facts) || 0}`;
