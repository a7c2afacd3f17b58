/*
 * Lists what needs somebody's attention in the classes of an outlet, and remembers what has been
 * looked at. One query narrows the sessions down, `classMatters` turns each into rows, and rows
 * whose count has been reviewed already are dropped. A review stores the count it saw, so a matter
 * comes back once its count rises above that.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { KelasAttention, type KelasAttentionRow, ReviewKelasAttention } from '@meradin/wire/classes/classes';
import { Id, IdOf } from '@meradin/wire/fields';
import Type from 'typebox';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { classMatters } from './classMatters.ts';
import { classSessions } from './rows.ts';

/**
 * The id of the event is no part of what is stored; the other fields of the request become the
 * columns.
 */
const { client_event_id: _once, ...seen } = ReviewKelasAttention.properties;
/** What somebody has seen and let be. */
const classReviews = table('class_reviews', Type.Object({ id: Id, ...seen }), {
  indexes: [['outlet_id', 'kind', 'ref_id']],
});

/** So far ahead somebody can still be found to teach. */
const AHEAD_DAYS = 7;
/** Older ones have been settled between people; what is about money stays until somebody has decided. */
const LOOKS_BACK_DAYS = 30;
/** After a year the books are closed. */
const MONEY_DAYS = 366;
/**
 * These kinds are still listed after the shorter look back has passed.
 */
const MONEY: readonly KelasAttentionRow['kind'][] = [
  'class_dropin_unpaid',
  'class_dropin_refund',
  'class_dropin_paid_twice',
];

const path = '/v1/classes/attention';

export const classAttentionRoutes = resource('class_reviews', (route) => {
  const who = { can: 'kelas.enrolment.manage' } as const;
  route.get(
    path,
    { who, query: Type.Object({ outlet_id: IdOf('outlets') }), answer: KelasAttention },
    ({ db, query, now }) => ({ items: attentionOf(db, query.outlet_id, now) }),
  );

  route.post(
    `${path}/reviewed`,
    { who, body: ReviewKelasAttention, tells: 'kelas_changed' },
    ({ db, body: { client_event_id: _, count, ...about } }) => {
      db.get(outlets, about.outlet_id);
      // Looked up by everything but the count, so a second review of the same matter replaces the
      // count instead of adding a row.
      const known = db.first(classReviews, about);
      if (known) db.update(classReviews, known.id, { count });
      else db.insert(classReviews, { ...about, count });
    },
  );
});

function attentionOf(db: Db, outletId: string, now: string): KelasAttentionRow[] {
  const outlet = db.get(outlets, outletId);
  const today = businessDate(outlet, now);
  const from = addDays(today, -LOOKS_BACK_DAYS);
  // Most classes that are over went as they should.
  const near = db.where(
    classSessions,
    `outlet_id = :outlet AND date >= :oldest AND date <= :to
      AND (starts_at > :now OR EXISTS (SELECT 1 FROM class_enrolments AS place
        WHERE place.class_session_id = class_sessions.id
          AND (class_sessions.date >= :from AND (place.status = 'booked' OR place.missed IS NOT NULL)
          OR (SELECT COUNT(*) FROM class_payments WHERE enrolment_id = place.id)
            != (place.access = 'drop_in' AND place.status = 'attended'))))
     ORDER BY starts_at, name`,
    { outlet: outletId, from, oldest: addDays(today, -MONEY_DAYS), to: addDays(today, AHEAD_DAYS), now },
  );
  const keyOf = ({ kind, ref_id }: { kind: string; ref_id: string }) => `${kind} ${ref_id}`;
  const known = new Map(db.list(classReviews, { outlet_id: outletId }).map((row) => [keyOf(row), row.count]));
  return near
    .flatMap((session) => classMatters(db, session, now))
    .filter(({ date, kind }) => date >= from || MONEY.includes(kind))
    .filter((row) => {
      // With 2 reviewed, a count of 2 stays hidden and 3 is shown. Rows come in the order the
      // classes start, so of several with the same key and count the earliest is the one that gets
      // through.
      const isNews = row.count > (known.get(keyOf(row)) ?? 0);
      // Of a plan that lacks something, its next class speaks for all.
      known.set(keyOf(row), row.count);
      return isNews;
    });
}
