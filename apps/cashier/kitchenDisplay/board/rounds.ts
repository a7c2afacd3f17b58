import { waitedForSince } from '@meradin/domain/kitchen/lateness';
import { stationKey } from '@meradin/domain/kitchen/station';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { platformQueueLabel } from '../../order/salesPlatform';
import type { Identified } from '../card/roundIdentity';
import { groupBy } from './groupBy';
import { wholeDishes } from './wholeDishes';

/** What one order asked the kitchen for at one time, as far as it is still to be made. */
export interface BoardRound extends Identified {
  /** The same from poll to poll. */
  key: string;
  orderId: string;
  openedAt: string;
  /** By the server's clock; of what was ordered for later, when it is time to make it. */
  sentAtMs: number;
  /** Those of the station that is shown. */
  lines: KitchenTicketRow[];
  allLines: KitchenTicketRow[];
  hiddenStations: { station: string; count: number }[];
  paid: boolean;
  paidAtMs: number | null;
  /** The kitchen has had something for these guests before. */
  isAddOn: boolean;
}

/** What waits to be brought to the guests. */
export interface PassChip extends Identified {
  key: string;
  readyLines: KitchenTicketRow[];
  readyCount: number;
  totalCount: number;
  /** Where the rest is still being made; empty for the main kitchen. */
  waitingStations: string[];
  readySinceMs: number;
}

/** What a guest pays separately is still cooked with the rest. */
export const roundKey = (row: Pick<KitchenTicketRow, 'order_id' | 'split_from' | 'batch_id'>): string =>
  `${row.split_from ?? row.order_id}::${row.batch_id}`;
export const isCooking = ({ state }: Pick<KitchenTicketRow, 'state'>): boolean =>
  state === 'pending' || state === 'preparing';
export const lineTimeMs = (row: Pick<KitchenTicketRow, 'state_changed_at'>): number =>
  Date.parse(row.state_changed_at);

/** The choice of what no other station makes. An empty one shows everything, the bar's drinks too. */
export const MAIN_KITCHEN = ' ';

export const isOfStation = (row: Pick<KitchenTicketRow, 'kitchen_station'>, station: string): boolean =>
  station === '' || stationKey(row.kitchen_station) === stationKey(station);

export const identified = (row: KitchenTicketRow): Identified => ({
  fulfillment: row.fulfillment_type,
  orderNumber: row.order_number,
  tableCode: row.table_code,
  customerName: row.customer_name,
  platform: platformQueueLabel(row.sales_platform, row.platform_order_ref),
  wantedAt: row.wanted_at,
});

/**
 * The oldest first. `origins` are the times that lines were sent at before the cook moved them here: what is taken back
 * to the stove stands where it stood.
 */
export function groupRounds(
  rows: readonly KitchenTicketRow[],
  station: string,
  origins: ReadonlyMap<string, number> = new Map(),
): BoardRound[] {
  const groups = groupBy(rows.filter(isCooking), roundKey);
  const rounds: BoardRound[] = [];
  for (const [key, allLines] of groups) {
    const lines = allLines.filter((row) => isOfStation(row, station));
    const first = allLines[0]!;
    if (lines.length === 0) continue;
    const elsewhere = groupBy(
      allLines.filter((row) => !isOfStation(row, station)),
      (row) => row.kitchen_station ?? '',
    );
    const sentAt = Date.parse(first.sent_at || first.opened_at);
    const paid = allLines.every(({ order_status }) => order_status === 'closed');
    const paidAt = allLines.flatMap(({ closed_at }) => (closed_at ? Date.parse(closed_at) : []));
    rounds.push({
      ...identified(first),
      key,
      orderId: first.order_id,
      openedAt: first.opened_at,
      sentAtMs: waitedForSince(
        Math.min(...allLines.map((row) => origins.get(row.item_id) ?? sentAt)),
        first.wanted_at,
      ),
      lines,
      allLines,
      hiddenStations: [...elsewhere].map(([name, of]) => ({ station: name, count: of.length })),
      paid,
      paidAtMs:
        paid && paidAt.length > 0 ? Math.max(...paidAt, Date.parse(first.wanted_at ?? '') || 0) : null,
      isAddOn: first.is_add_on === true,
    });
  }
  return rounds.sort((a, b) => a.sentAtMs - b.sentAtMs);
}

/** Whatever has waited longest first. A station sees the rounds that it has a part in. */
export function passChips(rows: readonly KitchenTicketRow[], station: string): PassChip[] {
  const chips: PassChip[] = [];
  for (const [key, lines] of groupBy(rows, roundKey)) {
    const readyLines = lines.filter(({ state }) => state === 'ready');
    if (!readyLines.some((row) => isOfStation(row, station))) continue;
    const readyCount = wholeDishes(readyLines).length;
    const cooking = wholeDishes(lines.filter(isCooking)).map((row) => row.kitchen_station ?? '');
    chips.push({
      ...identified(lines[0]!),
      key,
      readyLines,
      readyCount,
      totalCount: readyCount + cooking.length,
      waitingStations: [...new Set(cooking)],
      readySinceMs: Math.min(...readyLines.map(lineTimeMs)),
    });
  }
  return chips.sort((a, b) => a.readySinceMs - b.readySinceMs);
}
