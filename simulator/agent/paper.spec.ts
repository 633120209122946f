/*
 * Checks the simulated printer from its output: a QR code has to be readable as a picture, and a
 * print job has to give the same paper however it is split. Both tests send ESC/POS text through
 * `printed`.
 */
import readCode from 'jsqr';
import { fiscalCodes } from '../../src/app/offline/documents/fiscal-codes.rules.ts';
import { escPosPrintQrCode } from '../../src/app/devices/printing/esc-pos.rules.ts';
import { anOfflineDocument } from '../../src/testing/an-offline-document.ts';
import { paperText, printed } from './paper.ts';

/** Any telephone's way of reading a code: from the picture alone, four points a dot and a white edge around it. */
function readFromPicture(dots: readonly string[]): string | undefined {
  const [scale, edge] = [4, 4];
  const size = (dots.length + 2 * edge) * scale;
  const pixels = new Uint8ClampedArray(size * size * 4).fill(255);
  for (let place = 0; place < size * size; place++) {
    // Turns a pixel into a dot: pixel 16 gives 16 / 4 - 4 = 0, the first dot. In the edge the
    // result lies outside the dots, so the pixel stays white.
    const [x, y] = [place % size, Math.floor(place / size)].map((at) => Math.floor(at / scale) - edge);
    // Blackens red, green and blue only; the fourth byte, the opacity, stays at 255.
    if (dots[y!]?.[x!] === '#') pixels.fill(0, place * 4, place * 4 + 3);
  }
  return readCode(pixels, size, size)?.data;
}

it('prints the QR code of a document so that any reader finds its text', () => {
  const { qr_code_str } = fiscalCodes(anOfflineDocument(), {
    signature: 'x'.repeat(172),
    numbering: { at_cud: 'JFCMT7N2', document_nature_code: 'FR' },
    customerCountry: 'PT',
    issuer: {
      companyFiscalNumber: '509442013',
      finalFiscalNumber: '999999990',
      isOfficialDemoCompany: false,
      taxRegionCode: 'PT',
      atCertificateNumberPt: '2230',
    },
    siteUrl: '',
  });
  const code = printed([escPosPrintQrCode(qr_code_str)]).find((line) => line.is === 'code');
  expect(readFromPicture(code?.dots ?? [])).toBe(
    'A:509442013*B:999999990*C:PT*D:FR*E:N*F:20250314*G:FR X1/27*H:JFCMT7N2-27*I1:PT*I7:10.00*I8:2.30*N:2.30*O:12.30*Q:xxxx*R:2230',
  );
});

it('prints the same, wherever a text breaks off and goes on', () => {
  const text = `\x1b@\x1b!\x30Total\n${escPosPrintQrCode('A:509442013')}\x1dV\x01`;
  // Breaks at every place within the text, even inside a command or the code's data, and both
  // halves are never empty.
  for (let at = 1; at < text.length; at++) {
    const halves = [text.slice(0, at), text.slice(at)];
    expect(paperText(printed(halves)), `${at}`).toBe('Total\n[A:509442013]\n✂');
    // The first half alone may show less, but nothing that the whole paper doesn't have.
    expect('Total\n[A:509442013]\n✂').toContain(paperText(printed(halves.slice(0, 1))));
  }
});
