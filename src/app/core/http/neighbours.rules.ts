import { parsedUrl } from '../utils/texts.rules';

/** Who a request goes to. Each neighbour gets its own credentials and speaks its own kind of failure. */
export type Neighbour = 'cloud' | 'sign-in' | 'probe' | 'agent' | 'cash-machine' | 'other';

export interface KnownAddresses {
  /** Scheme and host of the cloud service. */
  cloud: string;
  contentDelivery: string;
  /** As typed by the shop, often without a scheme; empty when the company has no such machine. */
  cashMachine: string;
}

const AGENT_PORTS = ['4100', '4101'];

/** Compares whole origins: a password or token must never reach a host whose name only looks alike. */
export function classify(address: string, known: KnownAddresses): Neighbour {
  const url = parsedUrl(address, known.cloud);
  if (!url) return 'other';

  const isCloud = url.origin === originOf(known.cloud);
  if ((isCloud || url.origin === originOf(known.contentDelivery)) && url.pathname.includes('/api/status'))
    return 'probe';
  if (isCloud && /^\/v2\/login\/?$/.test(url.pathname)) return 'sign-in';
  if (isCloud && url.pathname.startsWith('/v2/')) return 'cloud';
  const machine = cashMachineApi(known.cashMachine);
  if (machine && url.href.startsWith(machine)) return 'cash-machine';
  if (AGENT_PORTS.includes(url.port)) return 'agent';
  return 'other';
}

/** Below this stands everything that the cash machine can be asked; null for an address that leads nowhere. */
export function cashMachineApi(address: string): string | null {
  const url = originOf(address) && parsedUrl(withScheme(address));
  return url ? `${url.href.replace(/\/+$/, '')}/api/` : null;
}

/** The agent answers these with a file instead of JSON. */
export function isAgentExport(address: string): boolean {
  return /\/(export_logs|db_sync\/export)/.test(address);
}

/** What the cloud service tells a till of its session, whole or in part. */
export function isUserRecord(address: string): boolean {
  return /\/v2\/info\/?(\?|$)/.test(address);
}

/** The address as it may be written to the console: without the PINs, tax numbers and names that it carries. */
export function addressForLog(address: string): string {
  const url = parsedUrl(address, 'http://localhost');
  if (!url) return '(invalid address)';
  const path = url.pathname
    .split('/')
    .map((part) => (part === 'v2' || /^[a-z_-]*$/.test(part) ? part : '*'))
    .join('/');
  return url.origin + path;
}

function originOf(address: string): string | null {
  if (!address) return null;
  const url = parsedUrl(withScheme(address));
  return url && url.host ? url.origin : null;
}

const withScheme = (address: string) => (/^[a-z]+:\/\//i.test(address) ? address : `http://${address}`);
