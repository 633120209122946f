/*
 * Checks the texts that make a document fiscal: the one that gets signed, the stamp, at_cud, the
 * QR code and the line about the certificate. Documents come from anOfflineDocument, so the
 * amounts pass through the real valuation of lines, menus and discounts before they are written
 * here. hashText works on the document and the hash of the one before it, and fiscalCodes then
 * needs the resulting signature, the numbering and the issuer. The signature is a made-up text, as
 * only its length and a few of its characters count.
 */
import { aLine } from '../../../testing/a-sale';
import { anOfflineDocument } from '../../../testing/an-offline-document';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { amountText, certificateText, fiscalCodes, hashText } from './fiscal-codes.rules';

/**
 * 172 characters in all, with the letters at places 1, 11, 21 and 31. These four make up the stamp
 * STAM.
 */
const SIGNATURE = `S${'-'.repeat(9)}T${'-'.repeat(9)}A${'-'.repeat(9)}M${'-'.repeat(141)}`;
const issuer = {
  companyFiscalNumber: '509442013',
  finalFiscalNumber: '999999990',
  isOfficialDemoCompany: false,
  taxRegionCode: 'PT',
  atCertificateNumberPt: '2230',
};
const facts = {
  signature: SIGNATURE,
  numbering: { at_cud: 'JFCMT7N2', document_nature_code: 'FR' },
  customerCountry: 'PT',
  issuer,
  siteUrl: 'https://pos.example',
};

const line = (code: string, line_unit_value: number, change: Partial<SaleDetail> = {}) =>
  aLine({ code, line_unit_value, ...change });
/**
 * The items are priced at 9 and 3 but the menu costs 10, so they get 7.50 and 2.50 of it. Two
 * menus give 15.00 and 5.00, which the QR code splits into 13.27 + 1.73 and 4.07 + 0.93.
 */
const menuOf = (quantity: number): SaleDetail =>
  line('COFFEE', 10, {
    base_qty: quantity,
    is_menu: true,
    menu_items: [
      line('COFFEE', 9, { base_qty: quantity, is_menu_child: true }),
      line('WINE', 3, { base_qty: quantity, is_menu_child: true }),
    ],
  });

it.each<[string, Partial<PosSale>, total: string, taxes: string]>([
  ['an ordinary sale', { details: [line('WINE', 12.3)] }, '12.30', 'I7:10.00*I8:2.30*N:2.30'],
  ['two menus', { details: [menuOf(2)] }, '20.00', 'I5:13.27*I6:1.73*I7:4.07*I8:0.93*N:2.66'],
  [
    'a menu with 10 % off',
    { details: [menuOf(1)], global_discount1: 10 },
    '9.00',
    'I5:5.97*I6:0.78*I7:1.83*I8:0.42*N:1.20',
  ],
  [
    'a menu whose line has 10 % off, for a buyer without a number',
    { details: [{ ...menuOf(1), line_discount1: 10 }], party_fiscal_number: '' },
    '9.00',
    'I5:5.97*I6:0.78*I7:1.83*I8:0.42*N:1.20',
  ],
  [
    'two discounts',
    { details: [line('WINE', 10, { base_qty: 2, line_discount1: 10 })], global_discount1: 5 },
    '17.10',
    'I7:13.90*I8:3.20*N:3.20',
  ],
  [
    'two rates of tax',
    { details: [line('BREAD', 1.06), line('WINE', 2.46), line('BREAD', 2.12, { salesman: 2 })] },
    '5.64',
    'I3:3.00*I4:0.18*I7:2.00*I8:0.46*N:0.64',
  ],
  [
    'two normal rates',
    { details: [line('WINE', 2.46), line('MADEIRA', 1.22)] },
    '3.68',
    'I7:3.00*I8:0.68*N:0.68',
  ],
  [
    'two reasons for no tax',
    { details: [line('LESSON', 30), line('RENT', 70)] },
    '100.00',
    'I2:100.00*N:0.00',
  ],
  [
    'two packs of six',
    { details: [line('WINE', 10, { base_qty: 2, conversion_rate: 6 })] },
    '20.00',
    'I7:16.26*I8:3.74*N:3.74',
  ],
  [
    'a price below the cent',
    { details: [line('WINE', 0.125, { base_qty: 100 })] },
    '12.50',
    'I7:10.16*I8:2.34*N:2.34',
  ],
])('signs %s, and tells it in the QR code', (_title, sale, total, taxes) => {
  const document = anOfflineDocument(sale);

  // Date, moment to the second, key, total and the previous hash, joined by semicolons. Any other
  // form of one of them would give another signature.
  expect(hashText(document)).toBe(`2025-03-14;2025-03-14T12:00:00;FR X1/27;${total};signature-of-26`);
  // The number after B is the general one also for the buyer without a number. at_cud joins the
  // code of the series and the document number.
  expect(fiscalCodes(document, facts)).toEqual({
    signature_hash_pt: SIGNATURE,
    signature_stamp_pt: 'STAM',
    at_cud: 'JFCMT7N2-27',
    qr_code_str: `A:509442013*B:999999990*C:PT*D:FR*E:N*F:20250314*G:FR X1/27*H:JFCMT7N2-27*I1:PT*${taxes}*O:${total}*Q:STAM*R:2230`,
  });
});

