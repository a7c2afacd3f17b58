import { tempOutDefaultUntil } from '@meradin/domain/catalog/tempOut';
import {
  AvailabilityPeriod,
  AvailabilityPeriodList,
  ClearTempOut,
  MarkTempOut,
  NewAvailabilityPeriod,
  SetAvailabilitySchedule,
  TempOut,
} from '@meradin/wire/catalog/itemAvailability';
import type { Callers } from '../core/callers.ts';
import { keepNewest } from '../core/newestWord.ts';
import { refuse } from '../core/refusal.ts';
import { outlets } from '../outlet/outlets.ts';
import { availabilityPeriods, changeItem, items, itemTempOuts } from './itemRows.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

const who: Callers = { can: 'menu.item.edit' };

export const itemAvailabilityRoutes = menuRoutes('item_availability', (route) => {
  route.post(
    '/v1/items/:item_id/temp-out',
    { who, fromQueue: 'setup', body: MarkTempOut, answer: TempOut },
    (call) => {
      const { db, body, params, now } = call;
      keepNewest(call, 'sold out', `${params.item_id} ${body.outlet_id ?? ''}`);
      const outlet = body.outlet_id ? db.get(outlets, body.outlet_id) : undefined;
      const temp_out_until = body.until ?? tempOutDefaultUntil(new Date(now), outlet);
      const temp_out_reason = body.reason?.trim() || null;
      const out = { temp_out_until, temp_out_reason };
      const { id: item_id } = changeItem(db, params.item_id, outlet ? {} : out);
      if (outlet) {
        const place = { item_id, outlet_id: outlet.id };
        const known = db.first(itemTempOuts, place);
        if (known) db.update(itemTempOuts, known.id, out);
        else
          db.insert(itemTempOuts, {
            ...place,
            temp_out_until,
            temp_out_reason: temp_out_reason ?? undefined,
          });
      }
      return out;
    },
  );

  route.delete('/v1/items/:item_id/temp-out', { who, fromQueue: 'setup', query: ClearTempOut }, (call) => {
    const { db, params, query } = call;
    const { outlet_id } = query;
    keepNewest(call, 'sold out', `${params.item_id} ${outlet_id ?? ''}`);
    const { id: item_id } = changeItem(db, params.item_id, { temp_out_until: null, temp_out_reason: null });
    for (const { id } of db.list(itemTempOuts, { item_id, ...(outlet_id && { outlet_id }) }))
      db.remove(itemTempOuts, id);
  });

  route.patch(
    '/v1/items/:item_id/availability-schedule',
    { who, fromQueue: 'setup', body: SetAvailabilitySchedule },
    (call) => {
      const { db, body, params } = call;
      keepNewest(call, 'hours of item', params.item_id);
      changeItem(db, params.item_id, { availability_schedule: body.schedule });
    },
  );

  route.get(
    '/v1/items/:item_id/availability-periods',
    { who: readsMenu, answer: AvailabilityPeriodList },
    ({ db, params }) => ({
      periods: db.list(availabilityPeriods, { item_id: params.item_id }, { order: 'starts_at' }),
    }),
  );

  route.post(
    '/v1/items/:item_id/availability-periods',
    { who, fromQueue: 'setup', body: NewAvailabilityPeriod, answer: AvailabilityPeriod },
    ({ db, body, params }) => {
      const item = db.get(items, params.item_id);
      // False as well for what is no time.
      if (!(Date.parse(body.starts_at) < Date.parse(body.ends_at))) refuse(422, 'period_invalid');
      changeItem(db, item.id);
      return db.insert(availabilityPeriods, { ...body, item_id: item.id });
    },
  );

  route.delete('/v1/availability-periods/:period_id', { who, fromQueue: 'setup' }, ({ db, params }) => {
    const { id, item_id } = db.get(availabilityPeriods, params.period_id);
    db.remove(availabilityPeriods, id);
    changeItem(db, item_id);
  });
});
