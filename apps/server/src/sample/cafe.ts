/*
 * Describes a sample coffee shop as data: its owner, staff and outlet, and the functions that give
 * it a past. Loading it stores nothing; the functions wait for a caller that hands them the shop.
 */
import { addBalances } from './balances.ts';
import { addDeliveries } from './deliveries.ts';
import { addExpectedGuests } from './expectedGuests.ts';
import { addGatewayReturn } from './gatewayReturn.ts';
import { addHours } from './hours.ts';
import { addKitchen } from './kitchen.ts';
import { addMishaps } from './mishaps.ts';
import { addPastDays } from './pastDays.ts';
import { addPoints } from './points.ts';
import { addRegulars } from './regulars.ts';
import type { SampleBusiness } from './sampleBusiness.ts';
import { samples } from './samples.ts';
import { addSiteOrders } from './siteOrders.ts';
import { addSpending } from './spending.ts';
import { addStockHistory } from './stockHistory.ts';
import { addFullTables } from './tables.ts';

/**
 * The offset of 420 minutes and the time zone both say UTC+7, so change them together. The order
 * of `happened` matters: the past days come first, because addGatewayReturn looks for an earlier
 * QRIS sale and does nothing if it finds none.
 */
export const cafe: SampleBusiness = {
  name: 'Kopi Serambi',
  owner: { name: 'Hendra Wijaya', email: 'hendra@kopiserambi.test' },
  staff: [
    ['Rani Puspita', 'cashier'],
    ['Dimas Aryo', 'cashier'],
    ['Sari Lestari', 'waiter'],
    ['Bagus Wicaksono', 'waiter'],
    ['Nur Aini', 'cashier'],
    ['Yohanes Tobing', 'kitchen'],
    ['Maya Anggraini', 'manager'],
    ['Putri Maharani', 'waiter'],
    ['Fajar Nugroho', 'kitchen'],
  ],
  outlet: {
    name: 'Tebet, Jakarta',
    vertical: 'fnb',
    modules: ['buku_menu', 'mode_meja'],
    business_type: 'coffee_shop',
    address_line1: 'Jl. Tebet Raya 12, Jakarta Selatan',
    utc_offset_min: 420,
    timezone: 'Asia/Jakarta',
    opens_at: '08:00',
    closes_at: '22:00',
  },
  has: samples,
  happened: [
    (shop) => addPastDays(shop, 61),
    addStockHistory,
    addRegulars,
    addMishaps,
    addHours,
    addBalances,
    addPoints,
    addGatewayReturn,
    addDeliveries,
    addSpending,
    addKitchen,
    addExpectedGuests,
    addFullTables,
    addSiteOrders,
  ],
};
