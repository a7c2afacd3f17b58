import { heldThen } from '@meradin/domain/schedule/heldThen';
import { Id, IdOf, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { followOutlets, outlets } from './outlets.ts';

/** Where an outlet was before it moved: a food truck does so every day. */
export const formerPlaces = table(
  'former_places',
  Type.Object({ id: Id, outlet_id: IdOf('outlets'), address: Type.String(), until: Time }),
  { indexes: [['outlet_id', 'until']] },
);

followOutlets(({ db, now }, { id: outlet_id, address_line1: address }, after) => {
  if (address && address !== after.address_line1) db.insert(formerPlaces, { outlet_id, address, until: now });
});

/** Where it was at that time; without one, where it is. */
export function addressAt(db: Db, outlet_id: string, time: string | null | undefined): string | undefined {
  const left = time ? heldThen(db.list(formerPlaces, { outlet_id }), time) : undefined;
  return left?.address ?? db.get(outlets, outlet_id).address_line1;
}
