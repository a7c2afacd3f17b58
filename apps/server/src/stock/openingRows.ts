/*
 * Holds the SQL that turns plain stock figures into a ledger of moves, one statement for each
 * step, in an order that has to stay. Openings are copied from the levels before open bills are
 * taken off them. The worth is first set to what the moves add up to, then its gap to the real
 * worth is booked, and only then is it overwritten; the other way round there would be no gap to
 * find. Shelves that aren't counted are recorded before they are deleted. The statements run over
 * all businesses in the file, so rows are matched by `tenant_id` too.
 */
import { endedShelves } from './endedShelves.ts';

/**
 * Levels keep their quantity as text, so a computed number has to be written without a tail: 12.5
 * becomes "12.500000" and then "12.5". Zeros have to go before the point. For 10 the inner trim
 * stops at "10.", and the outer one takes just the point, so the zero of the ten survives; zero
 * itself ends as "0". Six decimals also swallow what floating point adds, as 0.1 + 0.2 comes out
 * as "0.3".
 */
const TEXT = (quantity: string) => `rtrim(rtrim(printf('%.6f', ${quantity}), '0'), '.')`;

/**
 * A random UUID of version 4, put together in SQL because the rows are made by INSERT ... SELECT.
 * `substr` drops one of four hex digits to make room for the fixed 4 or 8: "AB12" becomes "B12"
 * and then "4b12". SQLite draws new random bytes for each row, so each gets its own id. That is
 * also why the steps for ended shelves don't use it: their move and their saved level have to
 * share an id, so they build it from the id of the level.
 */
const NEW_ID = `lower(printf('%s-%s-4%s-8%s-%s', hex(randomblob(4)), hex(randomblob(2)),
  substr(hex(randomblob(2)), 2), substr(hex(randomblob(2)), 2), hex(randomblob(6))))`;

/**
 * UTC with milliseconds, in the form "2026-01-01T10:00:00.000Z". Times are compared and sorted as
 * text here, by MIN, MAX and `<`, so another form would break their order. SQLite keeps "now"
 * fixed while a statement runs, so the rows of one step share their time. Openings copied from
 * levels begin at this moment, whereas an opening made for an earlier delivery takes the time of
 * that delivery, with turn -1 to come before it.
 */
const NOW = `strftime('%Y-%m-%dT%H:%M:%fZ', 'now')`;

/** Of the standing lines of open bills, whose goods still count as on the shelf in older data files. */
const ON_OPEN_BILLS = `FROM orders bill JOIN order_items line
    ON line.tenant_id = bill.tenant_id AND line.order_id = bill.id AND line.kitchen_state NOT IN ('cancelled', 'held')
  WHERE bill.status IN ('open', 'partial_paid')`;

/** Of a size or an item, as somebody has typed it: in rupiah, or finer where both say the same. */
const TYPED = (entry: string) => `IIF(${entry}.unit_cost_micros > 0
    AND ROUND(${entry}.unit_cost_micros / 1e6) = COALESCE(${entry}.unit_cost_minor, 0),
  ${entry}.unit_cost_micros, NULLIF(${entry}.unit_cost_minor, 0) * 1e6)`;

/**
 * To be used where the shelf is called `level`; `where` narrows it further. `WORTH` asks first for
 * the shelf's own outlet and then for any outlet of the business, and only for a tracked item
 * whose average is null or zero. The newest price above zero counts: after deliveries at 30 and
 * then 40, ten pieces are worth 400. Without such a delivery the result is null, and `COALESCE`
 * goes on to the cost typed for the size, then to that of the item, and at last to 0.
 */
const LAST_PAID = (where: string) => `(SELECT paid.unit_cost_micros FROM stock_moves paid
  WHERE paid.tenant_id = level.tenant_id AND paid.item_variant_id = level.item_variant_id
    AND paid.kind = 'received' AND paid.unit_cost_micros > 0 ${where} ORDER BY paid.at DESC LIMIT 1)`;

