/*
 * Works out what guests still owe to the minimum spend of their units, and what their play comes
 * to with that added. minimumOnBill collects time, prepaid worth and earlier payments for each
 * unit, adds the food on the bill, and lets the domain rules find the gap. Units of the same bill
 * that have stopped take part in the sum, but get no lines in the result. The totals for display
 * build on it and catch what pricing throws, whereas minimumOnBill itself lets errors through.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { fixedRateOf } from '@meradin/domain/rental/bill/fixedRate';
import {
  prepaidWorth,
  rentalMinimumLines,
  secondsForMinimum,
} from '@meradin/domain/rental/bill/minimumLines';
import type { OrderLine } from '@meradin/wire/bills/orders';
import { findActiveTab } from '../../api/bills/tabsCache';
import type { ActiveTab } from '../../api/bills/tabsView';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { RentalSession } from '../../api/rental/rentalBoard';
import type { QueuedTimeLine } from '../../api/rental/writes';
import { draftsOf, emptyCart } from '../../cart/cart';
import { getCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { getCatalog } from '../../catalog/useCatalog';
import { cartOfTab } from '../../submit/cartOfTab';
import { sessionNow } from '../board/sessionAlarm';
import { priceInPlay, priceNow } from '../session/reading';
import { getRentalView } from '../session/rentalStore';
import { priceAtStop, timeDue, timeOnBill } from '../session/timeLines';

/** What guests who stop now would still owe to the minimum of their units, by what stands on their bill. */
export function minimumOnBill(
  sessions: readonly RentalSession[],
  atOf: (session: RentalSession) => number,
): (QueuedTimeLine & { sessionId: string })[] {
  // Without a minimum on any of the sessions asked about, nothing has to be priced.
  if (!sessions.some(({ record }) => record.terms.minSpend)) return [];
  const before = stoppedBeside(sessions);
  // The sessions are taken to share one bill, since only the order of the first is looked up.
  const [first] = sessions;
  const bill = first?.order_id ? findActiveTab(first.order_id) : null;
  const played = [...before, ...sessions].map((session) => {
    const { terms, snapshot } = session.record;
    // A stopped unit counts up to its stop, which stoppedBeside has checked for null; the others
    // up to the moment the caller chooses.
    const at = before.includes(session) ? session.stopped_at! : atOf(session);
    const onBill = timeOnBill(session, at).filter(isPlayed);
    // sumOf reads line_total, so the unit price of each time line is put in its place.
    const left = sumOf(onBill.map((line) => ({ ...line, line_total: line.unit_price })));
    const apart = (bill?.paid_apart ?? []).filter((line) => line.rental_session_id === session.id);
    // Time paid apart still counts as time. Minimum lines paid apart are kept out of it and go
    // into paid below, or they would count twice.
    const time = sumOf(apart.filter((line) => isPlayed(line) && !isMinimum(line)));
    const price = priceAtStop(session, at).deviceResult;
    return {
      id: session.id,
      minSpend: terms.minSpend,
      activeSeconds: secondsForMinimum(price),
      timeNet: left.net + time.net,
      timeTax: left.tax + time.tax,
      prepaidNet: prepaidWorth(price),
      pajakHiburanBp: snapshot.pajakHiburanBp,
      paid: sumOf(apart.filter(isMinimum)),
    };
  });
  // Food goes in once for the whole bill, so all its units have to be worked out together. Only
  // then are the stopped ones dropped from the answer.
  const owed = rentalMinimumLines(played, foodOn(bill));
  const asked = owed.filter(({ sessionId }) => sessions.some(({ id }) => id === sessionId));
  return asked.map(({ sessionId, bp, net, tax }) => ({
    sessionId,
    name: 'Minimum belanja',
    unit_price: net,
    tax_rate_fixed: fixedRateOf(bp),
    tax_amount_fixed: tax,
    rental_detail: { minimum: true },
  }));
}

