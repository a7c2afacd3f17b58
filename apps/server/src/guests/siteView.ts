import type { SiteRequest } from '@meradin/wire/guests/siteRequests';
import { OPEN } from '../bills/openOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { type SiteRequestRow, siteRequests } from './siteRows.ts';

/** So long a till still shows what nobody has answered in time, to write to the guest. */
const LAPSED_MS = 15 * 60_000;

/** Whoever wants a table can wait for an answer until they would come. */
const lapsesAt = ({ expires_at, wanted_at }: SiteRequestRow): string => expires_at ?? wanted_at;

export const hasLapsed = (request: SiteRequestRow, now: string): boolean =>
  request.status === 'expired' || (request.status === 'open' && lapsesAt(request) <= now);

/** No till shows it any more. */
export const isForgotten = (request: SiteRequestRow, now: string): boolean =>
  lapsesAt(request) <= new Date(Date.parse(now) - LAPSED_MS).toISOString();

export function openRequests(db: Db, outlet_id: string, now: string): SiteRequest[] {
  return db
    .list(siteRequests, { outlet_id, status: 'open' })
    .filter((request) => !isForgotten(request, now))
    .map((row) => viewOf(db, row));
}

/** Accepted orders whose bill nobody has paid yet. */
export function waitingFood(db: Db, outlet_id: string): SiteRequest[] {
  const open = db.list(orders, { outlet_id, status: OPEN, source: 'site' });
  const rows = db.list(siteRequests, { order_id: open.map(({ id }) => id), status: 'accepted' });
  return rows
    .sort((a, b) => a.wanted_at.localeCompare(b.wanted_at))
    .map((row) =>
      viewOf(
        db,
        row,
        open.find(({ id }) => id === row.order_id),
      ),
    );
}

export function viewOf(db: Db, row: SiteRequestRow, order?: OrderRow): SiteRequest {
  const {
    client_event_id: _event,
    address_hash: _address,
    status: _status,
    bill_lines: _lines,
    accept_tap: _tap,
    reason: _reason,
    reservation_id: _reservation,
    ...request
  } = row;
  const earlier = db
    .list(siteRequests, { contact_phone: row.contact_phone, status: ['accepted', 'no_show'] })
    .filter(({ created_at }) => created_at < row.created_at);
  return {
    ...request,
    prior_orders: earlier.length,
    prior_no_shows: earlier.filter(({ status }) => status === 'no_show').length,
    ...(order && { order_number: order.order_number }),
  };
}
