/*
 * Inserts one customer for each name in a short fixed list.
 */
import { customers } from '../customers/rows.ts';
import type { SampleShop } from './sampleShop.ts';

const MEMBERS = ['Ayu Wulandari', 'Budi Santoso', 'Citra Maharani', 'Dewi Anggraeni', 'Eko Prasetyo'];

/** Guests whom the till knows by name. */
export function addMembers({ db }: SampleShop): void {
  for (const [i, name] of MEMBERS.entries()) {
    // The index is the number's last digit, so an eleventh name would get a longer number.
    db.insert(customers, {
      name,
      phone: `+62812000010${i}`,
      tier: 'reguler',
      loyalty_points: 0,
      notes: '',
    });
  }
}
