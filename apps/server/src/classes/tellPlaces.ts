import { isQuietHour, serviceBookingReminderSendAt } from '@meradin/domain/booking/reminderTime';
import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TakeBack } from '../core/customerWriter.ts';
import { groups } from '../core/groups.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import type { Db } from '../core/store/store.ts';
import type { TimedCall, TimedJob } from '../core/timer.ts';
import { courseEnrolments } from '../courses/rows.ts';
import { customers } from '../customers/rows.ts';
import { tellCustomer } from '../customers/tellCustomer.ts';
import { outlets } from '../outlet/outlets.ts';
import { shopNameOf } from '../outlet/shopNameOf.ts';
import { whenAt } from '../outlet/whenAt.ts';
import { classSettingsOf } from './classSettings.ts';
import { classEnrolments, classSessions, type EnrolmentRow, type SessionRow } from './rows.ts';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;
/** Nobody wants to be woken by a class at seven. */
const QUIET = { from: '20:00', until: '08:00' };

/** What has become of a place. The business may end the message with words of its own. */
type Kind = 'cancelled' | 'restored' | 'promoted' | 'reminder';

const ABOUT: Record<ContactLocale, (name: string, when: string, shop: string) => string> = {
  id: (name, when, shop) => `kelas ${name} (${when}) di ${shop}`,
  en: (name, when, shop) => `${name} (${when}) at ${shop}`,
  zh: (name, when, shop) => `${shop}的${name}（${when}）`,
};
const TEXTS: Record<ContactLocale, Record<Kind, [say: (about: string) => string, end: string]>> = {
  id: {
    cancelled: [(about) => `${about} batal.`, 'Maaf, sampai jumpa di kelas berikutnya.'],
    restored: [(about) => `${about} jadi diadakan.`, 'Tempat Anda masih ada. Sampai jumpa!'],
    promoted: [(about) => `ada tempat untuk Anda di ${about}.`, 'Sampai jumpa!'],
    reminder: [(about) => `kami tunggu di ${about}.`, 'Kalau batal datang, kabari kami, ya.'],
  },
  en: {
    cancelled: [(about) => `${about} is cancelled.`, 'We are sorry, and hope to see you next time.'],
    restored: [(about) => `${about} takes place after all.`, 'You still have your place. See you there!'],
    promoted: [(about) => `there is a place for you in ${about}.`, 'See you there!'],
    reminder: [(about) => `see you soon: ${about}.`, 'If you can’t come, please tell us.'],
  },
  zh: {
    cancelled: [(about) => `${about}已取消。`, '抱歉，期待下次见到您。'],
    restored: [(about) => `${about}照常上课。`, '您的名额还在，到时见！'],
    promoted: [(about) => `${about}有您的名额了。`, '到时见！'],
    reminder: [(about) => `别忘了${about}。`, '如果不能来，请告诉我们。'],
  },
};

/**
 * Whoever would come for nothing, stay away from a place that is theirs, or forget it, hears of it. Answers whose message
 * goes out: some have no number, and there are only so many a day.
 */
export function tellPlaces(
  call: Pick<TimedCall, 'db' | 'writeToCustomer' | 'now'>,
  session: SessionRow,
  places: readonly EnrolmentRow[],
  kind: Kind,
): EnrolmentRow[] {
  const { db, now } = call;
  if (session.starts_at <= now || places.length === 0) return [];
  const outlet = db.get(outlets, session.outlet_id);
  const own = kind === 'restored' ? '' : lineWithoutLinks(classSettingsOf(db, outlet.id)[`msg_${kind}`], 300);
  const textIn = (locale: ContactLocale) => {
    const [say, end] = TEXTS[locale][kind];
    const name = lineWithoutLinks(session.name, 60);
    const when = whenAt(outlet, session.starts_at, locale);
    return `${say(ABOUT[locale](name, when, shopNameOf(db, outlet)))} ${own || end}`;
  };
  const lost =
    (own: readonly EnrolmentRow[]): TakeBack =>
    (later) => {
      if (kind === 'reminder') return;
      for (const { id, status_at } of own) {
        // What has become of the place since, they hear anew.
        if (later.db.find(classEnrolments, id)?.status_at === status_at)
          later.db.update(classEnrolments, id, { missed: 'untold' });
      }
      later.publish(outlet.id, { kind: 'kelas_changed' });
    };
  // Two children of one mother are told of at once.
  const readerOf = ({ customer_id }: EnrolmentRow) => (customer_id && readerFor(db, customer_id)) || '';
  const told = groups(places, readerOf).flatMap(([id, own]) =>
    id && tellCustomer(call, outlet, db.get(customers, id), textIn, lost(own)) ? own : [],
  );
  // A reminder that doesn't go out harms nobody. The rest the shop has to say itself.
  if (kind === 'reminder') return told;
  for (const place of places) {
    db.update(classEnrolments, place.id, { missed: told.includes(place) ? null : 'untold' });
  }
  return told;
}

/** A child has no phone: whoever pays for their course reads it. */
export function readerFor(db: Db, id: string): string | undefined {
  if (db.find(customers, id)?.phone) return id;
  return db.first(courseEnrolments, { participant_customer_id: id })?.payer_customer_id;
}

/** Reminds everybody who had a place by then, once. Whoever takes a course comes each week, and needs no word of it. */
export const remindOfClasses: TimedJob = {
  name: 'reminders of classes',
  run(call) {
    const { db, now } = call;
    for (const outlet of db.list(outlets, { archived_at: null })) {
      const hours = classSettingsOf(db, outlet.id).reminder_hours_before;
      if (hours === 0) continue;
      if (isQuietHour(Date.parse(now), QUIET.from, QUIET.until, utcOffsetOf(outlet))) continue;
      // One that would be due at night is sent the evening before.
      const until = new Date(Date.parse(now) + hours * HOUR_MS + DAY_MS).toISOString();
      const coming = db.where(
        classSessions,
        `outlet_id = :outlet AND status = 'scheduled' AND starts_at > :now AND starts_at < :until`,
        { outlet: outlet.id, now, until },
      );
      for (const session of coming) remindOf(call, session, hours, outlet);
    }
  },
};

function remindOf(call: TimedCall, session: SessionRow, hours: number, outlet: Outlet): void {
  const { db, now } = call;
  const start = Date.parse(session.starts_at);
  const due = serviceBookingReminderSendAt(start, hours, QUIET.from, QUIET.until, utcOffsetOf(outlet));
  if (due === null || due > Date.parse(now)) return;
  const places = db
    .list(classEnrolments, { class_session_id: session.id, status: 'booked', reminded_at: null })
    .filter(({ access, status_at }) => access !== 'kursus' && Date.parse(status_at) < due);
  for (const { id } of tellPlaces(call, session, places, 'reminder'))
    db.update(classEnrolments, id, { reminded_at: now });
}
