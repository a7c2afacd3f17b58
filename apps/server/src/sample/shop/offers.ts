import type { Db } from '../../core/store/store.ts';
import { addPromotion, itemsCalled } from '../promotions.ts';

/** What the shop gives for free or cheaper, to be found under the discounts of the till. */
export function addOffers({ db }: { db: Db }): void {
  addPromotion(db, ['Teh: beli 2 gratis 1', 'Tea: buy 2, get 1 free', '茶：买二送一'], {
    kind: 'bxgy',
    value: {
      buy_qty: 2,
      get_qty: 1,
      get_discount_bp: 10_000,
      get_discount_percent: 100,
      applies_to_item_ids: itemsCalled(db, 'Teh Melati Botol'),
    },
  });
  addPromotion(db, ['Belanja banyak 5%', 'Big basket 5% off', '大额购物九五折'], {
    kind: 'threshold_spend',
    value: { min_subtotal: 100_000, percent: 5 },
  });
}
