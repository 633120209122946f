import { TableType } from '../../core/enums/tables';

/** A thing of the floor plan, seen from above, in pixels of the plan. */
interface Furniture {
  width: number;
  height: number;
  /** A higher one covers a lower one. */
  layer: number;
  /** SVG paths: what stands around it, and the thing itself. */
  seats: string;
  top: string;
  /** The picture of a patch of floor. */
  texture: string;
}

const FLOOR = 1;
const FIXTURE = 100;
const TABLE = 101;
export const DRAGGED = 103;

/** How far the seats stand out from under the table. */
const SEAT = 14;
const SEAT_WIDTH = 36;

const rect = (x: number, y: number, width: number, height: number, r: number): string =>
  `M${x + r} ${y}h${width - 2 * r}a${r} ${r} 0 0 1 ${r} ${r}v${height - 2 * r}a${r} ${r} 0 0 1 ${-r} ${r}` +
  `h${2 * r - width}a${r} ${r} 0 0 1 ${-r} ${-r}v${2 * r - height}a${r} ${r} 0 0 1 ${r} ${-r}z`;
const circle = (x: number, y: number, r: number): string =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0z`;

const thing = (width: number, height: number, drawing: Partial<Furniture>): Furniture => ({
  width,
  height,
  layer: FIXTURE,
  seats: '',
  top: '',
  texture: '',
  ...drawing,
});

/** Seats at both long sides and, with `ends`, at the short ones too. */
function table(width: number, height: number, along: number, ends = false): Furniture {
  const seats: string[] = [];
  for (let seat = 0; seat < along; seat++) {
    const x = ((seat + 0.5) * width) / along - SEAT_WIDTH / 2;
    seats.push(rect(x, 1, SEAT_WIDTH, 2 * SEAT, 8), rect(x, height - 2 * SEAT - 1, SEAT_WIDTH, 2 * SEAT, 8));
  }
  if (ends) {
    const y = (height - SEAT_WIDTH) / 2;
    seats.push(rect(1, y, 2 * SEAT, SEAT_WIDTH, 8), rect(width - 2 * SEAT - 1, y, 2 * SEAT, SEAT_WIDTH, 8));
  }
  const [x, y] = [ends ? SEAT : 4, along ? SEAT : 4];
  return thing(width, height, {
    layer: TABLE,
    seats: seats.join(''),
    top: rect(x, y, width - 2 * x, height - 2 * y, 8),
  });
}

function roundTable(width: number, height: number, count: number): Furniture {
  const radius = Math.min(width, height) / 2;
  const seats = Array.from({ length: count }, (_, seat) => {
    const angle = (2 * Math.PI * seat) / count - Math.PI / 2;
    const around = (half: number, part: number) => Math.round(half + (radius - SEAT - 1) * part);
    return circle(around(width / 2, Math.cos(angle)), around(height / 2, Math.sin(angle)), SEAT);
  });
  return thing(width, height, {
    layer: TABLE,
    seats: seats.join(''),
    top: circle(width / 2, height / 2, radius - SEAT),
  });
}

const texture = (name: string): Furniture =>
  thing(150, 150, { layer: FLOOR, texture: `assets/images/floors/${name}.svg` });

const FURNITURE: Record<TableType, Furniture> = {
  [TableType.CHAIR]: thing(80, 60, {
    layer: TABLE,
    seats: rect(10, 1, 60, 20, 8),
    top: rect(14, 12, 52, 46, 8),
  }),
  [TableType.SQUARE_2]: table(110, 80, 0, true),
  [TableType.SQUARE_4]: table(110, 110, 1, true),
  [TableType.RECTANGULAR_4]: table(158, 110, 2),
  [TableType.RECTANGULAR_6]: table(158, 110, 2, true),
  [TableType.RECTANGULAR_8]: table(190, 111, 3, true),
  [TableType.ROUND_4]: roundTable(110, 110, 4),
  [TableType.ROUND_6]: roundTable(131, 138, 6),
  [TableType.ROUND_8]: roundTable(160, 160, 8),
  [TableType.COUNTER]: thing(300, 75, { top: rect(1, 1, 298, 73, 8) + rect(9, 9, 282, 57, 4) }),
  [TableType.PILAR_RECTANGULAR]: thing(200, 80, { top: rect(1, 1, 198, 78, 2) }),
  [TableType.PILAR_ROUND]: thing(80, 80, { top: circle(40, 40, 39) }),
  [TableType.PILAR_SQUARE]: thing(80, 80, { top: rect(1, 1, 78, 78, 2) }),
  // The leaf, and the way that it swings.
  [TableType.DOOR]: thing(80, 80, { top: rect(1, 1, 8, 78, 1), seats: 'M9 1a70 70 0 0 1 70 70H9z' }),
  // A plant in its pot, a sofa, a hedge and a sunshade.
  [TableType.DECOR_1]: thing(80, 80, {
    seats: [0, 1, 2, 3, 4, 5]
      .map((leaf) => (leaf * Math.PI) / 3)
      .map((angle) =>
        circle(Math.round(40 + 24 * Math.cos(angle)), Math.round(40 + 24 * Math.sin(angle)), 15),
      )
      .join(''),
    top: circle(40, 40, 14),
  }),
  [TableType.DECOR_2]: thing(130, 70, {
    seats: rect(1, 1, 128, 68, 12),
    top: rect(18, 20, 46, 46, 6) + rect(66, 20, 46, 46, 6),
  }),
  [TableType.DECOR_3]: thing(200, 40, {
    seats: rect(1, 1, 198, 38, 4),
    top: [20, 60, 100, 140, 180].map((x) => circle(x, 20, 14)).join(''),
  }),
  [TableType.DECOR_4]: thing(80, 80, {
    seats: 'M24 1h32l23 23v32l-23 23h-32l-23-23v-32z',
    top: circle(40, 40, 6),
  }),
  [TableType.TEXTURE_1]: texture('Areia-1'),
  [TableType.TEXTURE_2]: texture('Cimento-1'),
  [TableType.TEXTURE_3]: texture('Madeira-1'),
  [TableType.TEXTURE_4]: texture('Madeira-2'),
  [TableType.TEXTURE_5]: texture('Madeira-3'),
  [TableType.TEXTURE_6]: texture('Marmore-1'),
  [TableType.TEXTURE_7]: texture('Pedra-1'),
  [TableType.TEXTURE_8]: texture('Relva-1'),
  [TableType.TEXTURE_9]: texture('Deck-1'),
  [TableType.TEXTURE_10]: texture('Deck-2'),
  [TableType.TEXTURE_11]: texture('Deck-3'),
};

/** Of a kind that this version does not know there is no picture; its name is shown all the same. */
const UNKNOWN = thing(80, 80, {});

export const furnitureOf = (type: TableType | undefined): Furniture => (type && FURNITURE[type]) || UNKNOWN;
