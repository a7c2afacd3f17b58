import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';

export const NOW = Date.parse('2026-05-01T12:00:00.000Z');
export const minutesAgo = (minutes: number): string => new Date(NOW - minutes * 60_000).toISOString();

/** A line of table 1 that was sent a minute ago. Lines of one order and batch make a round. */
export const aRow = (about: Partial<KitchenTicketRow> & { item_id: string }): KitchenTicketRow => ({
  order_id: 'o1',
  order_number: '0001',
  order_status: 'open',
  table_id: 't1',
  table_code: '1',
  fulfillment_type: 'dine_in',
  opened_at: minutesAgo(1),
  closed_at: null,
  batch_id: 'b1',
  sent_at: minutesAgo(1),
  state: 'pending',
  state_changed_at: minutesAgo(1),
  name: about.item_id,
  quantity: '1',
  modifiers: [],
  allergy: false,
  parent_order_item_id: null,
  ...about,
});
