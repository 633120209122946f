import { parsedUrl } from '../../core/utils/texts.rules';

/** Under these the cloud service's own developers run it, and it may write them into what it makes. */
const DEVELOPERS = /http:\/\/(127\.0\.0\.1|localhost):8000/g;

/** The address of a report, when it is one of the cloud service; null for any other address, and for none. */
export function reportAddress(url: string | undefined, cloudUrl: string): string | null {
  const given = url?.replace(DEVELOPERS, cloudUrl);
  const address = given ? parsedUrl(given, cloudUrl) : null;
  if (!address) return null;
  const isWeb = address.protocol === 'https:' || address.protocol === 'http:';
  return isWeb && address.origin === new URL(cloudUrl).origin ? address.href : null;
}
