/*
 * Takes an outlet's stock count from opening to its end. Devices send entries, from which the
 * figures are derived, and the ledger isn't touched until the count is finished. Finishing books
 * each figure at the moment it was counted, so that later sales still apply. How many differences
 * there were is read from the ledger moves each time, because a late sale can still explain one.
 */
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { Id, IdOf, Nullable, OneOf, Time } from '@meradin/wire/fields';
import {
  CancelCount,
  ClosedCount,
  CountEntries,
  CountEntriesAnswer,
  CountsAnswer,
  CountsQuery,
  FinishCount,
  OpenCount,
  StockCount,
} from '@meradin/wire/stock/stockCounts';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';
import { itemVariants } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { namesIn } from '../shift/namesIn.ts';
import { allowed } from './allowed.ts';
import { countEntries, figuresOf, figuresToBook } from './countFigures.ts';
import { bookCount, momentAgo } from './ledger.ts';
import { stockMovements } from './stockMovements.ts';
import { unsyncedTills } from './unsyncedTills.ts';

/**
 * The columns reuse the field types of the answers, so what is stored and what is sent can't drift
 * apart.
 */
const { scope, category_id, moved_ids } = StockCount.properties;
const { counted, skipped } = ClosedCount.properties;

/**
 * The counted and skipped numbers stay 0 until a count is finished, also in one that is cancelled.
 * The closing fields are null exactly as long as the count is open. The first index finds the open
 * count and the second the last one that was closed.
 */
export const stockCounts = table(
  'stock_counts',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    scope,
    category_id,
    moved_ids,
    counted,
    skipped,
    status: OneOf(['open', 'finished', 'cancelled']),
    opened_at: Time,
    user_id: IdOf('users'),
    closed_at: Nullable(Time),
    closed_by_user_id: Nullable(IdOf('users')),
    approver_user_id: Nullable(IdOf('users')),
  }),
  {
    gone: ['differences', 'worth_minor'],
    indexes: [
      ['outlet_id', 'status'],
      ['outlet_id', 'closed_at'],
    ],
  },
);
type CountRow = RowOf<typeof stockCounts>;

/** Counting changes nothing yet. Whoever may do so with a PIN counts alone, and is asked for it once, at the end. */
const counts = { canWithPin: 'inventory.adjust' } as const;
const decides = { asks: 'inventory.adjust' } as const;

