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

/** How much the plan of a zone is shrunk or widened to fill the place that it has. */
export function planScale(zone: RestZone, place: Size): { plan: Size; x: number; y: number } {
  const plan = {
    width: zone.view_width || USUAL_WIDTH,
    height: (zone.view_height || USUAL_HEIGHT) - KEYS_BELOW,
  };
  const [x, y] = [place.width / plan.width, place.height / plan.height].map((scale) =>
    Math.max(scale, LEAST_SCALE),
  ) as [number, number];
  const least = Math.min(x, y);
  return zone.keep_proportions ? { plan, x: least, y: least } : { plan, x, y };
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
const ROOM_FOR_NOTE = 34;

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
