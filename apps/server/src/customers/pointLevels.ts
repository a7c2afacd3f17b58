/*
 * Keeps the levels of a loyalty program, each with the amount from which it holds, and tells which
 * one a member has reached. The routes list, add, change and archive them; `levelsOf` gives them
 * all the same view, without archived levels and sorted by threshold.
 */
import { NewPointLevel, PointLevel, PointLevelList } from '@meradin/wire/customers/pointLevels';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { activeProgram, loyaltyPrograms } from './pointMoves.ts';

export const pointLevels = table('loyalty_tiers', PointLevel);

export const pointLevelRoutes = resource('point_levels', (route) => {
  const ofProgram = '/v1/loyalty-programs/:program_id/tiers';
  const one = '/v1/loyalty-tiers/:level_id';
  const who: Callers = { can: 'settings.payment_methods.edit' };
  const tells = 'customers_changed';

  route.get(ofProgram, { who, answer: PointLevelList }, ({ db, params }) => ({
    tiers: levelsOf(db, db.get(loyaltyPrograms, params.program_id).id),
  }));

  route.post(ofProgram, { who, body: NewPointLevel, answer: PointLevel, tells }, ({ db, params, body }) => {
    const { id } = db.get(loyaltyPrograms, params.program_id);
    return db.insert(pointLevels, { loyalty_program_id: id, ...checked(db, id, body) });
  });

  route.patch(one, { who, body: NewPointLevel, answer: PointLevel, tells }, ({ db, params, body }) => {
    const { id, loyalty_program_id } = db.get(pointLevels, params.level_id);
    return db.update(pointLevels, id, checked(db, loyalty_program_id, body, id));
  });

  route.delete(one, { who, answer: PointLevel, tells }, ({ db, params, now }) => {
    const { id, archived_at } = db.get(pointLevels, params.level_id);
    // The row stays and merely drops out of the lists. Deleting it again keeps the first time.
    return db.update(pointLevels, id, { archived_at: archived_at ?? now });
  });
});

/**
 * Two levels of one program can't begin at the same amount, or it would be open which one holds
 * there. A change passes its own `id`, so that a level doesn't clash with itself when its
 * threshold stays.
 */
function checked(db: Db, program: string, level: NewPointLevel, id?: string): NewPointLevel {
  if (!level.name_localized['id-ID']?.trim()) refuse(422, 'name_required');
  const others = levelsOf(db, program).filter((other) => other.id !== id);
  if (others.some((other) => other.threshold_amount === level.threshold_amount)) {
    refuse(409, 'loyalty_tier_taken');
  }
  return level;
}

const levelsOf = (db: Db, loyalty_program_id: string) =>
  db.list(pointLevels, { loyalty_program_id, archived_at: null }, { order: 'threshold_amount' });

/** Where a member stands who has spent so much. It isn't counted where no level is set. */
export function pointLevel(db: Db, spent: () => number): PointLevel | undefined {
  const program = activeProgram(db);
  const levels = program ? levelsOf(db, program.id) : [];
  if (levels.length === 0) return undefined;
  // Asked for only now, so no sum is worked out where there are no levels. With levels from 0 and
  // from 28,000, a sum of 27,999 gives the first and 28,000 the second; below the lowest threshold
  // there is none.
  const sum = spent();
  return levels.findLast(({ threshold_amount }) => threshold_amount <= sum);
}
