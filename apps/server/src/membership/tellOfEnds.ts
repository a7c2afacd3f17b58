import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { Id, OneOf, Time } from '@meradin/wire/fields';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import Type from 'typebox';
import { tenants } from '../core/identity.ts';
import { table } from '../core/store/table.ts';
import type { TimedCall, TimedJob } from '../core/timer.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { paketSettingsOf } from '../packs/paketSettings.ts';
import { paketLots } from '../packs/rows.ts';
import { memberSettingsOf } from './memberSettings.ts';
import { memberships } from './rows.ts';

/** Who was told what: nobody hears it twice. */
const endMessages = table(
  'end_messages',
  Type.Object({ id: Id, ref_id: Id, kind: OneOf(['ending', 'ended']), at: Time }),
  { indexes: [['ref_id']] },
);
type Told = 'ending' | 'ended';

const HOUR_MS = 3_600_000;
/** After so long, nobody waits for a word any more. */
const LATE_DAYS = 7;
const wakes = (hour: number) => hour >= 8 && hour < 20;

/** Members hear that their time runs out, and owners of packages that sessions would be lost. */
export const tellOfEnds: TimedJob = {
  name: 'ends of memberships and packages',
  run(call) {
    const { db, now } = call;
    for (const outlet of db.list(outlets, { archived_at: null })) {
      const clock = outletClock(outlet);
      const hour = new Date(Date.parse(now) + clock.utcOffsetMin * 60_000).getUTCHours();
      if (!wakes(hour)) continue;
      const today = businessToday(Date.parse(now), clock);
      if (outlet.modules?.includes('member_bulanan')) tellMembers(call, outlet, today);
      if (outlet.modules?.includes('paket_sesi')) tellOfPackages(call, outlet, today);
    }
  },
};

function tellMembers(call: TimedCall, { id: outlet, name: shop }: Outlet, today: string): void {
  const { db } = call;
  const { reminder_days_before: before, expired_message_days_after: after } = memberSettingsOf(db, outlet);
  const told = (from: string, until: string, kind: Told, text: (plan: string, day: string) => string) => {
    const found = db.select<{ id: string }>(
      `SELECT id FROM memberships AS own WHERE outlet_id = :outlet AND cancelled = 0
        AND ends_on >= :from AND ends_on <= :until AND ends_on > starts_on
        AND NOT EXISTS (SELECT 1 FROM memberships AS later WHERE later.customer_id = own.customer_id
          AND later.cancelled = 0 AND later.ends_on > own.ends_on)`,
      { outlet, from, until },
    );
    for (const { id } of found) {
      const { customer_id, plan_name, ends_on } = db.get(memberships, id);
      tell(call, { id, kind, customer_id, text: `${text(plan_name, dayOf(ends_on))} ${shop}.` });
    }
  };
  if (before > 0) {
    told(today, addDays(today, before), 'ending', (plan, day) => `${plan} berlaku sampai ${day} di`);
  }
  if (after > 0) {
    const until = addDays(today, -after);
    told(
      addDays(until, -LATE_DAYS),
      until,
      'ended',
      (plan, day) => `${plan} sudah habis ${day}. Yuk lanjut lagi di`,
    );
  }
}

function tellOfPackages(call: TimedCall, { id: outlet_id, name: shop }: Outlet, today: string): void {
  const { db, now } = call;
  const before = paketSettingsOf(db, outlet_id).reminder_days_before;
  if (before <= 0) return;
  const until = new Date(Date.parse(now) + before * 24 * HOUR_MS).toISOString();
  const found = db.select<{ id: string }>(
    `SELECT id FROM paket_lots WHERE outlet_id = :outlet AND status = 'active'
      AND expires_at >= :now AND expires_at <= :until`,
    { outlet: outlet_id, now, until },
  );
  for (const { id } of found) {
    const { customer_id, package_name, contents, expires_at } = db.get(paketLots, id);
    const left = contents.reduce((sum, { sessions_left }) => sum + Math.max(0, sessions_left), 0);
    if (left === 0) continue;
    const day = dayOf(expires_at?.slice(0, 10) ?? today);
    tell(call, {
      id,
      kind: 'ending',
      customer_id,
      text: `${left} sesi ${package_name} berlaku sampai ${day} di ${shop}.`,
    });
  }
}

function tell(
  { db, now, sender, afterCommit }: TimedCall,
  {
    id: ref_id,
    kind,
    customer_id,
    text,
  }: { id: string; kind: Told; customer_id: string | null; text: string },
): void {
  const customer = customer_id ? db.find(customers, customer_id) : undefined;
  const to = customer?.phone;
  if (!to || db.first(endMessages, { ref_id, kind })) return;
  db.insert(endMessages, { ref_id, kind, at: now });
  const message = `Halo ${customer.name}, ${text} (${db.get(tenants, db.tenantId!).display_name})`;
  afterCommit(() => void sender.send({ channel: 'whatsapp', to, text: message }).catch(() => undefined));
}

const dayOf = (day: string): string =>
  new Intl.DateTimeFormat('id-ID', { day: 'numeric', month: 'long', timeZone: 'UTC' }).format(new Date(day));
