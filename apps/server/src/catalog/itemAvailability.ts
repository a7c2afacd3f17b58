import { tempOutDefaultUntil } from '@meradin/domain/catalog/tempOut';
import {
  AvailabilityPeriod,
  AvailabilityPeriodList,
  MarkTempOut,
  NewAvailabilityPeriod,
  SetAvailabilitySchedule,
  TempOut,
} from '@meradin/wire/catalog/itemAvailability';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { changeItem, items } from './itemRows.ts';

const periods = table('availability_periods', AvailabilityPeriod, { indexes: [['item_id']] });

const needs = 'menu.item.edit';

export const itemAvailabilityRoutes = resource('item_availability', (route) => {
  route.post(
    '/v1/items/:id/temp-out',
    { body: MarkTempOut, answer: TempOut, needs },
    ({ db, body, params, now }) => {
      const outlet = body.outlet_id ? db.get(outlets, body.outlet_id) : undefined;
      const out = {
        temp_out_until: body.until ?? tempOutDefaultUntil(new Date(now), outlet),
        temp_out_reason: body.reason?.trim() || null,
      };
      changeItem(db, params.id, out);
      return out;
    },
  );

  route.delete('/v1/items/:id/temp-out', { needs }, ({ db, params }) => {
    changeItem(db, params.id, { temp_out_until: null, temp_out_reason: null });
  });

  route.patch(
    '/v1/items/:id/availability-schedule',
    { body: SetAvailabilitySchedule, needs },
    ({ db, body, params }) => {
      changeItem(db, params.id, { availability_schedule: body.schedule });
    },
  );

  route.get('/v1/items/:id/availability-periods', { answer: AvailabilityPeriodList }, ({ db, params }) => ({
    periods: db.list(periods, { item_id: params.id }, { order: 'starts_at' }),
  }));

  route.post(
    '/v1/items/:id/availability-periods',
    { body: NewAvailabilityPeriod, answer: AvailabilityPeriod, needs },
    ({ db, body, params }) => db.insert(periods, { ...body, item_id: db.get(items, params.id).id }),
  );

  route.delete('/v1/availability-periods/:id', { needs }, ({ db, params }) => {
    db.remove(periods, db.get(periods, params.id).id);
  });
});
