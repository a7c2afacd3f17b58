/*
 * Sets up the stamp card and gives two known members something to use: one a partly used session
 * package, both of them stamps. Customers and the package are looked up in rows from addGymMembers
 * and addGymOffers, so both must have run.
 */
import { items } from '../../catalog/itemRows.ts';
import { customers } from '../../customers/rows.ts';
import { newContents, withLeft } from '../../packs/lots.ts';
import { addLot, paketLedger } from '../../packs/rows.ts';
import { stampMoves, stampPrograms } from '../../packs/stamps.ts';
import type { SampleShop } from '../sampleShop.ts';

const DAY_MS = 86_400_000;

/** Ten stamps pay for a service. Rina has four sessions left, which end soon, and seven stamps; Budi’s card is full. */
export function addGymPacks({ db, outlet, now }: SampleShop): void {
  db.insert(stampPrograms, {
    name: '',
    stamps_required: 10,
    reward_cap_minor: 50_000,
    expiry_months: 0,
    qualifying_item_ids: [],
    version: 1,
  });
  const { id: customer_id } = db.first(customers, { name: 'Rina Sari' })!;
  const { id: package_item_id, paket } = db.first(items, { kind: 'paket' })!;
  const { contents, rules } = paket!;
  // Sold 85 days ago and ending in 5 makes a life of 90 days.
  const sold_at = new Date(now.getTime() - 85 * DAY_MS).toISOString();
  const lot = addLot(db, {
    customer_id,
    outlet_id: outlet.id,
    package_item_id,
    package_name: '10 PT',
    kind: 'opening',
    status: 'active',
    rules,
    sold_at,
    addons_charged: true,
    expires_at: new Date(now.getTime() + 5 * DAY_MS).toISOString(),
    contents: newContents(contents, 1_000_000).map((content) => withLeft(content, 4, 400_000)),
  });
  // The ledger has to agree with the lot: ten sessions for 1,000,000 are 100,000 each, so four
  // left are worth 400,000 in both places.
  db.insert(paketLedger, {
    lot_id: lot.id,
    kind: 'opening',
    sessions: 4,
    value_minor: 400_000,
    reason: '',
    at: sold_at,
  });
  const cards: [name: string, visits: number][] = [
    ['Rina Sari', 7],
    ['Budi Hartono', 10],
  ];
  for (const [name, visits] of cards) {
    const { id } = db.first(customers, { name })!;
    // Visits lie four days apart going back from now, so seven stamps reach back 28 days and ten
    // reach back 40. Ten is what the program requires.
    for (let visit = 1; visit <= visits; visit++) {
      const at = new Date(now.getTime() - visit * 4 * DAY_MS).toISOString();
      db.insert(stampMoves, { customer_id: id, kind: 'visit', stamps: 1, at });
    }
  }
}
