/*
 * Picks a table's shape and size from its seat count and works out where the seats go around it.
 * Sizes are whole cells, while seat positions are fractions from 0 to 1, so they hold at whatever
 * scale the table is drawn.
 */
import type { TableShape } from './plan.ts';

export const defaultShape = (seats: number): TableShape =>
  seats <= 2 ? 'round' : seats <= 4 ? 'square' : 'rect';

/**
 * Seats beyond the last step get one cell more: with [2, 4], 4 seats give 3 and 5 give 4.
 */
const sideFor = (seats: number, steps: readonly number[]): number => {
  const at = steps.findIndex((most) => seats <= most);
  return (at < 0 ? steps.length : at) + 2;
};

/** In cells of a room. */
export function tableSize(shape: TableShape, seats: number): { w: number; h: number } {
  const n = Math.max(1, seats);
  if (shape === 'rect') return { w: Math.max(4, Math.ceil(n / 2) + 2), h: n <= 4 ? 2 : 3 };
  const side = sideFor(n, shape === 'round' ? [2, 4, 6] : [2, 4]);
  return { w: side, h: side };
}

const SEAT_DOTS_MAX = 16;

/** Where people sit around a table, as fractions of its drawn width and height. */
export function seatDots(
  shape: TableShape,
  width: number,
  height: number,
  seats: number,
): { x: number; y: number }[] {
  const n = Math.min(SEAT_DOTS_MAX, Math.max(0, seats));
  // A square keeps straight sides only for up to 2, 4 or 8 seats, so n / 4 below is 1 or 2.
  const isRing = shape === 'round' || (shape === 'square' && n > 2 && n !== 4 && n !== 8);
  if (isRing) {
    return Array.from({ length: n }, (_, k) => {
      const angle = (k * 2 * Math.PI) / n - Math.PI / 2;
      return { x: 0.5 + 0.5 * Math.cos(angle), y: 0.5 + 0.5 * Math.sin(angle) };
    });
  }
  const steps = (count: number) => Array.from({ length: count }, (_, i) => (i + 1) / (count + 1));
  const alongTop = (f: number) => [
    { x: f, y: 0 },
    { x: f, y: 1 },
  ];
  const alongSides = (f: number) => [
    { x: 0, y: f },
    { x: 1, y: f },
  ];
  const isWide = width >= height;
  if (n === 0) return [];
  if (n === 1) return [{ x: 0.5, y: 0 }];
  if (n === 2) return isWide ? alongSides(0.5) : alongTop(0.5);
  if (shape === 'square') return steps(n / 4).flatMap((f) => [...alongTop(f), ...alongSides(f)]);
  const pairs = steps(Math.floor(n / 2)).flatMap(isWide ? alongTop : alongSides);
  // An odd seat goes to one short end: 7 at a wide table make three pairs and one at the left.
  return n % 2 ? [...pairs, isWide ? { x: 0, y: 0.5 } : { x: 0.5, y: 0 }] : pairs;
}