/** The same as a sum with taxes; 0 where only the server can say it. */
function minimumDue(sessions: readonly RentalSession[], nowSec: number): number {
  try {
    const owed = minimumOnBill(sessions, (session) => sessionNow(session, nowSec));
    // Net and tax are added for each line: 10000 with a tax of 1000 comes to 11000.
    return addAmounts(owed.map(({ unit_price, tax_amount_fixed }) => unit_price + tax_amount_fixed));
  } catch {
    return 0;
  }
}

/** What guests who share a bill would pay for their play if they stopped now; null where only the server can say it. */
export function playedTotal(sessions: readonly RentalSession[], nowSec: number): number | null {
  try {
    const times = sessions.map((session) =>
      timeDue(session, priceInPlay(session, sessionNow(session, nowSec))),
    );
    // Times of 30000 and 20000 with 15000 owed to the minimum give 65000. A time that can't be
    // priced makes the whole total null, while a minimum that can't counts as 0.
    return addAmounts([...times, minimumDue(sessions, nowSec)]);
  } catch {
    return null;
  }
}

/** The same for one whose play is over. */
export function stoppedTotal(session: RentalSession, at: number): number | null {
  try {
    return timeDue(session, priceNow(session, at, false)) + minimumDue([session], at);
  } catch {
    return null;
  }
}

/** What guests ate went towards the minimum of these already. */
function stoppedBeside([first, ...others]: readonly RentalSession[]): RentalSession[] {
  // Without an order there is no bill that other units could share.
  if (!first?.order_id) return [];
  // Both sides are resolved before they are compared, so that different ids of the same order
  // still match.
  const orderId = resolveOrderId(first.order_id);
  return getRentalView(first.outlet_id).sessions.filter(
    (session) =>
      session.status === 'stopped' &&
      !session.unbilled &&
      session.stopped_at !== null &&
      session.order_id !== null &&
      resolveOrderId(session.order_id) === orderId &&
      ![first, ...others].some(({ id }) => id === session.id),
  );
}

const isMinimum = ({ rental_detail }: OrderLine): boolean => rental_detail?.['minimum'] === true;

/** A discount is theirs: what it takes off isn't asked for again. */
const isPlayed = ({ line_kind }: { line_kind?: string | undefined }): boolean => line_kind !== 'time_adjust';

/**
 * Lines without a fixed tax count as 0 tax.
 */
const sumOf = (lines: readonly Pick<OrderLine, 'line_total' | 'tax_amount_fixed'>[]) => ({
  net: addAmounts(lines.map(({ line_total }) => line_total)),
  tax: addAmounts(lines.map(({ tax_amount_fixed = 0 }) => tax_amount_fixed)),
});

/** Also what guests had who have paid and gone, and what they order now. */
function foodOn(bill: ActiveTab | null): { net: number; tax: number } {
  if (!bill) return { net: 0, tax: 0 };
  const present = getCart();
  // Drafts count only if the cart is open on this very bill; those of another order have nothing
  // to do with it.
  const drafts = resolveOrderId(present.orderId ?? '') === bill.id ? draftsOf(present) : [];
  const all = { ...bill, lines: [...bill.lines, ...(bill.paid_apart ?? [])] };
  const cart = {
    ...emptyCart,
    ...cartOfTab(all, 'id-ID', getCatalog().knownItemsById),
    discount: null,
    tip: 0,
  };
  // A line without a kind counts as an item. Time lines and rental fines are left out, since only
  // what was ordered goes towards the minimum here.
  const order = [...cart.order, ...drafts].filter(
    ({ lineKind, rentalFine }) => (lineKind ?? 'item') === 'item' && !rentalFine,
  );
  // The totals run over the filtered order, with the discount and tip of the cart cleared above,
  // so neither changes what the food counts for.
  const { subtotal, taxTotal } = getTotals({ ...cart, order });
  return { net: subtotal, tax: taxTotal };
}
