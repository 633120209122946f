import type { DeviceSettings } from './device-settings.model';
import type { PrintItem } from './print-reply.model';

/** What a station's device agent says about itself. */
export interface AgentStatus {
  computerName?: string;
  isWin?: boolean;
  /** It keeps the company's own look. */
  useBranding?: boolean;
  /** It keeps the databases of synchronisation and of offline sales. */
  useSync?: boolean;
  /** Offline documents take their date from its clock. */
  useSyncServerDate?: boolean;
  useSyncServerOffline?: boolean;
  /** It stores an offline sale and its number in one step. */
  useSyncServerMultiOffline?: boolean;
}

/** The network addresses of a station; empty where they are not known. */
export interface StationAddresses {
  mac: string;
  ip: string;
}

export interface StoredCredentials {
  username: string;
  password: string;
}

/** The look that a company has given its stations. */
export type Branding = Partial<Record<`brand_${string}`, string | number | boolean | null>>;

/** What the agent is told about a printer, and what it prints there. */
export interface PrinterJob {
  /** As the agent lists the printer. */
  printerName: string;
  /** Its port. */
  printerAddress: string;
  printerSettings: DeviceSettings;
  /** The printer hangs on this station's own computer. */
  printerIsLocalDevice?: boolean;
  data?: readonly PrintItem[];
}
