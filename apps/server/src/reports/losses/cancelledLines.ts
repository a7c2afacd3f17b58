/*
 * Reports the order lines cancelled within a span of days, what they were worth, and how much of
 * that the kitchen had already begun. One query brings together lines cancelled one by one and the
 * lines of whole unpaid orders that were voided; viewOf then turns each row into its wire form.
 * Counts and sums are taken from those finished lines, so they agree with the list that goes out
 * beside them. What isn't known about a line stays blank or absent instead of turning into a "no".
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { CancelledLine, CancelledLines } from '@meradin/wire/reports/lossReports';
import { quantityText } from '../../bills/lines.ts';
import type { Db } from '../../core/store/store.ts';
import { LINE_NAMES, type NamedLine, namesOfLine, namesOfSize } from '../soldNames.ts';
import { PLACES, placesOf, type SalesSpan } from '../soldWithin.ts';

/**
 * The query has these only in raw form or not at all, so Row drops their wire types and viewOf
 * works them out.
 */
type Told = 'qty' | 'kitchen_started' | 'approval' | 'reason' | 'name_localized' | 'variant_name';

interface Row extends Omit<CancelledLine, Told>, NamedLine {
  qty: number;
  reason: string | null;
  /**
   * Null where nobody is on record; the line then gets no approval and no kitchen_started.
   */
  by_id: string | null;
  approver_id: string | null;
  /** Of it, or of a part of the bundle. */
  has_begun: 0 | 1;
}

/** No bill stays open for longer. */
const OPEN_DAYS = 31;
/** Whoever gives up a display had one, and a first one says nothing of the dishes before it. */
const HAD_DISPLAY = 'COALESCE(l.had_display, outlets.uses_kds)';
/**
 * Spliced into the query twice, for the line itself and for the parts of a bundle, so that one
 * begun part makes the whole bundle count as begun.
 */
const BEGUN = "('preparing', 'ready', 'served')";

/** Parts of a bundle go with it. Whoever cancels a whole order that nobody has paid cancels all that is still on it. */
const LINES = `WITH ${PLACES}, gone AS (
  SELECT l.*, l.cancelled_at AS gone_at, l.cancel_reason AS reason, l.cancelled_from AS was,
    l.cancelled_by_user_id AS by_id, l.cancel_approved_by_user_id AS approver_id
  FROM places CROSS JOIN orders o ON o.outlet_id = places.id AND o.opened_at < places.to_at
      AND o.opened_at >= STRFTIME('%Y-%m-%dT%H:%M:%fZ', places.from_at, '-${OPEN_DAYS} days')
    CROSS JOIN order_items l ON l.order_id = o.id AND l.kitchen_state = 'cancelled' AND l.parent_order_item_id IS NULL
      -- Something else on the same order stands in its place.
      AND l.cancel_approval IS NULL
      AND l.cancelled_at >= places.from_at AND l.cancelled_at < places.to_at
    -- Goods whose order turned out not to be off stand on another one.
    LEFT JOIN titipan_states ended ON ended.id = o.id AND ended.taken_up_as IS NOT NULL
  WHERE ended.id IS NULL OR l.cancelled_at < ended.status_changed_at
  UNION ALL
  SELECT l.*, e.occurred_at, e.payload_summary, l.kitchen_state, e.actor_user_id, e.approver_user_id
  FROM places CROSS JOIN audit_events e
      ON e.event_type = 'void' AND e.occurred_at >= places.from_at AND e.occurred_at < places.to_at
    CROSS JOIN orders o ON o.id = e.order_id AND o.outlet_id = places.id AND o.cashier_user_id IS NULL
      AND o.kind IS NULL AND o.titipan IS NULL AND o.merged_into IS NULL
    CROSS JOIN order_items l ON l.order_id = o.id AND l.kitchen_state <> 'cancelled' AND l.parent_order_item_id IS NULL
)
  SELECT l.id, l.order_id, o.order_number, o.opened_at AS order_opened_at, o.outlet_id, outlets.name AS outlet_name,
    l.gone_at AS cancelled_at, ${LINE_NAMES}, l.quantity AS qty,
    CAST(ROUND(l.unit_price_minor * l.quantity) AS INTEGER) + COALESCE(l.line_add_on_minor, 0) AS amount_minor,
    l.reason,
    -- Without a display nobody follows how far the kitchen is.
    CASE WHEN ${HAD_DISPLAY} THEN COALESCE(l.was, '') ELSE '' END AS from_state,
    l.by_id, l.approver_id, who.display_name AS cancelled_by, approver.display_name AS approved_by,
    COALESCE(${HAD_DISPLAY}, 0) AND (l.was IN ${BEGUN} OR EXISTS (
      SELECT 1 FROM order_items part WHERE part.order_id = l.order_id AND part.parent_order_item_id = l.id
        AND COALESCE(part.cancelled_from, part.kitchen_state) IN ${BEGUN})) AS has_begun
  FROM gone l JOIN orders o ON o.id = l.order_id
    JOIN outlets ON outlets.id = o.outlet_id
    LEFT JOIN users who ON who.id = l.by_id
    LEFT JOIN users approver ON approver.id = l.approver_id
  ORDER BY l.gone_at DESC`;

export function cancelledLines(db: Db, span: SalesSpan): CancelledLines {
  const lines = db.select<Row>(LINES, { places: placesOf(span) }).map(viewOf);
  // Lines without kitchen_started drop out together with those where it is false. A bundle with no
  // state of its own but with a begun part counts here and in unknown_state_count too, so the two
  // may overlap.
  const wasted = lines.filter(({ kitchen_started }) => kitchen_started);
  const sum = (some: readonly CancelledLine[]) => addAmounts(some.map(({ amount_minor }) => amount_minor));
  return {
    lines,
    total_count: lines.length,
    total_minor: sum(lines),
    unknown_state_count: lines.filter(({ from_state }) => from_state === '').length,
    wasted_count: wasted.length,
    wasted_minor: sum(wasted),
  };
}

function viewOf(all: Row): CancelledLine {
  // The ids and raw flags are taken out here so that the spread below can't carry them into the
  // answer.
  const { by_id, approver_id, has_begun, cancelled_by, approved_by, ...line } = all;
  // Only row loses the name columns; line keeps them, because namesOfLine and namesOfSize are
  // given it further down.
  const { item_id: _, line_kind: __, names: ___, size: ____, ...row } = line;
  // Null has to be tested first: with no user and no approver the two ids are equal, and the line
  // would pass for self_pin.
  const approval = approver_id === null ? 'none' : approver_id === by_id ? 'self_pin' : 'approved';
  // The spread comes first so that the worked-out fields replace raw ones of the same name, such
  // as the numeric qty.
  return {
    ...row,
    name_localized: namesOfLine(line),
    variant_name: namesOfSize(line),
    qty: quantityText(row.qty),
    reason: row.reason ?? '',
    // Earlier lines don't say who cancelled them.
    approval: by_id ? approval : '',
    ...(by_id && (row.from_state || has_begun) && { kitchen_started: has_begun === 1 }),
    ...(cancelled_by && { cancelled_by }),
    ...(approved_by && { approved_by }),
  };
}
