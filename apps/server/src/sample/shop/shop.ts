import { addPastDays } from '../pastDays.ts';
import type { SampleBusiness } from '../sampleBusiness.ts';
import { addGoods } from './goods.ts';
import { addShopPlace } from './place.ts';

/** A corner shop with a scanner at the counter, and a second one that still stands empty. */
export const shop: SampleBusiness = {
  name: 'Toko Serambi',
  owner: { name: 'Dewi Anjani', email: 'dewi@tokoserambi.test' },
  staff: [
    ['Agus Salim', 'manager'],
    ['Ratna Sari', 'cashier'],
    ['Eko Prasetyo', 'cashier'],
  ],
  outlet: {
    name: 'Pasar Minggu',
    vertical: 'retail',
    business_type: 'retail',
    address_line1: 'Jl. Raya Pasar Minggu 8, Jakarta Selatan',
    utc_offset_min: 420,
    timezone: 'Asia/Jakarta',
    opens_at: '07:00',
    closes_at: '21:00',
    // What is counted down to none can't be sold on.
    modules: [],
  },
  has: [addShopPlace, addGoods],
  happened: [(place) => addPastDays(place, 28)],
};
