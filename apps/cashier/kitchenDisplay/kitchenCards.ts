import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { KitchenState } from '@meradin/wire/bills/bills';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';

export interface KitchenLine {
  id: string;
  name: string;
  quantity: string;
  details: string[];
  note?: string;
  allergy: boolean;
  state: KitchenState;
}

/** What one order asked the kitchen for at one time. */
export interface KitchenCard {
  key: string;
  table: string | null;
  orderNumber: string;
  fulfillment?: string;
  sentAt: string;
  lines: KitchenLine[];
  /** As far as its least advanced dish. */
  state: 'pending' | 'preparing' | 'ready';
}

const ORDER = ['pending', 'preparing', 'ready'] as const;

/** The oldest first. `moved` is what was tapped here and the server has yet to confirm. */
export function kitchenCards(
  rows: readonly KitchenTicketRow[],
  moved: ReadonlyMap<string, KitchenState>,
  locale: string,
): KitchenCard[] {
  const cards = new Map<string, KitchenCard>();
  for (const row of rows) {
    const state = moved.get(row.item_id) ?? row.state;
    if (state === 'served') continue;
    const key = `${row.order_id}::${row.batch_id}`;
    const card = cards.get(key) ?? {
      key,
      table: row.table_code,
      orderNumber: row.order_number,
      fulfillment: row.fulfillment_type,
      sentAt: row.sent_at,
      lines: [],
      state: 'ready' as const,
    };
    const size =
      row.variant_name_localized && pickLocalized(JSON.parse(row.variant_name_localized), locale, '');
    card.lines.push({
      id: row.item_id,
      name: row.name,
      quantity: row.quantity.replace('.', ','),
      details: [size, ...row.modifiers].filter((detail): detail is string => Boolean(detail)),
      note: row.note?.trim() || undefined,
      allergy: row.allergy === true,
      state,
    });
    cards.set(key, card);
  }
  for (const card of cards.values()) {
    card.state = ORDER.find((state) => card.lines.some((line) => line.state === state)) ?? 'ready';
  }
  return [...cards.values()].sort((a, b) => a.sentAt.localeCompare(b.sentAt) || a.key.localeCompare(b.key));
}
