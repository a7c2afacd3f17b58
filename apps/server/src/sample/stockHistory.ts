/*
 * Writes a believable stock ledger for the days since the first sale, ending at the quantities
 * that the shelves hold now. Sales are gathered by item variant first; then each stock level is
 * walked from today back to the first morning, and counts, waste, deliveries and kitchen runs are
 * put in where they fit. The map of taken goods is shared and changes on the way: runs add the
 * ingredients they used, and a shelf that is done is removed. Made goods therefore go before the
 * rest, and the counts are saved last, once the shelves have raised their totals.
 */
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { quantityText } from '../bills/lines.ts';
import { orderItems } from '../bills/rows.ts';
import { type ItemRow, items, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { type LevelRow, type StockMove, stockLevels, stockMoves } from '../stock/ledger.ts';
import { keepCost } from '../stock/receiveGoods.ts';
import { recipeCostMicros } from '../stock/recipes/itemRecipe.ts';
import { drawsOf } from '../stock/recipes/lineDraws.ts';
import { productionRuns } from '../stock/recipes/productionRows.ts';
import { recipeOf } from '../stock/recipes/recipeRows.ts';
import { stockCounts } from '../stock/stockCounts.ts';
import { stockMovements } from '../stock/stockMovements.ts';
import { costNow } from '../stock/unitCosts.ts';
import { DAY_MS, dice, HOUR_MS, isWeekend, midnightOf } from './pastDays.ts';
import type { SampleShop } from './sampleShop.ts';

/** What goes bad or falls down, how much of it at once, and in how many nights it happens once. */
const SPOILS: Record<string, [quantity: number, reason: string, nights: number]> = {
  'Croissant Mentega': [2, 'basi', 3],
  'Donat Gula': [3, 'basi', 4],
  'Bolu Pandan': [1, 'rusak', 6],
  'Roti Sobek Keju': [1, 'basi', 4],
  'Susu UHT': [400, 'tumpah', 5],
  'Krim Kental': [250, 'basi', 9],
  'Roti Tawar': [1, 'kedaluwarsa', 3],
  'Telur 1 kg': [1, 'rusak', 8],
};

/** How much comes at once, and how little nobody notices, by what the goods are kept in. */
const BY_UNIT: Record<string, { pack: number; drop: number }> = {
  gram: { pack: 1000, drop: 20 },
  ml: { pack: 1000, drop: 50 },
  kg: { pack: 5, drop: 0.1 },
};
/**
 * Serves whatever has no entry above, so an unknown unit label is treated as pieces.
 */
const PIECES = { pack: 6, drop: 1 };

/** A move on a shelf that goes without saying. */
type Past = Pick<StockMove, 'at' | 'kind' | 'quantity'> &
  Partial<Pick<StockMove, 'counted' | 'source_id' | 'source_quantity'>>;
/**
 * Keyed by the id of the item variant.
 */
type PastBySize = Map<string, Past[]>;

/**
 * What the sales of the past days have taken, and all that came, was spoilt and was counted meanwhile. Straight into the
 * ledger: one by one, each of ten thousand moves would look for its place among the others.
 */
export function addStockHistory(shop: SampleShop): void {
  const { db, outlet, now } = shop;
  const taken = takenBySales(db, outlet.id);
  // The query gives the lines by time, so the first move of each list is its earliest, and ISO
  // times sort as text. Without sales there is no past to tell, and the ledger stays as it is.
  const first = [...taken.values()].map(([move]) => move!.at).sort()[0];
  if (!first) return;
  const days: Day[] = [];
  for (let midnight = midnightOf(now); midnight >= midnightOf(new Date(first)); midnight -= DAY_MS) {
    // A weekend day followed by a working day is a Sunday. Today is pushed first, while the list
    // is still empty, so it never gets a count, even on a Sunday.
    const isSunday = isWeekend(midnight) && !isWeekend(midnight + DAY_MS);
    days.push({ midnight, count: isSunday && days.length > 0 ? addCount(shop, midnight) : undefined });
  }

  const levels = db.list(stockLevels, { outlet_id: outlet.id });
  // What is made here takes its ingredients from the shelves that follow.
  const isMade = ({ item_variant_id }: LevelRow) => recipeOf(db, item_variant_id).rows.length > 0;
  const roll = dice(1945);
  // A run of a made item puts its ingredients into `taken`. Were the ingredient's shelf told
  // before that, its history would lack what the kitchen used.
  for (const level of [...levels.filter(isMade), ...levels.filter((each) => !isMade(each))]) {
    addPast({ shop, days, taken, roll }, level);
    taken.delete(level.item_variant_id);
  }
  for (const { count } of days) if (count) db.update(stockCounts, count.id, count);
  // Of what nobody counts, the ledger knows the sales alone.
  for (const [item_variant_id, moves] of taken) {
    // What is left in the map has no stock level. Beside sales it can hold what addRun took of
    // such an ingredient.
    const shelf = { outlet_id: outlet.id, item_variant_id };
    const cost = costNow(db, shelf, undefined);
    for (const move of moves)
      db.insert(stockMoves, { ...shelf, ...cost, ...move, turn: 0, created_at: move.at });
  }
}

type Count = Pick<RowOf<typeof stockCounts>, 'id' | 'counted'>;

interface Day {
  midnight: number;
  /** Of that evening. */
  count: Count | undefined;
}

function takenBySales(db: Db, outlet: string): PastBySize {
  const lines = db.select<{ id: string; size: string; quantity: number; at: string }>(
    `SELECT line.id, line.item_variant_id AS size, line.quantity, line.batch_sent_at AS at
     FROM orders CROSS JOIN order_items line ON line.order_id = orders.id
     WHERE orders.outlet_id = :outlet AND orders.status = 'closed' AND line.stock_line_id = line.id
     ORDER BY line.batch_sent_at`,
    { outlet },
  );
  // Draws are worked out once per size, for a quantity of one, and multiplied by the quantity of
  // each line. The first line met thus stands for the others of its size: a draw of 18 on a line
  // of 3 becomes -54.
  const drawsOfOne = new Map<string, ReturnType<typeof drawsOf>>();
  const taken: PastBySize = new Map();
  for (const { id, size, quantity, at } of lines) {
    const draws = drawsOfOne.get(size) ?? drawsOf(db, { ...db.get(orderItems, id), quantity: 1 });
    drawsOfOne.set(size, draws);
    for (const draw of draws) {
      const left = -draw.quantity * quantity;
      take(taken, draw.item_variant_id, {
        at,
        kind: 'sold',
        quantity: left,
        source_id: id,
        source_quantity: quantity,
      });
    }
  }
  return taken;
}

/**
 * Appends without sorting. Runs are told from today backwards, so their moves arrive out of order,
 * and pastOf sorts the list before it relies on it.
 */
function take(taken: PastBySize, size: string, move: Past): void {
  const moves = taken.get(size);
  if (moves) moves.push(move);
  else taken.set(size, [move]);
}

interface Telling {
  shop: SampleShop;
  /** Today first. */
  days: readonly Day[];
  taken: PastBySize;
  roll: (sides: number) => number;
}

function addPast(telling: Telling, level: LevelRow): void {
  const { db } = telling.shop;
  const { outlet_id, item_variant_id, pieces: heads } = level;
  const shelf = { outlet_id, item_variant_id };
  const size = db.get(itemVariants, item_variant_id);
  const item = db.get(items, size.item_id);
  // A baker asks somewhat less than half of what guests pay.
  if (costNow(db, shelf, undefined).cost_source === 'none')
    keepCost(db, size, Math.round(item.unit_price_minor * 0.45) * MICROS_PER_RUPIAH);
  // Asked again, because keepCost may just have given the size its first cost.
  const { unit_cost_micros } = costNow(db, shelf, undefined);

  const moves = pastOf(telling, level, item);
  // The opening that was there holds the whole stock. pastOf tells a new one for the first
  // morning, and with both in the ledger that stock would be there twice.
  const opening = db.first(stockMoves, { ...shelf, kind: 'opening' })!;
  db.remove(stockMoves, opening.id);
  // Pieces for one unit of quantity: 12 pieces in 6 kg make 2, so a move of -0.5 kg is -1 piece.
  // Goods without pieces keep null.
  const ofOne = heads ? heads / Number(level.quantity) : null;
  for (const move of moves) {
    const pieces = ofOne && Number(quantityText(move.quantity * ofOne));
    const cost = { unit_cost_micros, cost_source: 'wac' } as const;
    db.insert(stockMoves, { ...shelf, ...cost, ...move, turn: 0, pieces, created_at: move.at });
  }
  // Neither list can be empty, since pastOf ends with an opening that also carries a count.
  const times = (which: readonly Past[]) => which.map(({ at }) => at).sort();
  db.update(stockLevels, level.id, {
    avg_micros: unit_cost_micros,
    // As the moves above say.
    worth: null,
    last_movement_at: times(moves).at(-1)!,
    counted_at: times(moves.filter(({ counted }) => counted !== undefined)).at(-1)!,
  });
}

/**
 * Today's stock is known, so the past is told from now back to the first morning: what has left lay there before, and
 * where that is more than anybody keeps, it had just come.
 */
function pastOf({ shop, days, taken, roll }: Telling, level: LevelRow, item: ItemRow): Past[] {
  const { db, owner, now } = shop;
  const { outlet_id, item_variant_id } = level;
  const unit = BY_UNIT[item.kind === 'weight' ? 'kg' : (item.base_unit_label ?? '')] ?? PIECES;
  const { rows, yieldQty } = recipeOf(db, item_variant_id);
  const isMade = rows.length > 0;
  // Made goods come in whole yields of their recipe, others in their first alternative unit, or
  // else in the usual pack for their unit.
  const pack = isMade ? Number(yieldQty) : (item.alt_units?.[0]?.factor ?? unit.pack);
  // Half the reorder threshold stays on the shelf before a delivery: a threshold of 10 keeps 5.
  const kept = Math.round((item.reorder_threshold ?? 0) / 2);
  // Goods that aren't in the list get a quantity of zero, which switches the waste off below.
  const [spoilt, reason, nights] = SPOILS[item.name_localized['id-ID'] ?? ''] ?? [0, '', 1];

  const sold = (taken.get(item_variant_id) ?? []).sort((a, b) => (a.at < b.at ? -1 : 1));
  // A copy, since `sold` is emptied from its end while the days go by, and the moves have to keep
  // those sales.
  const moves = [...sold];
  // The stock at the moment that the walk has reached. Going back undoes a move: with 10 left,
  // waste of -2 means that 12 lay there before, and a delivery of 6 ahead of that means 6.
  let left = Number(level.quantity);
  const add = (move: Past) => {
    moves.push(move);
    left = Number(quantityText(left - move.quantity));
  };
  // Within a day the steps run from late to early: count at 22:30, waste at 22:18, sales, delivery
  // at 7:00. Another order would give the count and the delivery a wrong `left`.
  for (const { midnight, count } of days) {
    const at = (hour: number) => new Date(midnight + hour * HOUR_MS).toISOString();
    if (count) {
      // `left` is what was counted, so it is noted before the loss is undone. With 10 counted and
      // 2 missing, the move is -2, and 12 lay there before.
      const missing = left > 0 && roll(3) === 0 ? unit.drop * (1 + roll(3)) : 0;
      add({ at: at(22.5), kind: 'adjustment', quantity: -missing, counted: left, source_id: count.id });
      // Changes the object that the day holds; addStockHistory saves it after the last shelf.
      count.counted++;
    }
    // This evening's waste is left out while that hour is still to come.
    if (spoilt && at(22.3) < now.toISOString() && roll(nights) === 0) {
      const { id: source_id } = db.insert(stockMovements, {
        outlet_id,
        item_variant_id,
        movement_type: 'waste',
        reason,
        delta: String(-spoilt),
        user_id: owner.id,
        approver_user_id: null,
        moved_at: at(22.3),
      });
      add({ at: at(22.3), kind: 'waste', quantity: -spoilt, source_id });
    }
    // Sales are negative, so taking them away puts the goods back on the shelf.
    while (sold.at(-1) && sold.at(-1)!.at >= at(0)) left -= sold.pop()!.quantity;
    // Whole packs above what is kept must have come that morning. With 17 left, 3 kept and packs
    // of 6, 12 came and 5 were there before.
    const came = Math.floor((left - kept) / pack) * pack;
    if (came <= 0 || at(7) > now.toISOString()) continue;
    if (isMade) {
      const source_id = addRun(shop, taken, { size: item_variant_id, made: came, at: at(7) });
      add({ at: at(7), kind: 'produced_in', quantity: came, source_id });
    } else add({ at: at(7), kind: 'received', quantity: came });
  }
  // An hour before the first possible delivery. The opening takes all that is left, so the moves
  // add up to today's quantity.
  const firstMorning = days.at(-1)!.midnight + 6 * HOUR_MS;
  add({ at: new Date(firstMorning).toISOString(), kind: 'opening', quantity: left, counted: left });
  return moves;
}

/** What the kitchen made of things that lie on other shelves. */
function addRun(
  { db, outlet, owner }: SampleShop,
  taken: PastBySize,
  { size, made, at }: { size: string; made: number; at: string },
): string {
  // Rounded before it is multiplied, so the total is exactly the unit cost times the quantity. A
  // recipe without a known cost counts as zero.
  const unit_cost_micros = Math.round(recipeCostMicros(db, size) ?? 0);
  const { id } = db.insert(productionRuns, {
    outlet_id: outlet.id,
    item_variant_id: size,
    quantity: String(made),
    made_at: at,
    unit_cost_micros,
    total_micros: unit_cost_micros * made,
    status: 'costed',
    user_id: owner.id,
    approver_user_id: null,
  });
  const { rows, yieldQty } = recipeOf(db, size);
  for (const { component_item_variant_id, quantity } of rows) {
    // A recipe that takes 500 for a yield of 10 uses 1,000 for 20 made.
    const used = (Number(quantity) * made) / Number(yieldQty);
    take(taken, component_item_variant_id, { at, kind: 'production_out', quantity: -used, source_id: id });
  }
  return id;
}

/**
 * Starts with nothing counted; pastOf adds one for each shelf it tells. The closing time is the
 * time of the adjustments there.
 */
function addCount({ db, outlet, owner }: SampleShop, midnight: number): Count {
  const at = (hour: number) => new Date(midnight + hour * HOUR_MS).toISOString();
  return db.insert(stockCounts, {
    outlet_id: outlet.id,
    scope: 'all',
    category_id: null,
    moved_ids: null,
    status: 'finished',
    opened_at: at(22.4),
    closed_at: at(22.5),
    user_id: owner.id,
    closed_by_user_id: owner.id,
    counted: 0,
    skipped: 0,
    approver_user_id: null,
  });
}
