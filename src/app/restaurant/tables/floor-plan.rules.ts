import type { RestTable, RestZone } from '../../core/records/restaurant.model';
import { DRAGGED, furnitureOf } from './furniture.rules';

const USUAL_WIDTH = 1366;
const USUAL_HEIGHT = 768;
/** Zones are measured as whole screens, of which the keys below the plan take a part. */
const KEYS_BELOW = 75;

/** In a smaller place the plan scrolls: a finger would no longer meet a chair. */
const LEAST_SCALE = 0.6;

const DEGREES = { T: 0, R: 90, B: 180, L: 270 };

/** Fingers are less exact than eyes: a thing follows more slowly than it is pulled. */
const FOLLOWS = 0.7;

export interface Size {
  width: number;
  height: number;
}

/** Where a plan that scrolls ends beyond the last thing on it. */
const MARGIN = 40;

/** How far the furniture reaches to the right and down. Things turn about their upper left corner. */
export function reachOf(tables: readonly RestTable[]): Size {
  const ends = tables.map(({ table_type, orientation, position_x = 0, position_y = 0 }) => {
    const { width, height } = furnitureOf(table_type);
    const [right, below] = { T: [width, height], R: [0, width], B: [0, 0], L: [height, 0] }[
      orientation ?? 'T'
    ] as [number, number];
    return { width: position_x + right, height: position_y + below };
  });
  return {
    width: Math.max(0, ...ends.map(({ width }) => width)),
    height: Math.max(0, ...ends.map(({ height }) => height)),
  };
}

/**
 * How much the plan of a zone is shrunk or widened to fill the place that it has. One that has to scroll ends where the
 * furniture does.
 */
export function planScale(zone: RestZone, place: Size, reach?: Size): { plan: Size; x: number; y: number } {
  const plan = {
    width: zone.view_width || USUAL_WIDTH,
    height: (zone.view_height || USUAL_HEIGHT) - KEYS_BELOW,
  };
  const [x, y] = [place.width / plan.width, place.height / plan.height].map((scale) =>
    Math.max(scale, LEAST_SCALE),
  ) as [number, number];
  const least = Math.min(x, y);
  const scale = zone.keep_proportions ? { x: least, y: least } : { x, y };
  const end = (whole: number, inSight: number, last = whole) =>
    Math.min(whole, Math.max(inSight, last + MARGIN));
  return {
    plan: {
      width: end(plan.width, place.width / scale.x, reach?.width),
      height: end(plan.height, place.height / scale.y, reach?.height),
    },
    ...scale,
  };
}

export interface Pull {
  id: number;
  x: number;
  y: number;
}

export const followed = (pulled: number): number => Math.trunc(FOLLOWS * pulled);

/** Where a thing lies after it was pulled: never beyond the upper or left edge, where nobody could touch it. */
export const pulledTo = ({ position_x = 0, position_y = 0 }: RestTable, pull: Omit<Pull, 'id'> | null) => ({
  position_x: Math.max(0, position_x + (pull?.x ?? 0)),
  position_y: Math.max(0, position_y + (pull?.y ?? 0)),
});

/** Notes above a table that stands higher would end beyond the upper edge. */
const ROOM_FOR_NOTE = 44;

export function placeOnPlan(table: RestTable, pull: Pull | null, scale: { x: number; y: number }) {
  const drawing = furnitureOf(table.table_type);
  const own = pull?.id === table.id ? pull : null;
  const { position_x, position_y } = pulledTo(table, own);
  const turned = DEGREES[table.orientation ?? 'T'];
  const isOnSide = turned % 180 !== 0;
  const [width, height] = isOnSide ? [drawing.height, drawing.width] : [drawing.width, drawing.height];
  return {
    drawing,
    layer: own ? DRAGGED : drawing.layer,
    transform: `translate(${position_x}px, ${position_y}px) rotate(${turned}deg)`,
    /** Letters stay upright, and as large as everywhere, however small the plan is drawn. */
    label: {
      width: width * scale.x,
      height: height * scale.y,
      transform: `translate(-50%, -50%) rotate(${-turned}deg) scale(${1 / scale.x}, ${1 / scale.y})`,
    },
    isAtEdge: position_y * scale.y < ROOM_FOR_NOTE,
  };
}
