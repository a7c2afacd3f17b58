const TEXT = (quantity: string) => `rtrim(rtrim(printf('%.6f', ${quantity}), '0'), '.')`;

const NEW_ID = `lower(printf('%s-%s-4%s-8%s-%s', hex(randomblob(4)), hex(randomblob(2)),
  substr(hex(randomblob(2)), 2), substr(hex(randomblob(2)), 2), hex(randomblob(6))))`;

const NOW = `strftime('%Y-%m-%dT%H:%M:%fZ', 'now')`;

/** Of the standing lines of open bills, whose goods still count as on the shelf in older data files. */
const ON_OPEN_BILLS = `FROM orders bill JOIN order_items line
    ON line.tenant_id = bill.tenant_id AND line.order_id = bill.id AND line.kitchen_state NOT IN ('cancelled', 'held')
  WHERE bill.status IN ('open', 'partial_paid')`;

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
};
