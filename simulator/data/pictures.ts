/** Plain drawings of what the café sells, each on a 100 × 100 sheet. */
const SHAPES: Record<string, [ground: string, drawing: string]> = {
  cup: [
    '#efe4d8',
    '<path d="M22 40h46v18a18 18 0 0 1-18 18H40a18 18 0 0 1-18-18z" fill="#fff"/><path d="M68 46h6a8 8 0 0 1 0 16h-6" fill="none" stroke="#fff" stroke-width="5"/><ellipse cx="45" cy="41" rx="20" ry="5" fill="#5b3420"/><rect x="16" y="80" width="60" height="5" rx="2.5" fill="#c9b49f"/>',
  ],
  teapot: [
    '#e4ecdf',
    '<path d="M28 50h40v14a16 16 0 0 1-16 16h-8a16 16 0 0 1-16-16z" fill="#5f8a5a"/><path d="M68 56l12-8" stroke="#5f8a5a" stroke-width="7"/><path d="M28 56h-6a7 7 0 0 0 0 14h8" fill="none" stroke="#5f8a5a" stroke-width="5"/><path d="M34 48a14 9 0 0 1 28 0z" fill="#7ba875"/><circle cx="48" cy="37" r="4" fill="#5f8a5a"/>',
  ],
  glass: [
    '#e2eef2',
    '<path d="M32 24h36l-5 56H37z" fill="#fff"/><path d="M34.5 42h31l-3 34h-25z" fill="#f0a23c"/><path d="M58 14l-6 40" stroke="#d9525a" stroke-width="4"/>',
  ],
  bottle: [
    '#dfecf6',
    '<path d="M44 14h12v14l8 12v42a5 5 0 0 1-5 5H41a5 5 0 0 1-5-5V40l8-12z" fill="#9cc8e8"/><rect x="36" y="50" width="28" height="18" fill="#fff"/><rect x="43" y="10" width="14" height="8" rx="2" fill="#2a6fa8"/>',
  ],
  can: [
    '#f6e2e2',
    '<rect x="33" y="20" width="34" height="62" rx="6" fill="#c23a42"/><rect x="33" y="40" width="34" height="20" fill="#fff"/><ellipse cx="50" cy="21" rx="15" ry="4" fill="#d8d8dc"/>',
  ],
  beer: [
    '#f7ecd2',
    '<rect x="30" y="32" width="34" height="50" rx="4" fill="#eaa61f"/><path d="M64 42h8a7 7 0 0 1 7 7v12a7 7 0 0 1-7 7h-8" fill="none" stroke="#eaa61f" stroke-width="6"/><path d="M28 36a8 8 0 0 1 10-10 10 10 0 0 1 18 0 8 8 0 0 1 10 10z" fill="#fff"/>',
  ],
  wine: [
    '#f2e0e6',
    '<path d="M36 18h28c2 24-3 34-14 34S34 42 36 18z" fill="#fff"/><path d="M36.5 32h27c-1 13-5 18-13.5 18S37.5 45 36.5 32z" fill="#8c2144"/><path d="M50 52v28M38 82h24" stroke="#fff" stroke-width="4"/>',
  ],
  tart: [
    '#f8ead0',
    '<path d="M22 48h56l-8 26H30z" fill="#c98432"/><ellipse cx="50" cy="48" rx="30" ry="13" fill="#e2a544"/><ellipse cx="50" cy="47" rx="23" ry="9" fill="#f8d568"/><circle cx="42" cy="46" r="4" fill="#8a4b1c"/><circle cx="57" cy="49" r="5" fill="#8a4b1c"/>',
  ],
  donut: [
    '#f8e8dc',
    '<circle cx="50" cy="52" r="28" fill="#d08a45"/><path d="M24 48a26 12 0 0 0 52 0" fill="#f8df8a"/><circle cx="40" cy="36" r="1.5" fill="#fff"/><circle cx="52" cy="32" r="1.5" fill="#fff"/><circle cx="62" cy="38" r="1.5" fill="#fff"/>',
  ],
  croissant: [
    '#f6e8d4',
    '<path d="M18 66c2-26 16-38 32-38s30 12 32 38c-8 2-12-2-14-10-5-8-11-10-18-10s-13 2-18 10c-2 8-6 12-14 10z" fill="#cf8a3c"/><path d="M38 32l4 15M62 32l-4 15M26 44l9 9M74 44l-9 9" stroke="#a86424" stroke-width="3"/>',
  ],
  muffin: [
    '#f3e6da',
    '<path d="M30 52h40l-6 30H36z" fill="#b9855a"/><path d="M26 52c-2-10 6-14 10-14 2-10 26-10 28 0 4 0 12 4 10 14z" fill="#e7b765"/>',
  ],
  cake: [
    '#f3dfdc',
    '<path d="M20 52l50-20 10 20z" fill="#6b3a22"/><rect x="20" y="52" width="60" height="10" fill="#fbe9d2"/><rect x="20" y="62" width="60" height="14" fill="#6b3a22"/><circle cx="62" cy="32" r="5" fill="#c9313b"/>',
  ],
  bread: [
    '#f1e6d6',
    '<ellipse cx="50" cy="54" rx="32" ry="20" fill="#c98d4b"/><path d="M36 44l8 16M48 41l8 17M60 43l7 14" stroke="#f3d9b0" stroke-width="4"/>',
  ],
  sandwich: [
    '#eaf0dc',
    '<path d="M20 44a30 18 0 0 1 60 0z" fill="#d39a52"/><path d="M18 46h64l-4 8H22z" fill="#6fa04c"/><rect x="22" y="54" width="56" height="6" fill="#f4cf56"/><rect x="22" y="60" width="56" height="5" fill="#d9757a"/><rect x="20" y="65" width="60" height="12" rx="5" fill="#d39a52"/>',
  ],
  pasty: [
    '#f5e7d0',
    '<path d="M20 60a30 28 0 0 1 60 0z" fill="#cf8d35"/><path d="M20 60c4 6 8 0 12 4s8-2 12 2 8-4 12 0 8-4 12 0 8 0 12-6z" fill="#a96a22"/>',
  ],
  soup: [
    '#e3eddd',
    '<path d="M20 48h60a30 30 0 0 1-60 0z" fill="#fff"/><ellipse cx="50" cy="48" rx="30" ry="8" fill="#7fa650"/><path d="M40 34c-4-6 4-8 0-14M54 34c-4-6 4-8 0-14" fill="none" stroke="#b7c7a8" stroke-width="3"/>',
  ],
  plate: [
    '#e6e9f0',
    '<circle cx="50" cy="52" r="32" fill="#fff"/><circle cx="50" cy="52" r="23" fill="#f0f2f6"/><path d="M38 56a12 10 0 0 1 22-8c6 4 2 16-8 16s-14-2-14-8z" fill="#9a5a34"/><circle cx="56" cy="46" r="7" fill="#fff"/><circle cx="56" cy="46" r="3.5" fill="#f2b21f"/>',
  ],
  menu: [
    '#dfe6f6',
    '<rect x="28" y="16" width="44" height="68" rx="4" fill="#fff"/><path d="M36 30h28M36 42h28M36 54h28M36 66h18" stroke="#3d66d6" stroke-width="4"/>',
  ],
  icecream: [
    '#f6e4ee',
    '<path d="M36 48h28L50 86z" fill="#d9a25a"/><circle cx="42" cy="40" r="13" fill="#f2a9c0"/><circle cx="58" cy="40" r="13" fill="#fff3d6"/><circle cx="50" cy="28" r="13" fill="#8a5a3a"/>',
  ],
  cheese: [
    '#f8efcf',
    '<path d="M18 58l46-26 18 16v10z" fill="#f7d560"/><rect x="18" y="58" width="64" height="18" fill="#eab73a"/><circle cx="38" cy="67" r="4" fill="#c98f1c"/><circle cx="60" cy="66" r="5" fill="#c98f1c"/>',
  ],
  tin: [
    '#dde8ee',
    '<rect x="20" y="36" width="60" height="34" rx="12" fill="#8fa6b2"/><rect x="26" y="42" width="48" height="22" rx="8" fill="#fff"/><path d="M34 53c8-8 20-8 26 0-6 8-18 8-26 0zm26 0l8-5v10z" fill="#3d7fa3"/>',
  ],
  jar: [
    '#f6ead0',
    '<rect x="32" y="30" width="36" height="50" rx="8" fill="#e39a1c"/><rect x="30" y="20" width="40" height="10" rx="3" fill="#9a6a2c"/><rect x="36" y="46" width="28" height="18" fill="#fff"/>',
  ],
  bag: [
    '#e9e0d6',
    '<path d="M32 26h36l4 58H28z" fill="#6d4a32"/><path d="M32 26l4-8h28l4 8z" fill="#8a6244"/><circle cx="50" cy="56" r="11" fill="#f0e2d2"/><path d="M46 48c6 4 2 12 6 16" stroke="#6d4a32" stroke-width="3" fill="none"/>',
  ],
  stamp: [
    '#e0ebe6',
    '<rect x="26" y="20" width="48" height="60" fill="#fff" stroke="#fff" stroke-width="6" stroke-dasharray="4 4"/><rect x="32" y="28" width="36" height="44" fill="#4b9a82"/><path d="M32 62l12-14 9 10 6-6 9 10v10H32z" fill="#1f6b56"/><circle cx="58" cy="38" r="5" fill="#f8d568"/>',
  ],
};

