import { randomUUID } from 'node:crypto';
import { aCategory, aKelas, aPackage } from '../../../../packages/domain/src/rental/config.fixture.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import type { TestBusiness } from '../testing/startTestServer.ts';
import {
  rentalCategories,
  rentalKelas,
  rentalKuotaProducts,
  rentalOutlets,
  rentalPackages,
  rentalUnits,
} from './configRows.ts';

/**
 * Rents tables out for tests: billiard at 30.000 an hour round the clock, in blocks of 15 minutes with 5 free, an hour
 * at least, 10 % entertainment tax on top; two hours for 50.000, and tickets of an hour for 20.000.
 */
export function rentOut(db: Db, outletId: string, tableIds: readonly string[]) {
  const category = db.insert(rentalCategories, {
    ...aCategory({ prices_include_tax: 'exclude', overtime_rate: 'window', member_attach: 'from_now' }),
    id: randomUUID(),
    fnb_tax_mode: 'item',
  });
  const kelas = db.insert(rentalKelas, { ...aKelas({ category_id: category.id }), id: randomUUID() });
  const twoHours = db.insert(rentalPackages, { ...aPackage({ kelas_id: kelas.id }), id: randomUUID() });
  const ticket = db.insert(rentalPackages, {
    ...aPackage({ kelas_id: kelas.id, kind: 'ticket', name: 'Tiket 1 jam', price: 20_000, duration_min: 60 }),
    id: randomUUID(),
  });
  for (const id of tableIds) db.insert(rentalUnits, { id, kelas_id: kelas.id });
  db.insert(rentalOutlets, {
    id: outletId,
    hours: [],
    settings: { pajak_hiburan_collect: true },
    tax: [{ category_id: category.id, pajak_hiburan_bp: 1_000, bapenda_confirmed_at: null }],
  });
  return { category, kelas, twoHours, ticket };
}

/** Ratna, a member who has five hours left of what an old book says. */
export async function memberWithHours(
  { db, owner, outlet }: TestBusiness,
  kelas_id: string,
): Promise<string> {
  const product = { id: randomUUID(), name: '5 jam', kelas_id, minutes: 300, price: 100_000 };
  const { id: product_id } = db.insert(rentalKuotaProducts, product);
  const ratna = {
    name: 'Ratna',
    phone: '+62812000001',
    tier: 'reguler',
    loyalty_points: 0,
    notes: '',
  } as const;
  const { id } = db.insert(customers, ratna);
  const hours = { client_event_id: randomUUID(), outlet_id: outlet.id, minutes: 300, reason: 'Buku lama' };
  const { status } = await owner.post(`/v1/customers/${id}/prepaid-time/opening`, { ...hours, product_id });
  if (status !== 200) throw new Error(`no hours: ${status}`);
  return id;
}
