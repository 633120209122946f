/** Settings that the person who installs the till writes into `settings.js`; each may be absent. */
interface DeploymentSettings {
  /** Scheme and host of the cloud service, without a final "/". The till's own origin when absent. */
  baseUrl?: string;
  cloudfrontUrl?: string;
  /** Guards the restore of the local databases and the customers' bill screen. */
  supportPin?: string;
  /** Where the program that drives printers, displays and scales can be had. */
  agentDownloadUrl?: string;
  analyticsId?: string;
  chat?: { scriptUrl: string; host: string; token: string };
  /** Shows the screens of a phone or tablet in any browser. */
  formFactor?: 'phone' | 'tablet';
  /** Where the operator finds help: links on the connection-error screen, and what the settings tell of the support. */
  support?: { contactUrl?: string; siteUrl?: string; email?: string; phone?: string; address?: string };
  stores?: { iosPos?: string; androidPos?: string; iosManager?: string; androidManager?: string };
}

export const deployment: DeploymentSettings =
  (globalThis as { posSettings?: DeploymentSettings }).posSettings ?? {};

export const environment = {
  pos: true,
  BASE_URL: (deployment.baseUrl ?? globalThis.location?.origin ?? '').replace(/\/+$/, ''),
  BASE_CLOUDFRONT_URL: deployment.cloudfrontUrl ?? '',
  VERSION: '4.4.0',
  VERSION_DATE: '2024-04-17',
} as const;
