/*
 * Keeps the kitchen tickets of each outlet in a file cache and turns those of closed orders into
 * tabs shaped like open bills. The hook loads the cached copy first and then asks the server;
 * acknowledged writes and the order stream ask again through the same coalescer. Tickets and
 * waiting writes reach the hook from two external stores. Rows are named, then grouped by order,
 * and only then are the waiting kitchen moves laid over the tabs.
 */
import type { KitchenTicketList, KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { createCoalescer } from '../async';
import { subscribeActiveTabs, writesNow } from '../bills/tabsCache';
import { type ActiveTab, tabsWithWrites } from '../bills/tabsView';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';
import { subscribeAcked } from '../outbox/ids/memos';
import { useOrderStream } from '../stream/stream';

const cache = createScopedFileCache<KitchenTicketRow[]>({
  name: 'kitchen-tickets',
  field: 'tickets',
  scopeKey: 'outletId',
  clearsUnseen: true,
});

/** Never fails: what is known stays. */
export const fetchBoardKitchenTickets = (outletId: string): Promise<void> =>
  cache.refresh(outletId, async () => {
    const query = new URLSearchParams({ outlet_id: outletId, states: 'pending,preparing,ready' });
    return (await apiFetch<KitchenTicketList>(`/v1/kitchen/tickets?${query}`)).tickets;
  });

/** The server has taken a move: a list that was asked for before would take it back. */
export function noteTicketMoved(outletId: string, lineId: string, state: KitchenTicketRow['state']): void {
  // Builds a new array and a new row instead of changing the cached ones, because
  // useSyncExternalStore tells a change by identity.
  void cache.edit(outletId, (tickets) =>
    tickets?.some(({ item_id }) => item_id === lineId)
      ? tickets.map((row) => (row.item_id === lineId ? { ...row, state } : row))
      : undefined,
  );
}

/**
 * One shared array, so that the hook's answer keeps its identity while there is nothing to show.
 */
const none: readonly ActiveTab[] = [];

type NameDishes = (rows: readonly KitchenTicketRow[]) => readonly KitchenTicketRow[];

/** What is paid and still cooking, in the words of `named`. Empty without an outlet. */
export function usePaidKitchenTabs(outletId: string | undefined, named: NameDishes): readonly ActiveTab[] {
  // Made once per outlet: the effect below depends on it, and a new one at each render would load
  // and subscribe again each time.
  const refresh = useMemo(
    () => createCoalescer(() => outletId && void fetchBoardKitchenTickets(outletId), 500),
    [outletId],
  );
  useEffect(() => {
    if (outletId) void cache.load(outletId).then(refresh.trigger);
    return subscribeAcked(refresh.trigger);
  }, [outletId, refresh]);
  useOrderStream(outletId ?? null, refresh.trigger);

  const tickets = useSyncExternalStore(cache.subscribe, () => (outletId ? cache.peek(outletId) : undefined));
  const writes = useSyncExternalStore(subscribeActiveTabs, writesNow);
  return useMemo(() => {
    if (!outletId || !tickets?.length) return none;
    // Other kinds of waiting writes are left out, so only kitchen moves can alter these tabs.
    const moves = writes.filter(({ entry }) => entry.kind === 'kitchenState');
    return tabsWithWrites(paidKitchenTabs(named(tickets), outletId), moves, outletId);
  }, [outletId, tickets, writes, named]);
}

/** As bills, so that whatever shows open ones can show these. Nothing about their money is known. */
export function paidKitchenTabs(tickets: readonly KitchenTicketRow[], outletId: string): ActiveTab[] {
  const tabs = new Map<string, ActiveTab>();
  for (const row of tickets.filter(({ order_status }) => order_status === 'closed')) {
    // The first row of an order gives the tab its header, later ones only add a line. Rows of
    // orders A, B, A give A with two lines, then B, as a Map keeps the place of a key that is set
    // again.
    const tab = tabs.get(row.order_id) ?? paidTab(row, outletId);
    tab.lines.push(lineOf(row));
    tabs.set(tab.id, tab);
  }
  return [...tabs.values()];
}

/**
 * Makes a fresh lines array on each call, since the caller pushes into it. Both times are
 * opened_at, so updated_at doesn't tell of later changes.
 */
const paidTab = (row: KitchenTicketRow, outlet_id: string): ActiveTab => ({
  id: row.order_id,
  outlet_id,
  order_number: row.order_number,
  status: row.order_status,
  source: '',
  client_event_id: '',
  vertical: 'fnb',
  fulfillment_type: row.fulfillment_type,
  table_id: row.table_id,
  table_code: row.table_code ?? undefined,
  guest_count: null,
  customer_id: null,
  customer_name: row.customer_name,
  sales_platform: row.sales_platform,
  platform_order_ref: row.platform_order_ref,
  opened_at: row.opened_at,
  updated_at: row.opened_at,
  paid_to_date_minor: 0,
  paid_in_full: true,
  lines: [],
});

/**
 * The line's id is the ticket's item_id, the value that noteTicketMoved compares with its lineId.
 * The localized variant name comes as JSON text and is parsed here, unless it is null.
 */
const lineOf = (row: KitchenTicketRow): ActiveTab['lines'][number] => ({
  id: row.item_id,
  item_id: '',
  item_variant_id: null,
  name: row.name,
  name_localized: row.name_localized,
  variant_name_localized: row.variant_name_localized && JSON.parse(row.variant_name_localized),
  quantity: row.quantity,
  unit_price: 0,
  line_subtotal: 0,
  line_total: 0,
  modifiers: row.modifiers,
  note: row.note,
  allergy: row.allergy,
  kitchen_state: row.state,
  kitchen_station: row.kitchen_station,
  batch_id: '',
  batch_sent_at: row.opened_at,
  line_kind: 'item',
  parent_order_item_id: row.parent_order_item_id,
});
