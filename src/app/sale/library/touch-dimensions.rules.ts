/** The screen that a grid of touch keys is made for. */
export interface TouchScreen {
  width: number;
  height: number;
  isPortrait: boolean;
  /** A phone or tablet has its own grids; elsewhere the size of the window decides. */
  device: 'phone' | 'tablet' | null;
}

export type TouchGrid = 'families' | 'tables' | 'simple' | 'products';

export interface TouchDimensions {
  rows: number;
  cols: number;
  /** Width of a key in twelfths of the row; " " for an equal share. */
  size: number | ' ';
  max: number;
}

export function touchDimensions(grid: TouchGrid, screen: TouchScreen): TouchDimensions {
  const { rows, cols } = shapes[grid](screen);
  return { rows, cols, size: 12 % cols ? ' ' : 12 / cols, max: rows * cols };
}

interface Shape {
  rows: number;
  cols: number;
}

const shapes: Record<TouchGrid, (screen: TouchScreen) => Shape> = {
  families: ({ device, width }) => ({
    rows: 1,
    cols: device ? (device === 'phone' ? 3 : 4) : width >= 1300 ? 6 : width >= 1100 ? 5 : width > 768 ? 4 : 2,
  }),
  tables: ({ device, isPortrait, width }) => {
    // With more columns a window as narrow as a phone would cut digits off the amounts.
    if (!device && width < 600) return { rows: 6, cols: 3 };
    if (isPortrait) return { rows: 6, cols: device === 'phone' ? 3 : 4 };
    return { rows: device === 'phone' ? 3 : 4, cols: 6 };
  },
  simple: ({ device, width, height }) => ({
    rows: height > 850 ? 4 : 3,
    // In a window as narrow as a phone five columns would leave room for one letter each.
    cols: width >= 1000 ? 6 : device === 'phone' ? 3 : width > 576 ? 5 : 2,
  }),
  products: ({ device, isPortrait, width, height }) => {
    if (device && isPortrait) return { rows: device === 'tablet' ? 5 : 4, cols: 3 };
    if (device === 'tablet') return { rows: 4, cols: 5 };
    // On a short phone that lies on its side four columns would break names, here and in the lines beside them.
    if (device) return { rows: 3, cols: width < 700 ? 3 : 4 };
    return {
      rows: height > 800 ? 6 : height > 750 ? 5 : height > 650 ? 4 : 3,
      // The sale stands beside the products: an upright window leaves them little width.
      cols: width >= 1200 ? 6 : width > 992 ? 5 : width > 768 && width > height ? 4 : width > 576 ? 3 : 2,
    };
  },
};

/** The smallest grids, by how many keys they hold. */
const AUTO: readonly (readonly [upTo: number, rows: number, cols: number])[] = [
  [0, 0, 0],
  [4, 2, 2],
  [6, 2, 3],
  [9, 3, 3],
  [12, 3, 4],
  [16, 4, 4],
  [20, 4, 5],
  [24, 5, 5],
  [30, 5, 6],
  [36, 6, 6],
];

/** The grid that fits so many keys; null when there are too many for any. */
export function touchAutoDimensions(keys: number): Shape | null {
  const fitting = AUTO.find(([upTo]) => keys <= upTo);
  return fitting ? { rows: fitting[1], cols: fitting[2] } : null;
}