/** Of what was sold before a shelf "began" with a delivery. */
const SOLD_BEFORE = `(SELECT sold.unit_cost_micros FROM stock_moves sold
  WHERE sold.tenant_id = began.tenant_id AND sold.outlet_id = began.outlet_id
    AND sold.item_variant_id = began.item_variant_id AND sold.at < began.at AND sold.kind = 'sold'
    AND sold.cost_source = 'none' AND sold.unit_cost_micros > 0 LIMIT 1)`;

/** What all goods on a shelf are worth, in rupiah. */
const WORTH = `(SELECT CAST(level.quantity AS REAL) * COALESCE(
    IIF(item.is_inventory_tracked, COALESCE(NULLIF(level.avg_micros, 0),
      ${LAST_PAID('AND paid.outlet_id = level.outlet_id')}, ${LAST_PAID('')}), NULL),
    ${TYPED('size')}, ${TYPED('item')}, 0) / 1e6
  FROM item_variants size JOIN items item ON item.tenant_id = size.tenant_id AND item.id = size.item_id
  WHERE size.tenant_id = level.tenant_id AND size.id = level.item_variant_id)`;

/** What the moves since its first count have made of it. */
const HELD = `(SELECT TOTAL(IIF(moved.kind = 'opening', COALESCE(moved.counted, moved.quantity), moved.quantity)
    * moved.unit_cost_micros) / 1e6
  FROM stock_moves moved
  WHERE moved.tenant_id = level.tenant_id AND moved.outlet_id = level.outlet_id
    AND moved.item_variant_id = level.item_variant_id AND moved.at >= COALESCE((
      SELECT MIN(first.at) FROM stock_moves first WHERE first.tenant_id = level.tenant_id
        AND first.item_variant_id = level.item_variant_id AND first.kind = 'opening'
        AND first.outlet_id = level.outlet_id), ''))`;

/**
 * True for a shelf whose item isn't tracked, or whose item or size is archived. A tracking flag of
 * null has to become 0, because NOT over null is null, and the shelf would be passed over. If the
 * size or its item is gone from the tables, EXISTS finds nothing and the level stays. Three steps
 * use this: the two that record a last move and the level itself read the row that the third
 * deletes, so the deletion has to come after them.
 */
const IS_ENDED = `EXISTS (
  SELECT 1 FROM item_variants size JOIN items item ON item.tenant_id = size.tenant_id AND item.id = size.item_id
  WHERE size.tenant_id = level.tenant_id AND size.id = level.item_variant_id
    AND NOT (COALESCE(item.is_inventory_tracked, 0) AND item.archived_at IS NULL AND size.archived_at IS NULL))`;
/**
 * What is kept of a level that is about to be deleted. Each name is written into the SQL twice, as
 * a key of the JSON object and as the column to read, so it has to be a column of `stock_levels`.
 * A quantity of "12.5" stays text in there, while the "ended" move beside it takes off 12.5 as a
 * number. That move also carries the cost of one, from the worth: 25 rupiah for 10 pieces give
 * 2,500,000 micros, and an empty shelf gives null instead of a division by zero.
 */
const LEVEL_FIELDS = [
  ...['id', 'outlet_id', 'item_variant_id', 'quantity', 'pieces', 'variant_min_stock', 'last_movement_at'],
  ...['counted_at', 'counted_turn', 'avg_micros', 'worth'],
];

