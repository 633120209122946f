import { TaxCode } from '../../core/enums';
import { roundValue } from '../../core/formats/numbers.rules';
import type { DocumentNumberRecord } from '../../core/records/document-number.model';
import type { FiscalCodes, OfflineDocument } from '../../core/records/offline-document.model';
import type { SettingsValues } from '../../core/session/settings-table.rules';
import { masterFault, refusal } from '../offline-failure.rules';

const SIGNATURE_LENGTH = 172;
/** Which characters of the signature are printed, counted from 0. */
const STAMP = [0, 10, 20, 30];

type SignedFields = Pick<
  OfflineDocument,
  'doc_key' | 'document_number' | 'document_date_tz' | 'system_date_tz' | 'total_amount' | 'last_hash'
>;

/** The text that is signed for a document. It ends with the signature of the one before, which chains the two. */
export function hashText(document: SignedFields): string {
  const { doc_key, document_number, document_date_tz, system_date_tz, last_hash } = document;
  if (!doc_key.includes(' ') || !doc_key.includes('/'))
    throw refusal('Invalid doc key for signature hash pt.');
  if (!document_date_tz || !system_date_tz) throw refusal('Missing fields to generate signature hash pt.');
  if (document_number > 1 && !last_hash) throw masterFault('Missing last document signature hash pt.');
  return [document_date_tz, system_date_tz, doc_key, amountText(document.total_amount), last_hash].join(';');
}

/** What was signed for a document; empty in a series that is not signed. */
export const signedText = (document: OfflineDocument): string =>
  document.signature_hash_pt ? hashText(document) : '';

/** Amounts stand in the signature and in the QR code as "12.30", whatever the company's own writing is. */
export const amountText = (amount: number): string => roundValue(amount, 2).toFixed(2);

/** Whose document it is: what the QR code says beside the document itself. */
type Issuer = Pick<
  SettingsValues,
  | 'companyFiscalNumber'
  | 'finalFiscalNumber'
  | 'isOfficialDemoCompany'
  | 'taxRegionCode'
  | 'atCertificateNumberPt'
>;

interface CodeFacts {
  signature: string;
  numbering: Pick<DocumentNumberRecord, 'at_cud' | 'document_nature_code'>;
  /** "PT" */
  customerCountry: string;
  issuer: Issuer;
  /** Closes the QR code of the official demonstration company. */
  siteUrl: string;
}

/** What follows from the signature that the agent gave. */
export function fiscalCodes(document: OfflineDocument, facts: CodeFacts): FiscalCodes {
  const { signature, numbering } = facts;
  if (typeof signature !== 'string' || signature.length !== SIGNATURE_LENGTH)
    throw masterFault('Invalid signature hash pt.');
  const stamp = STAMP.map((place) => signature[place]).join('');
  const atCud = `${numbering.at_cud ?? ''}-${document.document_number}`;
  return {
    signature_hash_pt: signature,
    signature_stamp_pt: stamp,
    at_cud: atCud,
    qr_code_str: qrText(document, { ...facts, stamp, atCud }),
  };
}

/** Fields of the QR code for each class of tax: its net amount and, where there is one, its tax. */
const TAX_FIELDS: [net: string, tax: string | null, ...TaxCode[]][] = [
  ['I2', null, TaxCode.exempt],
  ['I3', 'I4', TaxCode.reduced],
  ['I5', 'I6', TaxCode.intermediary],
  ['I7', 'I8', TaxCode.normal],
  ['L', null, TaxCode.other, TaxCode.not_subject],
];

function qrText(
  document: OfflineDocument,
  { numbering, customerCountry, issuer, siteUrl, stamp, atCud }: CodeFacts & { stamp: string; atCud: string },
): string {
  const { isOfficialDemoCompany, finalFiscalNumber } = issuer;
  const ofDemo = isOfficialDemoCompany && finalFiscalNumber;
  const fields = {
    A: ofDemo || issuer.companyFiscalNumber,
    B: ofDemo || document.party_fiscal_number || finalFiscalNumber,
    C: customerCountry,
    D: numbering.document_nature_code,
    E: 'N',
    F: document.document_date.replaceAll('-', ''),
    G: document.doc_key,
    H: atCud,
    I1: issuer.taxRegionCode,
    ...taxFields(document),
    N: amountText(document.total_taxes_amount),
    O: amountText(document.total_amount),
    Q: stamp,
    R: issuer.atCertificateNumberPt,
  };
  const text = Object.entries(fields).map(([field, value]) => `${field}:${value ?? ''}`);
  return [...text, ...(isOfficialDemoCompany ? [siteUrl] : [])].join('*');
}

/** Several taxes may be of one class, such as the same rate with different exemptions: the class owes their sum. */
function taxFields({ taxes }: OfflineDocument): Record<string, string> {
  const fields: Record<string, string> = {};
  for (const [netField, taxField, ...codes] of TAX_FIELDS) {
    const ofClass = taxes.filter(({ tax_code }) => tax_code && codes.includes(tax_code));
    if (!ofClass.length) continue;
    fields[netField] = amountText(ofClass.reduce((sum, tax) => sum + tax.total_net_amount, 0));
    if (taxField) fields[taxField] = amountText(ofClass.reduce((sum, tax) => sum + tax.total_tax_amount, 0));
  }
  return fields;
}

/** The line that every document carries on paper. */
export const certificateText = (
  { signature_stamp_pt }: Pick<FiscalCodes, 'signature_stamp_pt'>,
  { atCertificateNumberPt }: Pick<Issuer, 'atCertificateNumberPt'>,
): string => `${signature_stamp_pt}-Processado por programa certificado n.  ${atCertificateNumberPt}/AT`;
