/*
 * Turns a visit and its payment plan into the entries that are sent: one payment for what goes
 * home, and for each ordered part an open tab with its deposits. The tenders are first shared out
 * among the bills, then a nota number is drawn for each ordered part, and only then are the
 * entries built. Shares, numbers and roundings are matched to the ordered parts by position, so
 * all these lists have to keep the order of visit.ahead. Ids are made during the build, so calling
 * this twice gives two different visits; to send again, reuse the same VisitWrite.
 */
import type { VisitPayment } from '@meradin/domain/preorder/visitFigures';
import { formatNota } from '@meradin/domain/titipan/notaNumber';
import type { Tender } from '@meradin/wire/bills/bills';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { DisplayError } from '../../api/http/apiError';
import { apiErrorCode } from '../../api/http/errors';
import type { EntryOf } from '../../api/outbox/queue/entry';
import { queuedTender } from '../../api/payment/queuedTender';
import type { StoppedOrder } from '../../api/preorder/stoppedVisits';
import type { Nota } from '../../api/titipan/notaNumbers';
import { newClientEventId, newLocalOrderId } from '../../api/write/clientEventId';
import { newWrite } from '../../api/write/newWrite';
import type { Cart } from '../../cart/cart';
import { currentLang, translate } from '../../i18n/translate';
import { amountOf } from '../../payment/tenders';
import { getStaffSession } from '../../session/staffSession';
import { billLines, localIdOf } from '../../submit/billLines';
import { buildOpenTabBody } from '../../submit/openTabBody';
import { type PaymentWrite, paymentWriteOf } from '../../submit/paymentWrite';
import type { PaidCart } from '../../submit/saleBody';
import { drawNota, notaScopeOf } from '../../titipan/intake/saveDropOff';
import { endOfDay } from '../board/dayText';
import { outletOffset } from '../cart/newMark';
import { USUAL_TERMS } from '../terms/preorderTerms';
import type { OrderedPart, Visit } from './visitOf';
import { whoOrders } from './whoOrders';

/** One thing that is ordered, and the money that is taken for it now: one entry for each way to pay. */
export interface OrderedWrite extends StoppedOrder {
  deposits?: readonly EntryOf<'partialPayment'>[];
}

/** All that a visit sends, with its ids and numbers: made once, so that every further press sends the same. */
export interface VisitWrite {
  outletId: string;
  /** They leave the stored cart as soon as something of it is booked. */
  lineIds: readonly string[];
  /**
   * Absent where nothing goes home now.
   */
  sale?: PaymentWrite;
  ahead: readonly OrderedWrite[];
}

export async function visitWriteOf(about: {
  cart: Cart;
  visit: Visit;
  /** What is taken for each, rounded where it is cash. */
  plan: Pick<VisitPayment, 'sale' | 'parts' | 'rounded'>;
  tenders: readonly Tender[];
  outlet: Outlet;
  settings: TitipanSettings | null;
  terms: PaidCart['terms'];
}): Promise<VisitWrite> {
  const { cart, visit, plan, tenders, outlet, settings } = about;
  // The sale stands first if there is one, so it's the first to be paid from the tenders.
  const shares = shareOut(tenders, [...(plan.sale === null ? [] : [plan.sale]), ...plan.parts]);
  // Taking the sale's share off the front is what makes shares[at] belong to visit.ahead[at]
  // below.
  const saleTenders = plan.sale === null ? undefined : shares.shift()!;
  const count = visit.ahead.length + (visit.sale ? 1 : 0);
  // Ties the bills of one visit together: a sale with two orders is three bills with one id. A
  // single bill goes without.
  const visitId = count > 1 ? { visit_id: newClientEventId() } : {};
  const notas: Nota[] = [];
  // Drawn one after the other, before any entry is built. If a number can't be had, this throws
  // and there is no half-made write.
  for (const _ of visit.ahead) notas.push(await nextNumber(outlet.id));
  const write: VisitWrite = {
    outletId: outlet.id,
    lineIds: cart.order.map(localIdOf),
    ahead: visit.ahead.map((part, at) =>
      orderedWrite(part, {
        cart,
        outlet,
        settings,
        visitId,
        nota: notas[at]!,
        tenders: shares[at]!,
        rounded: plan.rounded[at]!,
      }),
    ),
  };
  if (!visit.sale || !saleTenders) return write;
  const totals = { ...visit.sale.totals, totalRounded: plan.sale! };
  // A sale for which nothing is due has no share of any tender, so it's paid with 0 in cash
  // instead of an empty list.
  const sale = await paymentWriteOf({
    cart: visit.sale.cart,
    totals,
    outlet,
    terms: about.terms,
    tenders: saleTenders.length > 0 ? saleTenders : [{ method: 'cash', amount: 0 }],
  });
  // The id has to be in the body before the entry is handed out. An entry of another kind goes
  // without it.
  if (sale.entry.kind === 'sale') Object.assign(sale.entry.body, visitId);
  return { ...write, sale };
}

/**
 * Which tender pays what. Cash comes last, since the sums were rounded for it in that order. What was handed over stands
 * on the last piece of each, with the change that goes back.
 */
