import { vouchers } from '../customers/vouchers.ts';
import type { SampleShop } from './sampleShop.ts';

const DAY_MS = 24 * 60 * 60 * 1000;

/** Codes to try at the till: two good ones, and two that it has to refuse. */
export function addVouchers({ db, now }: SampleShop): void {
  const inDays = (days: number) => new Date(now.getTime() + days * DAY_MS).toISOString();
  const good = { status: 'unused', valid_from: null, valid_to: inDays(365) } as const;
  db.insert(vouchers, { ...good, code: 'SERAMBI50', value_minor: 50_000 });
  db.insert(vouchers, { ...good, code: 'SERAMBI30', value_minor: 30_000 });
  db.insert(vouchers, { ...good, code: 'LEBARAN', value_minor: 25_000, valid_to: inDays(-30) });
  db.insert(vouchers, { ...good, code: 'TERPAKAI', value_minor: 25_000, status: 'used' });
}
