/*
 * Stores an outlet's commission settings and two rates that depart from them, one for a service
 * and one for a staff member. Both are found by name, so the catalogue and the staff must be
 * stored first.
 */
import { items } from '../../catalog/itemRows.ts';
import { businessDate } from '../../outlet/businessDate.ts';
import { commissionRates, commissionSettings } from '../../service/commissionRows.ts';
import { serviceStaff } from '../../service/serviceStaff.ts';
import type { SampleShop } from '../sampleShop.ts';

const YEAR_MS = 365 * 86_400_000;

/** 40 % on services, 10 % on goods; Andi has half, smoothing pays everybody 30 %, and helpers are paid by whom they help. */
export function addDeal({ db, outlet, now }: SampleShop): void {
  // A year back, so that the deal already holds for the weeks of past sales.
  const effective_from = businessDate(outlet, now.getTime() - YEAR_MS);
  const since = { outlet_id: outlet.id, effective_from };
  db.insert(commissionSettings, {
    ...since,
    seq: 1,
    base: 'before_discount',
    default_kind: 'percent',
    default_value: 4_000,
    asisten_kind: 'percent',
    asisten_value: 1_000,
    asisten_source: 'utama',
    goods_kind: 'percent',
    goods_value: 1_000,
  });
  const smoothing = db.list(items, {}).find(({ name_localized }) => name_localized['id-ID'] === 'Smoothing')!;
  const andi = db.first(serviceStaff, { outlet_id: outlet.id, name: 'Andi' })!;
  const percent = { ...since, kind: 'percent' } as const;
  // Values are hundredths of a percent: 3_000 is 30 % and 5_000 is half. A null leaves that side
  // open.
  db.insert(commissionRates, { ...percent, seq: 1, staff_id: null, item_id: smoothing.id, value: 3_000 });
  db.insert(commissionRates, { ...percent, seq: 2, staff_id: andi.id, item_id: null, value: 5_000 });
}
