/*
 * Turns ticket rows into the list of recently served orders, and words a single dish line for
 * display. Rows are sifted by state, age and station before they are grouped, so an order carries
 * only the lines that passed.
 */
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import type { Identified } from '../card/roundIdentity';
import { lineQtyText } from './boardModel';
import { groupBy } from './groupBy';
import { identified, isOfStation, lineTimeMs } from './rounds';

const WINDOW_MS = 3_600_000;

export interface RiwayatOrder extends Identified {
  orderId: string;
  servedAtMs: number;
  lines: KitchenTicketRow[];
}

/** What was served within the last hour, the latest first. */
export function riwayatOrders(
  rows: readonly KitchenTicketRow[],
  serverNow: number,
  station: string,
): RiwayatOrder[] {
  // A line served exactly an hour ago still counts; one whose time can't be parsed gives NaN and
  // drops out.
  const recent = rows.filter(
    (row) => row.state === 'served' && serverNow - lineTimeMs(row) <= WINDOW_MS && isOfStation(row, station),
  );
  // Grouped by order and not by roundKey, so batches of one order share an entry, timed by its
  // latest line.
  return [...groupBy(recent, (row) => row.order_id)]
    .map(([orderId, lines]) => ({
      ...identified(lines[0]!),
      orderId,
      servedAtMs: Math.max(...lines.map(lineTimeMs)),
      lines,
    }))
    .sort((a, b) => b.servedAtMs - a.servedAtMs);
}

/** "2× Soto", "0,5 kg Bawal". */
export const dishText = (line: Pick<KitchenTicketRow, 'quantity' | 'weight_unit_label' | 'name'>): string =>
  line.weight_unit_label
    ? `${lineQtyText(line.quantity, line.weight_unit_label)} ${line.name}`
    : `${lineQtyText(line.quantity)}× ${line.name}`;
