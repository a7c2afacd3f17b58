import { outletFaults } from '@meradin/domain/outlet/outletFaults';
import { proposedDayEnd, zoneOffsetMin } from '@meradin/domain/outlet/timeZone';
import { Id } from '@meradin/wire/fields';
import { NewOutlet } from '@meradin/wire/onboarding/newOutlet';
import { Outlet } from '@meradin/wire/outlet/outlets';
import Type from 'typebox';
import type { Telling } from '../core/call.ts';
import { users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import type { TimedJob } from '../core/timer.ts';
import { followWorkplaces } from '../hr/workplaces.ts';
import { followOutlets, outletOf, outlets } from '../outlet/outlets.ts';
import { serveWhere } from '../service/serviceStaff.ts';
import { beginAs, catchUpWith } from './beginnings.ts';
import { keepHours, keepSharedDays } from './keepHours.ts';

followOutlets(keepHours);

/** The outlets that have got what `beginnings.ts` gives to a later one. */
const begunOutlets = table('begun_outlets', Type.Object({ id: Id }));

export const newOutletRoutes = resource('new_outlet', (route) => {
  route.post(
    '/v1/outlets',
    { who: { can: 'settings.outlet.vertical' }, tells: 'settings_changed', body: NewOutlet, answer: Outlet },
    (call) => {
      const { db, body, now } = call;
      const { source_outlet_id, user_ids = [], client_event_id: _, ...place } = body;
      const from = db.get(outlets, source_outlet_id);
      const fields = outletFaults(place, {});
      if (fields.length > 0) refuse(422, 'outlet_invalid', { fields });
      const { id: _id, phone: _phone, address_line1: _address, ...sameAsThere } = from;
      // Its kitchen has no display yet: until one is connected, orders sent there would reach nobody.
      const kitchen = { uses_kds: false, kitchen_print_mode: undefined };
      const utc_offset_min = zoneOffsetMin(place.timezone);
      const before = db.list(outlets);
      const to = db.insert(outlets, {
        ...sameAsThere,
        ...kitchen,
        ...place,
        ...(utc_offset_min !== undefined && { utc_offset_min }),
        name: place.name.trim(),
        day_end_cutoff_time: dayEndOf(from, place),
        hiburan_config: inItsRegion(from.hiburan_config),
      });
      keepSharedDays(call, before);
      beginAs({ db, from, to, now });
      db.insert(begunOutlets, { id: to.id });
      letWork(call, user_ids, to.id);
      return outletOf(db, db.get(outlets, to.id));
    },
  );
});

type Hours = Pick<Outlet, 'opens_at' | 'closes_at' | 'day_end_cutoff_time'>;

/** Whoever keeps the first one's hours also keeps the end of its day. */
function dayEndOf(from: Hours, { opens_at: opens = '', closes_at: closes = '' }: Hours): string | undefined {
  const isSame = opens === (from.opens_at ?? '') && closes === (from.closes_at ?? '');
  return isSame ? from.day_end_cutoff_time : proposedDayEnd({ opens, closes });
}

/** The same rates. Its own region has to confirm them, and gives it a number. */
function inItsRegion(config: Outlet['hiburan_config']): Outlet['hiburan_config'] {
  if (!config) return null;
  const { confirmed_at: _confirmed, ...rates } = config;
  return { ...rates, npwpd: null };
}

/** Whoever has no outlets assigned works at all of them already. */
function letWork(call: Telling, userIds: readonly string[], outletId: string): void {
  const { db } = call;
  for (const user of db.list(users)) {
    const { id, outlet_ids } = user;
    const isBound = outlet_ids.length > 0;
    if (isBound && !userIds.includes(id)) continue;
    const all = [...outlet_ids, outletId];
    if (isBound) serveWhere(call, user, db.update(users, id, { outlet_ids: all }));
    followWorkplaces(db, id, outlet_ids, all);
  }
}

/**
 * Outlets of former versions were opened with their ways to pay and nothing else. Once, each takes over the rules of the
 * first one of its kind, where it has none of its own.
 */
export const beginLaterOutlets: TimedJob = {
  name: 'begin later outlets',
  run({ db, now, publish }) {
    const all = db.list(outlets);
    const begun = new Set(db.list(begunOutlets).map(({ id }) => id));
    if (all.every(({ id }) => begun.has(id))) return;
    for (const [at, to] of all.entries()) {
      if (begun.has(to.id)) continue;
      db.insert(begunOutlets, { id: to.id });
      const isSameKind = ({ vertical, business_type }: Outlet) =>
        vertical === to.vertical && business_type === to.business_type;
      const from = all.slice(0, at).find(isSameKind);
      if (!from) continue;
      const day_end_cutoff_time = to.day_end_cutoff_time ?? dayEndOf({}, to);
      if (day_end_cutoff_time !== to.day_end_cutoff_time) db.update(outlets, to.id, { day_end_cutoff_time });
      catchUpWith({ db, from, to, now });
      publish(to.id, { kind: 'settings_changed' });
    }
  },
};