/**
 * Returns a complete SVG document as a string, or undefined for a name that SHAPES doesn't hold.
 * The match is exact, including case. The result is bare markup and not a data URL, so whoever
 * serves or embeds it has to supply the image type or the encoding. The picture fields in the
 * product list use these same keys. ALBUM offers only 18 of the 24 drawings, but the other six,
 * such as menu and stamp, can still be drawn here by name. Renaming a key therefore means changing
 * the products and ALBUM too, and the compiler won't point them out because the names are plain
 * strings.
 */
export function picture(name: string): string | undefined {
  // An entry is a pair: the ground colour at 0 and the drawing's inner markup at 1. The markup
  // goes into the result unescaped, so a new drawing must be well-formed SVG with its tags closed
  // and its attributes in double quotes, and must fit the 100 × 100 sheet. None of the drawings
  // uses an id, which lets several pictures be placed inline in one page without clashing.
  const shape = SHAPES[name];
  // For an unknown name the && stops at undefined and passes it on, so no empty picture is built.
  // Otherwise the ground is written before the drawing, because SVG paints in document order and a
  // later rect would cover everything. The ground matters for shapes filled with #fff, such as the
  // cup, which would vanish on a white page. The viewBox maps 100 units to 200 pixels, so the
  // cup's saucer, 60 units wide from x 16, spans pixels 32 to 152. The xmlns attribute is needed
  // when the SVG is loaded as an image of its own and not as part of an HTML page.
  return (
    shape &&
    `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200" viewBox="0 0 100 100"><rect width="100" height="100" fill="${shape[0]}"/>${shape[1]}</svg>`
  );
}

/** Folders of the picture album that products may choose from. */
export const ALBUM: Record<string, string[]> = {
  Bebidas: ['cup', 'teapot', 'glass', 'bottle', 'can', 'beer', 'wine'],
  Comida: ['sandwich', 'pasty', 'soup', 'plate', 'bread'],
  Doces: ['tart', 'donut', 'croissant', 'muffin', 'cake', 'icecream'],
};
