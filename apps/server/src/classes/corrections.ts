/*
 * Keeps what changes about a class once a shift of its outlet has closed after the class began.
 * Each change is stored as a row of signed differences, not new totals, and a report adds up the
 * rows written within a span of time.
 */
import { Id, IdOf, Time } from '@meradin/wire/fields';
import type { KelasCorrection } from '@meradin/wire/shift/shiftSections';
import Type from 'typebox';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import type { SessionRow } from './rows.ts';

const Change = Type.Integer();
/** What was changed of a class after its shift had been counted. */
const classCorrections = table(
  'class_corrections',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    created_at: Time,
    attended: Change,
    no_show: Change,
    paket_uses: Change,
  }),
  { indexes: [['outlet_id', 'created_at']] },
);

interface Counted {
  status: string;
  isUsed: boolean;
}

export function noteCorrection(
  db: Db,
  { outlet_id, starts_at }: SessionRow,
  before: Counted,
  after: Counted,
): void {
  // Gives 1, 0 or -1: from attended to no_show, attended is -1 and no_show is 1.
  const change = (is: (place: Counted) => boolean) => Number(is(after)) - Number(is(before));
  const attended = change(({ status }) => status === 'attended');
  const no_show = change(({ status }) => status === 'no_show');
  const paket_uses = change(({ isUsed }) => isUsed);
  if (!attended && !no_show && !paket_uses) return;
  // A shift still without closed_at never matches, as NULL fails the comparison.
  const [counted] = db.select(
    'SELECT 1 FROM shifts WHERE outlet_id = :outlet AND closed_at > :starts LIMIT 1',
    { outlet: outlet_id, starts: starts_at },
  );
  if (counted) db.insert(classCorrections, { outlet_id, attended, no_show, paket_uses });
}

/** Missing where nothing has changed, or all of it back again. */
export function correctionsIn(
  db: Db,
  { outletId, from, until }: { outletId: string; from: string; until: string },
): KelasCorrection | undefined {
  // SUM over no rows is NULL, which would pass the test against 0 below. The span leaves out its
  // end, so adjoining spans never count a row twice.
  const [sums] = db.select<KelasCorrection>(
    `SELECT COALESCE(SUM(attended), 0) AS attended, COALESCE(SUM(no_show), 0) AS no_show,
      COALESCE(SUM(paket_uses), 0) AS paket_uses
    FROM class_corrections WHERE outlet_id = :outlet AND created_at >= :from AND created_at < :until`,
    { outlet: outletId, from, until },
  );
  // Each sum is tested alone, so -1 and 1 don't cancel out across columns.
  return sums && Object.values(sums).some((count) => count !== 0) ? { ...sums } : undefined;
}