export const stockCountRoutes = resource('stock_counts', (route) => {
  route.get('/v1/stock-counts', { who: counts, query: CountsQuery, answer: CountsAnswer }, (call) => {
    const { db, query, can } = call;
    const { id: outlet_id } = db.get(outlets, query.outlet_id);
    const open = openCountOf(db, outlet_id);
    // Cancelled counts are passed over: the last one is the newest that was really booked.
    const last = db.first(stockCounts, { outlet_id, status: 'finished' }, { order: '-closed_at' });
    return {
      open: open ? viewOf(call, open) : null,
      last: last ? closedView(db, last, can('report.sales.view')) : null,
      moved: movedAt(db, outlet_id).length,
      unsynced_tills: unsyncedTills(db, outlet_id, call.now),
    };
  });

  route.post('/v1/stock-counts', { who: counts, body: OpenCount, answer: StockCount }, (call) => {
    const { db, body, user, now, publish } = call;
    const { id: outlet_id } = db.get(outlets, body.outlet_id);
    const isOfCategory = body.scope === 'category';
    // Two phones that begin at the same time take one count together.
    const open = openCountOf(db, outlet_id);
    // The open count is returned as it is, whatever scope or category was asked for.
    if (open) return viewOf(call, open);
    // What has moved is listed once, at the opening. Goods sold while people count don't make the
    // list longer.
    const count = db.insert(stockCounts, {
      outlet_id,
      scope: body.scope,
      status: 'open',
      opened_at: now,
      user_id: user.id,
      counted: 0,
      skipped: 0,
      category_id: isOfCategory ? (body.category_id ?? null) : null,
      moved_ids: body.scope === 'moved' ? movedAt(db, outlet_id) : null,
    });
    publish(outlet_id, { kind: 'stock_count_changed' });
    return viewOf(call, count);
  });

  route.post(
    '/v1/stock-counts/:stock_count_id/entries',
    { who: counts, body: CountEntries, answer: CountEntriesAnswer },
    (call) => {
      const { db, body, params, user, now, publish, can } = call;
      // Refuses a closed count before any entry is stored.
      const count = openCount(db, params.stock_count_id);
      // An entry whose id is known is passed over, so a device may send the same ones again after
      // a lost answer without counting twice.
      for (const { id, ago_ms, quantity, pieces, keep_weight, ...entry } of body.entries) {
        const { item_variant_id } = entry;
        // What somebody has deleted meanwhile doesn't keep the others from being counted.
        if (db.find(countEntries, id) || !db.find(itemVariants, item_variant_id)) continue;
        // Order is kept per device and per variant. Entries of other devices don't move this one.
        const own = { stock_count_id: count.id, item_variant_id, client_id: body.client_id };
        // An empty text sorts before any time, so the first entry keeps its own.
        const before = db.first(countEntries, own, { order: '-at' })?.at ?? '';
        const { at, turn } = momentAgo(now, ago_ms);
        // An entry never comes before the previous one of the same device. If one was stored for
        // 10:00:00 and the next works out as 09:59:05, it gets 10:00:00 as well. Otherwise an
        // amount added to a figure could land before that figure and be lost. A null quantity is
        // stored too, since it is what clears a figure.
        db.insert(countEntries, {
          id,
          ...own,
          kind: entry.kind,
          user_id: user.id,
          at: at > before ? at : before,
          turn,
          quantity: quantity === null ? null : Number(quantity),
          ...(pieces !== undefined && { pieces: Number(pieces), keep_weight }),
        });
      }
      publish(count.outlet_id, { kind: 'stock_count_changed' });
      const sizes = [...new Set(body.entries.map(({ item_variant_id }) => item_variant_id))];
      const figures = figuresOf(db, count, { sizes, seesCosts: can('report.sales.view') });
      // A variant that was sent but has no figure now was taken back or deleted. It is reported as
      // cleared, so the device stops showing it.
      const known = new Set(figures.map(({ item_variant_id }) => item_variant_id));
      return {
        figures,
        cleared: sizes.filter((id) => !known.has(id)),
        entries: entriesIn(db, count),
      };
    },
  );

  route.post(
    '/v1/stock-counts/:stock_count_id/finish',
    { who: decides, body: FinishCount, answer: ClosedCount },
    (call) => {
      const { db, body, params, user, now, publish, can } = call;
      // The outlet has to be known before the approval can be checked, so the row is read here and
      // its status is checked afterwards.
      const { outlet_id, id: source_id } = db.get(stockCounts, params.stock_count_id);
      const approver_user_id = allowed(call, outlet_id);
      const count = openCount(db, source_id);
      // Whoever agrees has seen every difference.
      if (entriesIn(db, count) !== body.entries) refuse(409, 'stock_count_changed');
      // Costs are worked out whoever finishes. What the caller gets to see of them is decided in
      // the answer.
      const all = figuresToBook(db, count, { seesCosts: true });
      const toBook = all.filter(({ figure }) => !figure.skipped);
      const booked = toBook.map(({ figure }) => figure);
      // Also refuses when there are figures but all of them are skipped, which leaves the count
      // open.
      if (booked.length === 0) refuse(422, 'stock_count_empty');
      // The moment is that of the counting, not of the finishing. If 20 were counted and 4 sold
      // since, 16 are left afterwards.
      for (const { figure, moment } of toBook) {
        const { item_variant_id, counted, pieces, estimated } = figure;
        const shelf = { outlet_id, item_variant_id };
        // Pieces are booked only if somebody counted them. An estimated number is left out, and
        // spreading false adds nothing.
        const both = pieces !== undefined && estimated !== 'pieces' && { pieces: Number(pieces) };
        // The count's id goes along as source_id, by which differencesOf later finds these moves.
        // A movement row is written even if the delta is 0, as proof that somebody looked.
        const delta = bookCount(db, { ...shelf, ...both, ...moment, counted: Number(counted), source_id });
        db.insert(stockMovements, {
          ...shelf,
          movement_type: 'count_correction',
          delta: quantityText(delta),
          user_id: user.id,
          approver_user_id,
          moved_at: moment.at,
        });
      }
      const closed = db.update(stockCounts, count.id, {
        status: 'finished',
        closed_at: now,
        closed_by_user_id: user.id,
        approver_user_id,
        counted: booked.length,
        skipped: all.length - booked.length,
      });
      // Levels and the count itself have both changed, and each has its own event.
      publish(outlet_id, { kind: 'stock_changed' });
      publish(outlet_id, { kind: 'stock_count_changed' });
      return closedView(db, closed, can('report.sales.view'));
    },
  );

  route.post('/v1/stock-counts/:stock_count_id/cancel', { who: decides, body: CancelCount }, (call) => {
    const { db, params, user, now, publish } = call;
    const { outlet_id, id } = db.get(stockCounts, params.stock_count_id);
    const approver_user_id = allowed(call, outlet_id);
    // Called for its refusal alone: a finished count can't be cancelled any more.
    openCount(db, id);
    // There is nothing to undo in the ledger, as entries never reach it. They stay stored.
    db.update(stockCounts, id, {
      status: 'cancelled',
      closed_at: now,
      closed_by_user_id: user.id,
      approver_user_id,
    });
    publish(outlet_id, { kind: 'stock_count_changed' });
  });
});

