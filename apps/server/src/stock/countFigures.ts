import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { countInBoth, type Found } from '@meradin/domain/stock/dualCount';
import { type BothFigures, wholePieces } from '@meradin/domain/stock/dualUnit';
import type { DualUnit } from '@meradin/wire/catalog/dualUnit';
import { Id, IdOf, Nullable, OneOf, Time } from '@meradin/wire/fields';
import type { CountFigure } from '@meradin/wire/stock/stockCounts';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { namesIn } from '../shift/namesIn.ts';
import { expectedAt, isRecounted, levelOf } from './ledger.ts';
import type { Moment } from './move.ts';
import { weightOfOne } from './pieces.ts';
import { costNow } from './unitCosts.ts';
import { isUnknown } from './unknownShelves.ts';

/** What people typed and scanned, from which the figures of a count are worked out: the order of arrival is no matter. */
export const countEntries = table(
  'stock_count_entries',
  Type.Object({
    id: Id,
    stock_count_id: IdOf('stock_counts'),
    item_variant_id: IdOf('item_variants'),
    kind: OneOf(['set', 'add']),
    quantity: Nullable(Type.Number()),
    /** Of what is weighed and counted in pieces, too. */
    pieces: Type.Optional(Type.Integer()),
    keep_weight: Type.Optional(Type.Boolean()),
    /** When somebody counted, not when it got here. */
    at: Time,
    /** Its turn among what moved in the same millisecond. */
    turn: Type.Integer({ default: 0 }),
    user_id: IdOf('users'),
    client_id: Type.String({ names: null }),
  }),
  { indexes: [['stock_count_id', 'item_variant_id']] },
);

interface Counted {
  item_variant_id: string;
  /** One for each shelf. */
  found: Found[];
  moment: Moment;
  user_id: string;
  /** Somebody has entered a figure, too. */
  isTyped: boolean;
}

/** The latest figure of each size, and what was added to it since. */
function countedIn(db: Db, stock_count_id: string, sizes?: readonly string[]): Counted[] {
  const where = { stock_count_id, ...(sizes && { item_variant_id: sizes }) };
  const counted = new Map<string, Counted>();
  for (const entry of db.list(countEntries, where, { order: 'at' })) {
    const { item_variant_id, kind, quantity: weight, pieces = null, keep_weight, at, turn, user_id } = entry;
    const before = kind === 'add' ? counted.get(item_variant_id) : undefined;
    const isTyped = kind === 'set' || before?.isTyped === true;
    if (weight === null && pieces === null) counted.delete(item_variant_id);
    else {
      const found = [...(before?.found ?? []), { weight, pieces, keepsWeight: keep_weight }];
      counted.set(item_variant_id, { item_variant_id, found, moment: { at, turn }, user_id, isTyped });
    }
  }
  return [...counted.values()];
}

/** Null where they have to be weighed. */
const foundInBoth = (dual: DualUnit, found: readonly Found[], booked: BothFigures | null) => {
  const there = booked ?? { quantity: 0, pieces: 0 };
  return countInBoth(
    found,
    { weight: there.quantity, pieces: booked ? wholePieces(there) : Number.NaN },
    weightOfOne(dual, there),
  );
};

interface Counting {
  id: string;
  outlet_id: string;
}
interface Seen {
  seesCosts: boolean;
  sizes?: readonly string[];
}

export const figuresOf = (db: Db, count: Counting, seen: Seen): CountFigure[] =>
  figuresToBook(db, count, seen).map(({ figure }) => figure);

/** What was counted beside what should have been there at that moment. Sales go on meanwhile. */
export function figuresToBook(
  db: Db,
  count: Counting,
  { seesCosts, sizes }: Seen,
): { figure: CountFigure; moment: Moment }[] {
  const nameOf = namesIn(db);
  return countedIn(db, count.id, sizes).flatMap(({ item_variant_id, found, moment, user_id, isTyped }) => {
    const size = db.find(itemVariants, item_variant_id);
    // Somebody has deleted it since.
    if (!size) return [];
    const shelf = { outlet_id: count.outlet_id, item_variant_id };
    const level = levelOf(db, shelf);
    const item = db.get(items, size.item_id);
    const isEarlier = level !== undefined && isRecounted(level, moment);
    // What came is known, but not what else lies there.
    const isFirst = level?.awaits_count && (isEarlier || isUnknown(db, level));
    const booked = level && !isFirst ? expectedAt(db, level, moment) : null;
    const expected = booked?.quantity ?? null;
    const both = item.dual_unit && foundInBoth(item.dual_unit, found, booked);
    const counted = both?.weight ?? found.reduce((sum, { weight }) => sum + (weight ?? 0), 0);
    const difference = expected === null ? 0 : counted - expected;
    const skipped =
      !item.is_inventory_tracked || item.archived_at
        ? 'untracked'
        : isEarlier && !level.awaits_count
          ? 'recounted'
          : both === null && 'unweighed';
    const cost = seesCosts && difference ? costNow(db, shelf, level).unit_cost_micros : null;
    const figure: CountFigure = {
      item_variant_id,
      counted: quantityText(counted),
      counted_at: moment.at,
      counted_by: nameOf(user_id),
      expected: expected === null ? null : quantityText(expected),
      ...(both && {
        pieces: quantityText(both.pieces),
        ...(booked && { expected_pieces: quantityText(wholePieces(booked)) }),
        ...(both.estimated && { estimated: both.estimated }),
      }),
      ...(cost && { worth_minor: Math.round((difference * cost) / MICROS_PER_RUPIAH) }),
      ...(!isTyped && { is_scanned: true }),
      ...(skipped && { skipped }),
    };
    return [{ figure, moment }];
  });
}
