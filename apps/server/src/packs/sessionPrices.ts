import { mulDivHalfUp } from '@meradin/domain/money/mulDiv';
import { grossOf } from '../bills/lines.ts';
import { orderItems } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import { lookUp } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { newContents } from './lots.ts';
import { type paketLedger, paketLots } from './rows.ts';

type Use = RowOf<typeof paketLedger>;

/**
 * What customers have paid for the sessions that they use, taxes within the price included: people earn on prices as
 * everybody sees them. Of a package that was sold before this till was here, only the price on the menu is known.
 */
export function sessionPrices(db: Db, uses: readonly Use[]): (use: Use) => number {
  const lotOf = lookUp(db, paketLots, uses, ({ lot_id }) => lot_id);
  const lots = uses.flatMap(({ lot_id }) => lotOf(lot_id) ?? []);
  const soldAs = lookUp(db, orderItems, lots, ({ order_item_id }) => order_item_id);
  const itemOf = lookUp(db, items, lots, ({ package_item_id }) => package_item_id);
  return ({ lot_id, content_item_id, value_minor }) => {
    const lot = lotOf(lot_id);
    const line = lot && soldAs(lot.order_item_id);
    // Of a package that was a present, all of this is 0.
    if (line) return mulDivHalfUp(-value_minor, grossOf(line), line.line_subtotal || 1);
    const { paket, unit_price_minor = 0 } = (lot && itemOf(lot.package_item_id)) ?? {};
    if (value_minor !== 0 || !paket) return -value_minor;
    return (
      newContents(paket.contents, unit_price_minor).find(
        (content) => content.content_item_id === content_item_id,
      )?.session_value ?? 0
    );
  };
}
