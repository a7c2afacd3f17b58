/*
 * Draws the floor plan in two rooms, with billiards and karaoke in one and the café tables in the
 * other. Tables are looked up by code, so addHallPlace and addHallRentals must have stored them
 * first. Positions and sizes share one grid of 24 by 14 for each room.
 */
import { tableItemId } from '@meradin/domain/floorplan/placing';
import type { FixtureKind, PlanItem, TableShape } from '@meradin/domain/floorplan/plan';
import { floorPlans } from '../../tables/floorPlans.ts';
import { floorTables } from '../../tables/tables.ts';
import type { SampleShop } from '../sampleShop.ts';

type Spot = [x: number, y: number, w: number, h: number];

/** Two rows of billiard tables, the karaoke rooms along the wall, and the café at the door. */
export function addHallPlan({ db, outlet, now }: SampleShop): void {
  const known = new Map(db.list(floorTables, { outlet_id: outlet.id }).map(({ id, code }) => [code, id]));
  const table = (code: string, [x, y, w, h]: Spot, shape: TableShape = 'rect'): PlanItem => {
    const id = known.get(code)!;
    return { id: tableItemId(id), kind: 'table', tableId: id, shape, x, y, w, h, rot: 0 };
  };
  // The id is made of kind and corner, such as door-20-13, so two fixtures of a kind in one room
  // need different corners.
  const thing = (kind: FixtureKind, [x, y, w, h]: Spot): PlanItem => ({
    id: `${kind}-${x}-${y}`,
    kind,
    x,
    y,
    w,
    h,
    rot: 0,
  });
  const billiard = ['Meja 1', 'Meja 2', 'Meja 3', 'Meja 4', 'Meja 5', 'Meja 6', 'Meja VIP 1', 'Meja VIP 2'];
  const karaoke = ['Ruang 1', 'Ruang 2', 'Ruang 3'];
  // addHallRentals stored these tables with an empty area.
  for (const code of [...billiard, ...karaoke]) db.update(floorTables, known.get(code)!, { area: 'Arena' });
  // Billiard tables stand four to a row in steps of 5: Meja 6 has index 5 and lands at x 5, y 5.
  const rooms = {
    arena: {
      w: 24,
      h: 14,
      items: [
        ...billiard.map((code, at) => table(code, [(at % 4) * 5, at < 4 ? 0 : 5, 4, 4])),
        ...karaoke.map((code, at) => table(code, [at * 6, 10, 5, 4], 'square')),
        thing('counter', [21, 0, 3, 5]),
        thing('door', [20, 13, 3, 1]),
        thing('plant', [23, 8, 1, 1]),
      ],
    },
    kafe: {
      w: 24,
      h: 14,
      items: [
        ...[1, 2, 3, 4].map((n) => table(`Kafe ${n}`, [(n - 1) * 5 + 1, 4, 3, 3], 'round')),
        thing('kitchen', [16, 0, 8, 3]),
        thing('door', [0, 13, 3, 1]),
      ],
    },
  };
  db.insert(floorPlans, { id: outlet.id, plan: { v: 2, rooms }, saved_at: now.toISOString() });
}
