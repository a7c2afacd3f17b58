import { isPlanDoc } from '@meradin/domain/floorplan/plan';
import { Id, Time } from '@meradin/wire/fields';
import {
  AreaOrder,
  AreaOrderChange,
  FloorPlan,
  FloorPlanChange,
  SavedFloorPlan,
} from '@meradin/wire/tables/floorPlans';
import Type from 'typebox';
import { keepNewest } from '../core/newestWord.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';

/** One row for each outlet, with the outlet's id. */
export const floorPlans = table(
  'floor_plans',
  Type.Object({ id: Id, plan: FloorPlan.properties.plan, saved_at: Time }),
);

export const areaOrders = table('area_orders', Type.Object({ id: Id, order: AreaOrder.properties.order }));

const who = { can: 'settings.tables.manage' } as const;
const onBoards = { everybody: 'Every till draws the plan.' } as const;
const tells = 'tables_changed';

export const floorPlanRoutes = resource('floor_plans', (route) => {
  const planPath = '/v1/outlets/:outlet_id/floor-plan';
  route.get(planPath, { who: onBoards, answer: FloorPlan }, ({ db, params }) => {
    const saved = db.find(floorPlans, db.get(outlets, params.outlet_id).id);
    return { plan: saved?.plan ?? null, updated_at: saved?.saved_at ?? null };
  });

  route.put(planPath, { who, tells, body: FloorPlanChange, answer: SavedFloorPlan }, (call) => {
    const { db, params, body, now } = call;
    const { id } = db.get(outlets, params.outlet_id);
    const before = db.find(floorPlans, id);
    if ((before?.saved_at ?? null) !== body.base_updated_at) {
      refuse(409, 'plan_changed', { updated_at: before?.saved_at ?? null });
    }
    if (!isPlanDoc(body.plan)) refuse(422, 'invalid_plan');
    const { plan } = body;
    const saved_at = before && before.saved_at >= now ? next(before.saved_at) : now;
    db.put(floorPlans, { id, plan, saved_at });
    return { updated_at: saved_at };
  });

  const orderPath = '/v1/outlets/:outlet_id/area-order';
  route.get(orderPath, { who: onBoards, answer: AreaOrder }, ({ db, params }) => ({
    order: db.find(areaOrders, db.get(outlets, params.outlet_id).id)?.order ?? [],
  }));

  route.put(orderPath, { who, tells, fromQueue: 'setup', body: AreaOrderChange }, (call) => {
    const { db, params, body } = call;
    const { order } = body;
    const { id } = db.get(outlets, params.outlet_id);
    keepNewest(call, 'order of areas', id);
    db.put(areaOrders, { id, order });
  });
});

/** Two plans of one millisecond are two versions. */
const next = (time: string): string => new Date(Date.parse(time) + 1).toISOString();
