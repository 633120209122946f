/*
 * Builds a QR code with the library and paints its dark modules on a canvas, leaving the rest
 * transparent. Module positions are scaled to whole pixels, margin included, and the picture is
 * returned without the prefix of its data URL.
 */
import qrcode from 'qrcode-generator';

const WIDTH = 240;
/**
 * Counted in modules, and kept free on each side.
 */
const MARGIN = 2;
const VERSION = 9;
const AS_LARGE_AS_NEEDED = 0;

/** A QR code on a clear ground, as the Base64 data of a picture. */
export function drawCode(data: string): string {
  const code = codeOf(data);
  const count = code.getModuleCount();
  // Version 9 has 53 modules, 57 with the margins, so module 0 runs from pixel 8 to 13 and module
  // 1 from 13 to 17. Widths differ by a pixel, but neighbours share an edge and leave no gap.
  const edge = (module: number) => Math.round(((module + MARGIN) * WIDTH) / (count + 2 * MARGIN));
  const canvas = Object.assign(document.createElement('canvas'), { width: WIDTH, height: WIDTH });
  const pen = canvas.getContext('2d')!;
  for (let row = 0; row < count; row++) {
    for (let column = 0; column < count; column++) {
      if (!code.isDark(row, column)) continue;
      const [left, top] = [edge(column), edge(row)];
      pen.fillRect(left, top, edge(column + 1) - left, edge(row + 1) - top);
    }
  }
  return canvas.toDataURL('image/png').split(',')[1]!;
}

function codeOf(data: string): QRCode {
  try {
    // The fixed version gives shorter texts the same module size. The library throws when a text
    // does not fit, and version 0 then lets it choose the size.
    return made(VERSION, data);
  } catch {
    return made(AS_LARGE_AS_NEEDED, data);
  }
}

function made(version: TypeNumber, data: string): QRCode {
  const code = qrcode(version, 'M');
  code.addData(data, 'Byte');
  code.make();
  return code;
}
