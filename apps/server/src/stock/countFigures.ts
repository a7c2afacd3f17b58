import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { countInBoth, type Found } from '@meradin/domain/stock/dualCount';
import { type BothFigures, wholePieces } from '@meradin/domain/stock/dualUnit';
import type { DualUnit } from '@meradin/wire/catalog/dualUnit';
import { Id, Nullable, OneOf, Time } from '@meradin/wire/fields';
import type { CountFigure } from '@meradin/wire/stock/stockCounts';
import Type from 'typebox';
import { quantityText } from '../bills/lines.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { namesIn } from '../shift/namesIn.ts';
import { expectedAt, levelOf } from './ledger.ts';
import { weightOfOne } from './pieces.ts';
import { costNow } from './unitCosts.ts';

/** What people typed and scanned, from which the figures of a count are worked out: the order of arrival is no matter. */
export const countEntries = table(
  'stock_count_entries',
  Type.Object({
    id: Id,
    stock_count_id: Id,
    item_variant_id: Id,
    kind: OneOf(['set', 'add']),
    quantity: Nullable(Type.Number()),
    /** Of what is weighed and counted in pieces, too. */
    pieces: Type.Optional(Type.Integer()),
    keep_weight: Type.Optional(Type.Boolean()),
    /** When somebody counted, not when it got here. */
    at: Time,
    user_id: Id,
    client_id: Type.String(),
  }),
  { indexes: [['stock_count_id', 'item_variant_id']] },
);

interface Counted {
  item_variant_id: string;
  /** One for each shelf. */
  found: Found[];
  at: string;
  user_id: string;
  /** Somebody has entered a figure, too. */
  isTyped: boolean;
}

/** The latest figure of each size, and what was added to it since. */
function countedIn(db: Db, stock_count_id: string, sizes?: readonly string[]): Counted[] {
  const where = { stock_count_id, ...(sizes && { item_variant_id: sizes }) };
  const counted = new Map<string, Counted>();
  for (const entry of db.list(countEntries, where, { order: 'at' })) {
    const { item_variant_id, kind, quantity: weight, pieces = null, keep_weight, at, user_id } = entry;
    const before = kind === 'add' ? counted.get(item_variant_id) : undefined;
    const isTyped = kind === 'set' || before?.isTyped === true;
    if (weight === null && pieces === null) counted.delete(item_variant_id);
    else {
      const found = [...(before?.found ?? []), { weight, pieces, keepsWeight: keep_weight }];
      counted.set(item_variant_id, { item_variant_id, found, at, user_id, isTyped });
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

/** What was counted beside what should have been there at that moment. Sales go on meanwhile. */
export function figuresOf(
  db: Db,
  count: { id: string; outlet_id: string },
  { seesCosts, sizes }: { seesCosts: boolean; sizes?: readonly string[] },
): CountFigure[] {
  const nameOf = namesIn(db);
  return countedIn(db, count.id, sizes).map(({ item_variant_id, found, at, user_id, isTyped }) => {
    const shelf = { outlet_id: count.outlet_id, item_variant_id };
    const level = levelOf(db, shelf);
    const item = db.get(items, db.get(itemVariants, item_variant_id).item_id);
    const booked = level ? expectedAt(db, level, at) : null;
    const expected = booked?.quantity ?? null;
    const both = item.dual_unit && foundInBoth(item.dual_unit, found, booked);
    const counted = both?.weight ?? found.reduce((sum, { weight }) => sum + (weight ?? 0), 0);
    const difference = expected === null ? 0 : counted - expected;
    const isRecounted = Boolean(level?.counted_at && level.counted_at > at);
    const skipped =
      !item.is_inventory_tracked || item.archived_at
        ? 'untracked'
        : isRecounted
          ? 'recounted'
          : both === null && 'unweighed';
    const cost = seesCosts && difference ? costNow(db, shelf, level).unit_cost_micros : null;
    return {
      item_variant_id,
      counted: quantityText(counted),
      counted_at: at,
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
  });
}
