/*
 * Adds two promotions on rental time, one for long play and one for the afternoon, and needs the
 * rental categories to be there already.
 */
import { rentalCategories } from '../../rental/configRows.ts';
import type { SampleName } from '../menuItems.ts';
import { addPromotion, type PromotionRule } from '../promotions.ts';
import type { SampleShop } from '../sampleShop.ts';

/** What guests get for playing long, or while the hall is empty. */
export function addTimeOffers({ db }: SampleShop): void {
  // The rule is spread last, so that its own targets replace the general one.
  const add = (name: SampleName, rule: PromotionRule) =>
    addPromotion(db, name, { scope: 'rental_time', targets: [{ kind: 'all' }], ...rule });
  add(['Main 3 jam, bayar 2', 'Play 3 hours, pay 2', '玩 3 小时付 2 小时'], {
    kind: 'play_pay',
    value: { play_minutes: 180, pay_minutes: 120, repeat: true },
  });
  // Without a category the discount keeps the target of all rentals.
  const [first] = db.list(rentalCategories, {});
  add(['Siang hemat 25%', '25% off until 5 pm', '下午五点前七五折'], {
    kind: 'percent_off',
    value: { percent: 25 },
    ...(first && { targets: [{ kind: 'category' as const, id: first.id }] }),
    conditions: { hour_window: { start: '10:00', end: '17:00' } },
  });
}
