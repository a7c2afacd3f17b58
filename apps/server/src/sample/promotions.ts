/*
 * Fills the list of promotions with examples that differ in kind and condition. addPromotion
 * supplies neutral defaults, and a rule states just what departs from them. Offers tied to dishes
 * look up their ids by name, so the menu has to exist first.
 */
import type { Promotion } from '@meradin/wire/promo/promotions';
import { items } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { promotions } from '../promo/promotionRows.ts';
import { couponOf } from '../promo/promotions.ts';
import type { SampleName } from './menuItems.ts';
import type { SampleShop } from './sampleShop.ts';

const DAY_MS = 86_400_000;

/**
 * Kind and value have no sensible default, so each rule must bring them.
 */
export type PromotionRule = Pick<Promotion, 'kind' | 'value'> & Partial<Promotion>;

export const addPromotion = (db: Db, [id, en, zh]: SampleName, rule: PromotionRule) =>
  db.insert(promotions, {
    internal_name: id,
    name_localized: { 'id-ID': id, 'en-US': en, 'zh-CN': zh },
    scope: 'order',
    conditions: {},
    order_types: [],
    priority: 0,
    is_exclusive: false,
    requires_member: false,
    requires_coupon_code: false,
    ...rule,
  });

/**
 * Ids come in the order of the item list, not of the names asked for, and a name that matches
 * nothing is silently left out.
 */
export const itemsCalled = (db: Db, ...names: string[]): string[] =>
  db
    .list(items, {})
    .filter(({ name_localized }) => names.includes(name_localized['id-ID'] ?? ''))
    .map(({ id }) => id);

/** One offer of each sort, so that a newcomer meets them all. */
export function addPromotions({ db, now }: SampleShop): void {
  const inDays = (days: number) => new Date(now.getTime() + days * DAY_MS).toISOString();
  const add = (name: SampleName, rule: PromotionRule) => addPromotion(db, name, rule);

  // Both discount fields say the same, 10,000 basis points being 100 percent, so they have to
  // change together.
  add(['Beli 1 gratis 1', 'Buy 1, get 1 free', '买一送一'], {
    kind: 'bxgy',
    value: {
      buy_qty: 1,
      get_qty: 1,
      get_discount_bp: 10_000,
      get_discount_percent: 100,
      applies_to_item_ids: itemsCalled(db, 'Kafe Latte', 'Es Kopi Susu Aren'),
    },
  });
  add(['Hemat 10%', '10% off', '九折'], {
    kind: 'threshold_spend',
    value: { min_subtotal: 100_000, percent: 10 },
    valid_to: inDays(60),
  });
  // The cap is reached at 200,000, where 25% is exactly 50,000.
  add(['Makan siang 25%', 'Lunch 25% off', '午餐七五折'], {
    kind: 'percent_off',
    value: { percent: 25, max_off_minor: 50_000 },
    conditions: { day_of_week: [1, 2, 3, 4, 5], hour_window: { start: '11:00', end: '14:00' } },
  });
  add(['Bayar QRIS 5%', 'QRIS 5% off', 'QRIS 支付九五折'], {
    kind: 'percent_off',
    value: { percent: 5 },
    conditions: { payment_method: ['qris'] },
  });
  add(['Member 15%', 'Members 15% off', '会员八五折'], {
    kind: 'percent_off',
    value: { percent: 15, max_off_minor: 30_000 },
    requires_member: true,
  });
  // What couponOf returns is spread last and would win over the fields above it.
  add(['Kode KOPI10', 'Code KOPI10', '优惠码 KOPI10'], {
    kind: 'fixed_off',
    value: { amount_minor: 10_000 },
    requires_coupon_code: true,
    usage_limit_total: 100,
    ...couponOf(db, db.tenantId!, 'KOPI10'),
  });
  // Lies ahead at the first start: it begins seven days from now and lasts 48 hours.
  add(['Akhir pekan 20%', 'Weekend 20% off', '周末八折'], {
    kind: 'percent_off',
    value: { percent: 20 },
    valid_from: inDays(7),
    valid_to: inDays(9),
  });
}
