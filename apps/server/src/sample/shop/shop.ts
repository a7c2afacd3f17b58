/*
 * Describes one sample business: its people, its outlet, what to try, and the steps that fill it.
 * Steps in happened look goods up by name, so those in has must have run before them. The printed
 * barcodes come from the same sampleBarcode that addGoods uses, which keeps them equal to those on
 * the shelves.
 */
import { addPastDays } from '../pastDays.ts';
import type { SampleBusiness } from '../sampleBusiness.ts';
import { addStockHistory } from '../stockHistory.ts';
import { addFreshGoods } from './freshGoods.ts';
import { addGoods, sampleBarcode } from './goods.ts';
import { addOffers } from './offers.ts';
import { addOnlineOrders } from './onlineOrders.ts';
import { addShopPlace } from './place.ts';
import { addPreorders } from './preorders.ts';

/**
 * The numbers are the codes in SHELVES, so both have to change together, and 99 must stay unused
 * there. Number 2, for example, is printed as 2000000000022.
 */
const CODES_TO_TRY = {
  'Air Mineral': 1,
  'Mi Instan, cheaper from 40 on': 2,
  'Kaos Polos L, a size': 5,
  'Kaos Polos M, sold out: order it for the customer': 4,
  'Power Bank, by serial number': 6,
  'Payung Lipat, two left': 28,
  'nothing that is registered': 99,
};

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
    business_type: 'minimarket',
    address_line1: 'Jl. Raya Pasar Minggu 8, Jakarta Selatan',
    utc_offset_min: 420,
    timezone: 'Asia/Jakarta',
    opens_at: '07:00',
    closes_at: '21:00',
    // What is counted down to none can't be sold on.
    modules: ['pre_order'],
  },
  toTry: [
    'Barcodes to scan, or to type into the search before Enter:',
    ...Object.entries(CODES_TO_TRY).map(([what, code]) => `  ${sampleBarcode(code)}  ${what}`),
  ],
  has: [addShopPlace, addGoods, addOffers],
  happened: [
    (place) => addPastDays(place, 28),
    ...[addStockHistory, addFreshGoods, addOnlineOrders, addPreorders],
  ],
};
