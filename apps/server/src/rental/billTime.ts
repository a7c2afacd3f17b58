import { fixedRateOf } from '@meradin/domain/rental/bill/fixedRate';
import { rentalTicketPrice } from '@meradin/domain/rental/bill/ticketPrice';
import { rentalTimeLabel } from '@meradin/domain/rental/bill/timeLineLabel';
import { type RentalTimeLine, rentalTimeLines } from '@meradin/domain/rental/bill/timeLines';
import { rentalPrice } from '@meradin/domain/rental/price/rentalPrice';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import { RentalPriceError, type RentalPriceResult } from '@meradin/domain/rental/types';
import type { RentalPlayer } from '@meradin/wire/rental/rentalSessions';
import { changeOrder, LINES_CHANGED, type Telling } from '../bills/announce.ts';
import { openOrder } from '../bills/openOrder.ts';
import { orderItems } from '../bills/rows.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { floorTables } from '../tables/tables.ts';
import { rentalKelas } from './configRows.ts';
import type { RentalSessionRow } from './rows.ts';
import { mirrored, pricedOf } from './session.ts';

/** What a session owes for its time, stopped at an instant. */
export function priceAt(db: Db, session: RentalSessionRow, at: number): RentalPriceResult {
  const { record } = mirrored(db, pricedOf(db, session), at);
  return priced(() => rentalPrice(rentalSessionInput(record, at, false)));
}

/** Terms that a till without a connection had sent may be such that no rule can read them. */
export function priced<Result>(work: () => Result): Result {
  try {
    return work();
  } catch (error) {
    if (!(error instanceof RentalPriceError)) throw error;
    return refuse(422, 'rental_config_invalid', { reason: 'terms' });
  }
}

interface Billed {
  eventId: string;
  at: number;
}

/** Puts the time on the session's bill, a line for each rate of tax, and answers their ids. */
export function billTime(
  call: Telling,
  session: RentalSessionRow,
  price: RentalPriceResult,
  { eventId, at }: Billed,
): string[] {
  const { terms, snapshot } = pricedOf(call.db, session).record;
  const groups = rentalTimeLines(price, {
    isPackage: session.mode === 'package',
    bp0: snapshot.pajakHiburanBp,
    inclusive: snapshot.pricesIncludeTax,
  });
  return addTimeLines(call, session, groups, {
    orderId: session.order_id,
    eventId,
    name: unitLabel(call.db, session, session.mode === 'package' ? terms.packageName : ''),
    rental_detail: {
      billedMinutes: price.billedMinutes + price.packageMinutesCovered,
      playedMinutes: Math.ceil(price.activeSeconds / 60),
      startedAt: session.started_at,
      stoppedAt: at,
    },
  });
}

/** Puts a player's ticket on the player's own bill. */
export function billTicket(
  call: Telling,
  session: RentalSessionRow,
  { orderId, ticket, name, eventId }: { orderId: string; ticket: Ticket; name: string; eventId: string },
): void {
  const { snapshot } = pricedOf(call.db, session).record;
  const { pajakHiburanBp: bp, pricesIncludeTax: inclusive } = snapshot;
  const { timeSubtotal, taxes } = priced(() =>
    rentalTicketPrice({
      tickets: [{ soldAt: 0, price: ticket.price, durationMin: ticket.duration_min }],
      until: 0,
      live: false,
      otTicketOvertime: false,
      roundingMinutes: 1,
      graceMinutes: 0,
      pajakHiburanBp: bp,
      pricesIncludeTax: inclusive,
    }),
  );
  const [tax] = taxes;
  const line = {
    kind: 'open' as const,
    bp,
    subtotal: tax?.base ?? timeSubtotal,
    tax: tax?.amount ?? 0,
    inclusive,
  };
  addTimeLines(call, session, [line], {
    orderId,
    eventId,
    name,
    rental_detail: { billedMinutes: ticket.duration_min, startedAt: ticket.sold_at },
  });
}

type Ticket = RentalPlayer['tickets'][number];

function unitLabel(db: Db, session: RentalSessionRow, packageName: string): string {
  const { kelasId } = pricedOf(db, session).record.snapshot;
  const kelas = kelasId ? db.find(rentalKelas, kelasId) : undefined;
  const { code } = db.get(floorTables, session.table_id);
  return rentalTimeLabel({ code, kelas: kelas?.name ?? '' }, packageName);
}

function addTimeLines(
  call: Telling,
  session: RentalSessionRow,
  groups: readonly RentalTimeLine[],
  more: { orderId: string; eventId: string; name: string; rental_detail: Record<string, unknown> },
): string[] {
  const { db, now } = call;
  const { orderId, eventId, name, rental_detail } = more;
  const order = openOrder(db, orderId);
  const lines = groups.map(({ bp, subtotal, service, tax }) =>
    db.insert(orderItems, {
      order_id: order.id,
      name,
      item_id: '',
      quantity: 1,
      unit_price_minor: subtotal,
      line_subtotal: subtotal,
      line_total: subtotal,
      line_tax_total: tax,
      kitchen_state: 'served',
      batch_id: eventId,
      batch_sent_at: now,
      line_kind: 'time',
      rental_session_id: session.id,
      tax_code_fixed: 'PAJAK_HIBURAN',
      tax_rate_fixed: fixedRateOf(bp),
      tax_amount_fixed: tax,
      time_service_minor: service,
      rental_detail,
    }),
  );
  changeOrder(call, order, LINES_CHANGED);
  return lines.map(({ id }) => id);
}
