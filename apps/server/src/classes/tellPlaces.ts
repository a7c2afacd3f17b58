import type { BusinessCall } from '../core/call.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import type { EnrolmentRow, SessionRow } from './rows.ts';

const MINUTE_MS = 60_000;

const TEXTS = {
  called_off: (about: string) => `${about} batal. Maaf, sampai jumpa di kelas berikutnya.`,
  place_free: (about: string) => `ada tempat untuk Anda di ${about}. Sampai jumpa!`,
};

/** Whoever would come for nothing, or stay away from a place that is theirs, hears it at once. */
export function tellPlaces(
  { db, sender, afterCommit, now }: Pick<BusinessCall, 'db' | 'sender' | 'afterCommit' | 'now'>,
  { outlet_id, name, starts_at }: SessionRow,
  places: readonly EnrolmentRow[],
  kind: keyof typeof TEXTS,
): void {
  if (starts_at <= now) return;
  const { name: shop, utc_offset_min } = db.get(outlets, outlet_id);
  const at = new Date(Date.parse(starts_at) + (utc_offset_min ?? 0) * MINUTE_MS);
  const when = new Intl.DateTimeFormat('id-ID', {
    ...{ weekday: 'long', day: 'numeric', month: 'long', hour: '2-digit', minute: '2-digit' },
    timeZone: 'UTC',
  }).format(at);
  const about = TEXTS[kind](`kelas ${name} (${when}) di ${shop}`);
  const people = places.flatMap(({ customer_id }) => (customer_id && db.find(customers, customer_id)) || []);
  for (const { name: person, phone: to } of people) {
    if (!to) continue;
    const text = `Halo ${person}, ${about}`;
    afterCommit(() => void sender.send({ channel: 'whatsapp', to, text }).catch(() => undefined));
  }
}