it('chains a document to the one before: only the first of a series has none', () => {
  // Number 1 has no document before it, so the last part of the text stays empty but its semicolon
  // remains.
  const first = anOfflineDocument({}, { numbering: { last_number: 0, last_hash: '' } });
  expect(hashText(first)).toBe('2025-03-14;2025-03-14T12:00:00;FR X1/1;12.30;');

  // The default numbering makes this number 27. Without the hash of 26 the chain would be broken,
  // so it throws.
  const orphan = anOfflineDocument({}, { numbering: { last_hash: '' } });
  expect(() => hashText(orphan)).toThrow(
    expect.objectContaining({ message: 'Missing last document signature hash pt.' }),
  );
});

it('signs the day and the time at the company: after midnight in summer, Greenwich is a day behind', () => {
  // The instant still says 1 July in UTC. Both dates in the signed text must come from the
  // company's day, and the milliseconds are left out.
  const now = { instant: '2025-07-01T23:30:00.250Z', date: '2025-07-02', time: '00:30:00.250' };
  expect(hashText(anOfflineDocument({}, { now }))).toMatch(/^2025-07-02;2025-07-02T00:30:00;FR /);
});

// Binary numbers decide the halves: 2.675 * 100 comes to 267.5, but 1.005 * 100 to
// 100.49999999999999. A plain toFixed(2) would write 2.67 for the first.
it.each([
  [2.675, '2.68'],
  [1.005, '1.00'],
  [1234.5, '1234.50'],
  [0, '0.00'],
])('writes %d as %s, as the cloud service does', (amount, text) => {
  expect(amountText(amount)).toBe(text);
});

// One character less and one more than the 172 that are accepted.
it.each([171, 173])('takes no signature of %d characters', (length) => {
  expect(() => fiscalCodes(anOfflineDocument(), { ...facts, signature: '-'.repeat(length) })).toThrow(
    expect.objectContaining({ message: 'Invalid signature hash pt.' }),
  );
});

it('names nobody in the QR code of the official demonstration company', () => {
  // The demonstration company puts the general number in place of its own and of the customer's,
  // even though this customer gave one, and the address of the site closes the code.
  const demo = { ...facts, issuer: { ...issuer, isOfficialDemoCompany: true } };
  const { qr_code_str } = fiscalCodes(anOfflineDocument({ party_fiscal_number: '123456789' }), demo);
  expect(qr_code_str).toMatch(/^A:999999990\*B:999999990\*.*\*R:2230\*https:\/\/pos\.example$/);
});

it('prints the stamp before the number of the certificate', () => {
  // Only the stamp is needed from the document; the number of the certificate comes from the
  // issuer.
  expect(certificateText({ signature_stamp_pt: 'STAM' }, issuer)).toBe(
    'STAM-Processado por programa certificado n.  2230/AT',
  );
});
