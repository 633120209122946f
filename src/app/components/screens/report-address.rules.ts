/** The address of a report, when it is one of the cloud service; null for any other address. */
export function reportAddress(url: string, cloudUrl: string): string | null {
  if (!URL.canParse(url, cloudUrl)) return null;
  const address = new URL(url, cloudUrl);
  const isWeb = address.protocol === 'https:' || address.protocol === 'http:';
  return isWeb && address.origin === new URL(cloudUrl).origin ? address.href : null;
}