/** How businesses that ran before there were moves come to some. */
export const OPENING_ROWS = {
  'minimums belong to the item': `UPDATE items SET reorder_threshold = (
      SELECT MAX(level.reorder_threshold) FROM stock_levels level JOIN item_variants size
        ON size.tenant_id = level.tenant_id AND size.id = level.item_variant_id
      WHERE size.tenant_id = items.tenant_id AND size.item_id = items.id)
    WHERE reorder_threshold IS NULL`,
  'lines know which moves are theirs': `UPDATE order_items SET stock_line_id = id WHERE EXISTS (
    SELECT 1 FROM orders bill WHERE bill.tenant_id = order_items.tenant_id AND bill.id = order_items.order_id
      AND bill.status IN ('open', 'partial_paid'))`,
  'each level is an opening row': `INSERT INTO stock_moves
      (tenant_id, id, outlet_id, item_variant_id, at, kind, quantity, created_at)
    SELECT tenant_id, ${NEW_ID}, outlet_id, item_variant_id, ${NOW}, 'opening', CAST(quantity AS REAL), ${NOW}
    FROM stock_levels`,
  'what lies on open bills has left the shelf': `INSERT INTO stock_moves
      (tenant_id, id, outlet_id, item_variant_id, at, kind, quantity, source_id, source_quantity, created_at)
    SELECT line.tenant_id, ${NEW_ID}, bill.outlet_id, line.item_variant_id, line.batch_sent_at, 'sold',
      -line.quantity, line.id, line.quantity, ${NOW} ${ON_OPEN_BILLS} AND line.item_variant_id <> ''`,
  'levels without what lies on open bills': `UPDATE stock_levels SET quantity = ${TEXT(`CAST(quantity AS REAL) + (
      SELECT TOTAL(sold.quantity) FROM stock_moves sold WHERE sold.tenant_id = stock_levels.tenant_id
        AND sold.outlet_id = stock_levels.outlet_id AND sold.item_variant_id = stock_levels.item_variant_id
        AND sold.kind = 'sold')`)}`,
  'what arrived after the first sale is on its shelf': `INSERT INTO stock_moves
      (tenant_id, id, outlet_id, item_variant_id, at, turn, kind, quantity, counted, created_at)
    SELECT move.tenant_id, ${NEW_ID}, move.outlet_id, move.item_variant_id, first.at, -1, 'opening',
      -TOTAL(IIF(move.at < first.at, move.quantity, 0)), 0, ${NOW}
    FROM (
      SELECT came.tenant_id, came.outlet_id, came.item_variant_id, MIN(came.at) AS at
      FROM stock_moves came
        JOIN item_variants size ON size.tenant_id = came.tenant_id AND size.id = came.item_variant_id
        JOIN items ON items.tenant_id = size.tenant_id AND items.id = size.item_id AND items.is_inventory_tracked
      WHERE came.quantity > 0 AND came.kind IN ('received', 'produced_in', 'transfer_in', 'adjustment')
        AND NOT EXISTS (SELECT 1 FROM stock_levels level WHERE level.tenant_id = came.tenant_id
          AND level.outlet_id = came.outlet_id AND level.item_variant_id = came.item_variant_id)
      GROUP BY 1, 2, 3
    ) first JOIN stock_moves move ON move.tenant_id = first.tenant_id AND move.outlet_id = first.outlet_id
      AND move.item_variant_id = first.item_variant_id
    GROUP BY move.tenant_id, move.outlet_id, move.item_variant_id
    HAVING TOTAL(IIF(move.at >= first.at, move.quantity, 0)) > 0`,
  'and that shelf has a level': `INSERT INTO stock_levels (tenant_id, id, outlet_id, item_variant_id, quantity, avg_micros,
      last_movement_at, counted_at, counted_turn, updated_at)
    SELECT tenant_id, ${NEW_ID}, outlet_id, item_variant_id, ${TEXT('TOTAL(quantity)')},
      CAST(ROUND(TOTAL(IIF(kind <> 'sold' AND quantity > 0, quantity * unit_cost_micros, 0))
        / NULLIF(TOTAL(IIF(kind <> 'sold' AND quantity > 0 AND unit_cost_micros IS NOT NULL, quantity, 0)), 0)) AS INTEGER),
      MAX(at), MIN(IIF(kind = 'opening', at, NULL)), -1, ${NOW}
    FROM stock_moves move WHERE NOT EXISTS (SELECT 1 FROM stock_levels level WHERE level.tenant_id = move.tenant_id
      AND level.outlet_id = move.outlet_id AND level.item_variant_id = move.item_variant_id)
    GROUP BY 1, 3, 4 HAVING TOTAL(kind = 'opening') > 0`,
  // What prices had changed until then is nobody's cost: it counts as capital, all at once.
  'shelves know what the books hold for them': `UPDATE stock_levels AS level SET worth = ${HELD}
    WHERE worth IS NULL`,
  'what a shelf is worth beside its moves is capital': `INSERT INTO stock_values
      (tenant_id, id, outlet_id, item_variant_id, at, cause, amount)
    SELECT tenant_id, ${NEW_ID}, outlet_id, item_variant_id, ${NOW}, 'found', amount
    FROM (SELECT level.*, ${WORTH} - level.worth AS amount FROM stock_levels level) WHERE ABS(amount) >= 1`,
  'shelves are worth what their goods cost': `UPDATE stock_levels AS level SET worth = ${WORTH}
    WHERE ABS(${WORTH} - worth) >= 1`,
  'shelves that nobody counts are known by their last move': `INSERT INTO stock_moves (tenant_id, id, outlet_id,
      item_variant_id, at, turn, kind, quantity, pieces, counted, unit_cost_micros, cost_source, created_at)
    SELECT tenant_id, 'ended-' || id, outlet_id, item_variant_id, ${NOW}, 0, 'ended', -CAST(quantity AS REAL), -pieces, 0,
      CAST(ROUND(worth * 1e6 / NULLIF(CAST(quantity AS REAL), 0)) AS INTEGER), 'wac', ${NOW}
    FROM stock_levels level WHERE ${IS_ENDED}`,
  'and by what was there': `INSERT INTO ${endedShelves.name} (tenant_id, id, level)
    SELECT tenant_id, 'ended-' || id, json_object(${LEVEL_FIELDS.map((field) => `'${field}', ${field}`).join(', ')})
    FROM stock_levels level WHERE ${IS_ENDED}`,
  'shelves that nobody has counted begin with their first move': `INSERT INTO stock_moves
      (tenant_id, id, outlet_id, item_variant_id, at, turn, kind, quantity, counted, created_at)
    SELECT move.tenant_id, ${NEW_ID}, move.outlet_id, move.item_variant_id, MIN(move.at), -1, 'opening', 0, 0, ${NOW}
    FROM stock_levels level JOIN stock_moves move ON move.tenant_id = level.tenant_id
      AND move.outlet_id = level.outlet_id AND move.item_variant_id = level.item_variant_id
    WHERE level.counted_at IS NULL
    GROUP BY move.tenant_id, move.outlet_id, move.item_variant_id HAVING TOTAL(move.kind = 'opening') = 0`,
  'and these shelves wait for their first count': `UPDATE stock_levels AS level
    SET awaits_count = 1, counted_turn = -1, counted_at = (SELECT began.at FROM stock_moves began
      WHERE began.tenant_id = level.tenant_id AND began.outlet_id = level.outlet_id
        AND began.item_variant_id = level.item_variant_id AND began.kind = 'opening' AND began.turn = -1)
    WHERE counted_at IS NULL AND EXISTS (SELECT 1 FROM stock_moves began
      WHERE began.tenant_id = level.tenant_id AND began.outlet_id = level.outlet_id
        AND began.item_variant_id = level.item_variant_id AND began.kind = 'opening' AND began.turn = -1)`,
  'shelves that began with a delivery wait for their first count': `UPDATE stock_levels AS level SET awaits_count = 1
    WHERE EXISTS (SELECT 1 FROM stock_moves began WHERE began.tenant_id = level.tenant_id
      AND began.outlet_id = level.outlet_id AND began.item_variant_id = level.item_variant_id
      AND began.kind = 'opening' AND began.source_id IS NULL AND began.counted <= 0
      AND began.at = level.counted_at AND began.turn = level.counted_turn)`,
  // Their first count would book them once more.
  'what was sold before a first delivery costs once on uncounted shelves, whichever brought its price': `UPDATE stock_moves AS began
    SET unit_cost_micros = ${SOLD_BEFORE}
    WHERE kind = 'opening' AND cost_source = 'none' AND unit_cost_micros IS NULL AND counted = 0 AND EXISTS (
      SELECT 1 FROM stock_levels level WHERE level.tenant_id = began.tenant_id AND level.outlet_id = began.outlet_id
        AND level.item_variant_id = began.item_variant_id AND level.awaits_count)`,
  'so they have no level': `DELETE FROM stock_levels AS level WHERE ${IS_ENDED}`,
};