const openCountOf = (db: Db, outlet_id: string) => db.first(stockCounts, { outlet_id, status: 'open' });

/** Refuses what comes after the end, and says whose end that was: whoever still has figures wants to know. */
function openCount(db: Db, id: string): CountRow {
  const count = db.get(stockCounts, id);
  if (count.status === 'open') return count;
  // The caller's rights aren't known here, so the worth is left out.
  return refuse(409, 'stock_count_closed', { details: closedView(db, count, false) });
}

/**
 * Counts each stored entry, also those replaced or cleared since. Any new entry therefore changes
 * the number and makes an older agreement void.
 */
const entriesIn = (db: Db, { id }: CountRow): number =>
  db.select<{ n: number }>('SELECT COUNT(*) AS n FROM stock_count_entries WHERE stock_count_id = :id', {
    id,
  })[0]!.n;

/**
 * Finds what has moved since its last count; something never counted compares with an empty text,
 * so any move will do. The level's own time sorts out most rows cheaply, and the moves then
 * decide. Within the same instant the turn counts: after a count with turn 5, a move with turn 6
 * is later and one with turn 4 isn't. Moves of quantity 0 are ignored. CROSS JOIN makes SQLite
 * start from the levels.
 */
const movedAt = (db: Db, outlet: string): string[] =>
  db
    .select<{ id: string }>(
      `SELECT size.id FROM stock_levels level
         CROSS JOIN item_variants size ON size.id = level.item_variant_id
         CROSS JOIN items ON items.id = size.item_id
       WHERE level.outlet_id = :outlet AND level.last_movement_at >= COALESCE(level.counted_at, '')
         AND EXISTS (SELECT 1 FROM stock_moves move
           WHERE move.outlet_id = :outlet AND move.item_variant_id = level.item_variant_id
             AND move.quantity <> 0 AND move.at >= COALESCE(level.counted_at, '')
             AND (move.at > COALESCE(level.counted_at, '') OR move.turn > COALESCE(level.counted_turn, 0)))
         AND items.is_inventory_tracked AND items.archived_at IS NULL AND size.archived_at IS NULL`,
      { outlet },
    )
    .map(({ id }) => id);

function viewOf({ db, can }: BusinessCall, count: CountRow): StockCount {
  const { id, outlet_id, scope, category_id, moved_ids, opened_at, user_id } = count;
  return {
    id,
    outlet_id,
    scope,
    category_id,
    moved_ids,
    opened_at,
    opened_by: namesIn(db)(user_id),
    figures: figuresOf(db, count, { seesCosts: can('report.sales.view') }),
    entries: entriesIn(db, count),
  };
}

/** What a count has found missing or too many, without what turned out later to have been sold before it. */
function differencesOf(db: Db, { id }: CountRow) {
  // A move of -1 with 1 put right later gives 0 and is no longer a difference, unless its pieces
  // are off by a whole one. Each worth is rounded to rupiah before adding up. TOTAL gives 0 where
  // SUM would give null, so a count without differences is worth 0.
  const [found] = db.select<{ differences: number; worth_minor: number }>(
    `SELECT COUNT(*) AS differences,
       CAST(TOTAL(ROUND(found * COALESCE(unit_cost_micros, 0) / :rupiah)) AS INTEGER) AS worth_minor
     FROM (SELECT *, quantity + COALESCE(put_right, 0) AS found FROM stock_moves)
     WHERE source_id = :id AND kind = 'adjustment' AND (found <> 0 OR ROUND(COALESCE(pieces, 0)) <> 0)`,
    { id, rupiah: MICROS_PER_RUPIAH },
  );
  return found!;
}

/**
 * Only for counts that have ended: finishing and cancelling both set the time and the user that
 * are taken for granted here. A cancelled count has booked nothing, so it shows no differences.
 */
function closedView(db: Db, count: CountRow, seesCosts: boolean): ClosedCount {
  const { id, counted, skipped, closed_at, closed_by_user_id } = count;
  const { differences, worth_minor } = differencesOf(db, count);
  return {
    id,
    counted,
    differences,
    skipped,
    closed_at: closed_at!,
    closed_by: namesIn(db)(closed_by_user_id!),
    is_cancelled: count.status === 'cancelled',
    ...(seesCosts && { worth_minor }),
  };
}