function shareOut(tenders: readonly Tender[], amounts: readonly number[]): Tender[][] {
  // With 70 by card and 50 in cash for two bills of 60, the card pays the first and 10 of the
  // second, and the cash pays the other 50.
  const shares: Tender[][] = amounts.map(() => []);
  const open = [...amounts];
  const isCash = ({ method }: Tender) => method === 'cash';
  for (const tender of [...tenders.filter((each) => !isCash(each)), ...tenders.filter(isCash)]) {
    const { tendered_amount, change_amount = 0, ...way } = tender;
    let left = tender.amount;
    for (let at = 0; left > 0 && at < open.length; at += 1) {
      const amount = Math.min(left, open[at]!);
      // Nothing is due on this bill, or it's already covered. A bill that is paid at pickup thus
      // ends up with an empty list.
      if (amount <= 0) continue;
      left -= amount;
      open[at]! -= amount;
      // Only the piece that uses up the tender carries the change. For 120 in cash, given as 150,
      // on two bills of 60, the first piece is a plain 60 and the second says 90 given and 30
      // back.
      const given = tendered_amount &&
        left === 0 && { tendered_amount: amount + change_amount, change_amount };
      shares[at]!.push({ ...way, amount, ...given });
    }
  }
  return shares;
}

/** Numbers are drawn here, so that they stand on paper without a connection. */
async function nextNumber(outletId: string): Promise<Nota> {
  const scope = notaScopeOf(outletId);
  try {
    if (scope) return await drawNota(scope);
  } catch (error) {
    // Only the lack of a letter becomes a message for the cashier, the same one as for a missing
    // scope. Other errors go on unchanged.
    if (apiErrorCode(error) !== 'titipan_no_letter') throw error;
  }
  throw new DisplayError(translate('preorderVisit.noLetter', currentLang() ?? 'ID'));
}

interface About {
  cart: Cart;
  outlet: Outlet;
  settings: TitipanSettings | null;
  visitId: { visit_id?: string };
  nota: Nota;
  tenders: readonly Tender[];
  /**
   * What rounding adds to this bill, or takes off it when negative.
   */
  rounded: number;
}

/** An address that somebody has typed all the same isn't lost. */
function bringTo({ orderType, delivery: { recipient, phone, address } }: Cart): { notes?: string } {
  // Blank fields are dropped first, so that no stray commas stand between the others.
  const who = [recipient, phone, address].map((text) => text.trim()).filter(Boolean);
  if (orderType !== 'delivery' || who.length === 0) return {};
  const text = translate('preorderVisit.bringTo', currentLang() ?? 'ID', { who: who.join(', ') });
  return { notes: text.slice(0, 500) };
}

function orderedWrite(part: OrderedPart, about: About): OrderedWrite {
  const { cart, outlet, nota, tenders, rounded } = about;
  // The payment is compared with the rounded bill. For 32.530 rounded by -30, a payment of 32.500
  // counts as paid in full; against the unrounded bill it would pass for a deposit.
  const bill = part.bill + rounded;
  const { name, phone } = whoOrders(cart);
  const prefix = about.settings?.nota_prefix ?? USUAL_TERMS.nota_prefix;
  const notaNumber = formatNota(prefix, nota.letter, nota.seq);
  const amount = amountOf(tenders);
  // One write for both the entry and its body, so that the two carry the same id and time.
  const write = newWrite();
  // There is a scope by now, since nextNumber has drawn this part's number with it and throws
  // without one.
  const deviceId = notaScopeOf(outlet.id)!.deviceId;
  // The server hasn't numbered the order yet, so the deposits below point to it by this local id.
  const localOrderId = newLocalOrderId();
  const open: EntryOf<'openTab'> = {
    kind: 'openTab',
    ...write,
    notaNumber,
    kitchenRound: false,
    localOrderId,
    localOrderNumber: notaNumber,
    body: {
      ...buildOpenTabBody(part.cart, outlet, billLines(part.cart.order, part.totals)),
      client_event_id: write.clientEventId,
      client_created_at: write.clientCreatedAt,
      ...about.visitId,
      fulfillment_type: 'pickup',
      customer_name: name.trim(),
      bill_total_minor: bill,
      titipan: {
        kind: 'preorder',
        device_id: deviceId,
        nota_letter: nota.letter,
        nota_seq: nota.seq,
        ...(prefix && { nota_prefix: prefix }),
        customer_name: name.trim(),
        customer_phone: phone.trim(),
        bags: 1,
        ready_at: endOfDay(part.mark.readyDate, outletOffset()),
        ...bringTo(cart),
        ...(rounded !== 0 && { rounded_minor: rounded }),
        pay_timing: amount <= 0 ? 'pickup' : amount < bill ? 'deposit' : 'now',
        ...(amount > 0 && { dp_agreed_minor: amount }),
      },
    },
  };
  // Each tender becomes an entry with an id of its own. Without tenders the list is empty and the
  // tab stands alone.
  const deposits = tenders.map(
    (tender): EntryOf<'partialPayment'> => ({
      kind: 'partialPayment',
      ...newWrite(),
      orderId: localOrderId,
      notaNumber,
      preorder: true,
      deviceId,
      ...queuedTender(tender),
      actorUserId: getStaffSession()?.staffId ?? '',
    }),
  );
  return { open, title: part.title, readyDate: part.mark.readyDate, deposits };
}
