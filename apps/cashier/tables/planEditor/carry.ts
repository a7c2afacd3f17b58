import { landing } from '@meradin/domain/floorplan/changes';
import type { Spot } from '@meradin/domain/floorplan/placing';
import type { PlanItem, Room } from '@meradin/domain/floorplan/plan';
import { createStore, type Store } from '../../platform/createStore';

/** What a finger carries over the room. */
export interface Carried {
  /** As it will stand there; one that already does keeps its id. */
  item: PlanItem;
  /** Its upper left corner, in pixels from that of the room. */
  left: number;
  top: number;
  /** Where it lands when it is let go now. */
  spot: Spot | null;
  /** Far enough from the room to leave the plan. */
  isOutside: boolean;
}

export type Carrying = Store<Carried | null>;
export const newCarrying = (): Carrying => createStore<Carried | null>(null, 'device');

export function carriedTo(
  room: Room,
  scale: number,
  item: PlanItem,
  { left, top }: { left: number; top: number },
): Carried {
  const over = { x: Math.round(left / scale), y: Math.round(top / scale) };
  const middle = { x: left / scale + item.w / 2, y: top / scale + item.h / 2 };
  // A thing at the wall may hang over a little.
  const isOutside = middle.x < -1 || middle.y < -1 || middle.x > room.w + 1 || middle.y > room.h + 1;
  return { item, left, top, isOutside, spot: isOutside ? null : landing(room, item, over, item.id) };
}
