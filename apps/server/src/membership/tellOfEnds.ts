import { randomUUID } from 'node:crypto';
import { type ContactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { Id, LooseId, Nullable, OneOf, Time } from '@meradin/wire/fields';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { Day } from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import { orders } from '../bills/rows.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import type { TimedCall, TimedJob } from '../core/timer.ts';
import { customers } from '../customers/rows.ts';
import { tellCustomer } from '../customers/tellCustomer.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { shopNameOf } from '../outlet/shopNameOf.ts';
import { paketSettingsOf } from '../packs/paketSettings.ts';
import { paketLots } from '../packs/rows.ts';
import { memberSettingsOf } from './memberSettings.ts';
import { memberships } from './rows.ts';

/** Who was told what: nobody hears it twice, unless the day is another one by now. */
const endMessages = table(
  'end_messages',
  Type.Object({ id: Id, ref_id: LooseId, kind: OneOf(['ending', 'ended']), day: Nullable(Day), at: Time }),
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
      // Packages can be used up also after the outlet has stopped to sell them.
      tellOfPackages(call, outlet);
    }
  },
};

function tellMembers(call: TimedCall, outlet: Outlet, today: string): void {
  const { db } = call;
  const { reminder_days_before: before, expired_message_days_after: after } = memberSettingsOf(db, outlet.id);
  const told = (from: string, until: string, kind: Told) => {
    const found = db.where(
      memberships,
      `outlet_id = :outlet AND cancelled = 0
        AND ends_on >= :from AND ends_on <= :until AND ends_on > starts_on
        AND NOT EXISTS (SELECT 1 FROM memberships AS later WHERE later.customer_id = memberships.customer_id
          AND later.cancelled = 0 AND later.ends_on > memberships.ends_on)`,
      { outlet: outlet.id, from, until },
    );
    for (const { id, customer_id, order_id, plan_name, ends_on } of found) {
      tell(call, outlet, { id, kind, customer_id, order_id, what: plan_name, day: ends_on });
    }
  };
  if (before > 0) told(today, addDays(today, before), 'ending');
  if (after > 0) {
    const until = addDays(today, -after);
    told(addDays(until, -LATE_DAYS), until, 'ended');
  }
}

function tellOfPackages(call: TimedCall, outlet: Outlet): void {
  const { db, now } = call;
  const before = paketSettingsOf(db, outlet.id).reminder_days_before;
  if (before <= 0) return;
  const until = new Date(Date.parse(now) + before * 24 * HOUR_MS).toISOString();
  const found = db.where(
    paketLots,
    `outlet_id = :outlet AND status = 'active' AND expires_at >= :now AND expires_at <= :until`,
    { outlet: outlet.id, now, until },
  );
  for (const { id, customer_id, order_id, package_name: what, contents, expires_at } of found) {
    const sessions = contents.reduce((sum, { sessions_left }) => sum + Math.max(0, sessions_left), 0);
    if (sessions === 0) continue;
    tell(call, outlet, {
      id,
      kind: 'ending',
      customer_id,
      order_id,
      what,
      sessions,
      day: businessDate(outlet, expires_at!),
    });
  }
}

interface End {
  id: string;
  kind: Told;
  customer_id: string | null;
  /** The bill that paid for it. */
  order_id: string | null;
  /** A plan or package, and how many sessions of it are left. */
  what: string;
  sessions?: number;
  day: string;
}

/** Who has no number, such as a child, is reached through whoever has paid. */
function readerOf(db: Db, id: string, order_id: string | null): RowOf<typeof customers> | undefined {
  const customer = db.find(customers, id);
  const payer = customer?.phone || !order_id ? null : db.find(orders, order_id)?.customer_id;
  return payer ? db.find(customers, payer) : customer;
}

function tell(call: TimedCall, outlet: Outlet, end: End): void {
  const { db, now } = call;
  const { id: ref_id, kind, customer_id, sessions, day } = end;
  const customer = customer_id ? readerOf(db, customer_id, end.order_id) : undefined;
  const isKnown = db.list(endMessages, { ref_id, kind }).some((told) => !told.day || told.day === day);
  if (!customer?.phone || isKnown) return;
  const what = lineWithoutLinks(end.what, 60);
  const textIn = (locale: ContactLocale) => {
    const date = new Intl.DateTimeFormat(LOCALES[locale], { day: 'numeric', month: 'long', timeZone: 'UTC' });
    const about = sessions === undefined ? what : SESSIONS[locale](sessions, what);
    return TEXTS[locale][kind](about, date.format(new Date(day)), shopNameOf(db, outlet));
  };
  const id = randomUUID();
  const isTold = tellCustomer(call, outlet, customer, textIn, (later) => later.db.remove(endMessages, id));
  if (isTold) db.insert(endMessages, { id, ref_id, kind, day, at: now });
}

const SESSIONS: Record<ContactLocale, (n: number, name: string) => string> = {
  id: (n, name) => `${n} sesi ${name}`,
  en: (n, name) => `${n} ${n === 1 ? 'session' : 'sessions'} of ${name}`,
  zh: (n, name) => `${name}剩余${n}次`,
};
const TEXTS: Record<ContactLocale, Record<Told, (what: string, day: string, shop: string) => string>> = {
  id: {
    ending: (what, day, shop) => `${what} berlaku sampai ${day} di ${shop}.`,
    ended: (what, day, shop) => `${what} sudah habis ${day}. Yuk lanjut lagi di ${shop}.`,
  },
  en: {
    ending: (what, day, shop) => `${what} can be used until ${day} at ${shop}.`,
    ended: (what, day, shop) => `${what} ended on ${day}. We’d love to see you again at ${shop}.`,
  },
  zh: {
    ending: (what, day, shop) => `${what}在${shop}有效至${day}。`,
    ended: (what, day, shop) => `${what}已于${day}到期。欢迎再来${shop}。`,
  },
};
