import { addAmounts } from '@meradin/domain/money/amounts';
import { formatNota } from '@meradin/domain/titipan/notaNumber';
import type { Tender } from '@meradin/wire/bills/bills';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { DisplayError } from '../../api/http/apiError';
import { apiErrorCode } from '../../api/http/errors';
import type { EntryOf } from '../../api/outbox/queue/entry';
import type { StoppedOrder } from '../../api/preorder/stoppedVisits';
import type { Nota } from '../../api/titipan/notaNumbers';
import { newClientEventId, newLocalOrderId } from '../../api/write/clientEventId';
import { newWrite } from '../../api/write/newWrite';
import type { Cart } from '../../cart/cart';
import { currentLang, translate } from '../../i18n/translate';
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

/** One thing that is ordered, and the money that is taken for it now. */
export interface OrderedWrite extends StoppedOrder {
  deposit?: EntryOf<'partialPayment'>;
}

/** All that a visit sends, with its ids and numbers: made once, so that every further press sends the same. */
export interface VisitWrite {
  outletId: string;
  /** They leave the stored cart as soon as something of it is booked. */
  lineIds: readonly string[];
  sale?: PaymentWrite;
  saleTender?: Tender;
  ahead: readonly OrderedWrite[];
}

export async function visitWriteOf(about: {
  cart: Cart;
  visit: Visit;
  /** What is taken for each, rounded where it is cash. */
  plan: { sale: number | null; parts: readonly number[] };
  tender: Tender;
  outlet: Outlet;
  settings: TitipanSettings | null;
  terms: PaidCart['terms'];
}): Promise<VisitWrite> {
  const { cart, visit, plan, tender, outlet, settings } = about;
  const shares = shareOut(tender, [...(plan.sale === null ? [] : [plan.sale]), ...plan.parts]);
  const saleTender = plan.sale === null ? undefined : shares.shift();
  const count = visit.ahead.length + (visit.sale ? 1 : 0);
  const visitId = count > 1 ? { visit_id: newClientEventId() } : {};
  const notas: Nota[] = [];
  for (const _ of visit.ahead) notas.push(await nextNumber(outlet.id));
  const write: VisitWrite = {
    outletId: outlet.id,
    lineIds: cart.order.map(localIdOf),
    ahead: visit.ahead.map((part, at) =>
      orderedWrite(part, { cart, outlet, settings, visitId, nota: notas[at]!, tender: shares[at]! }),
    ),
  };
  if (!visit.sale || !saleTender) return write;
  const totals = { ...visit.sale.totals, totalRounded: saleTender.amount };
  const sale = await paymentWriteOf({
    ...{ cart: visit.sale.cart, totals, outlet, terms: about.terms },
    tenders: [saleTender],
  });
  if (sale.entry.kind === 'sale') Object.assign(sale.entry.body, visitId);
  return { ...write, sale, saleTender };
}

/** What was handed over in cash stands on the last payment, with the change that goes back. */
function shareOut(
  { tendered_amount, change_amount: _, ...way }: Tender,
  amounts: readonly number[],
): Tender[] {
  const last = amounts.findLastIndex((amount) => amount > 0);
  const others = addAmounts(amounts.filter((_, at) => at !== last));
  return amounts.map((amount, at) => {
    if (at !== last || !tendered_amount) return { ...way, amount };
    const given = tendered_amount - others;
    return { ...way, amount, tendered_amount: given, change_amount: given - amount };
  });
}

/** Numbers are drawn here, so that they stand on paper without a connection. */
async function nextNumber(outletId: string): Promise<Nota> {
  const scope = notaScopeOf(outletId);
  try {
    if (scope) return await drawNota(scope);
  } catch (error) {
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
  tender: Tender;
}

function orderedWrite(part: OrderedPart, about: About): OrderedWrite {
  const { cart, outlet, nota, tender } = about;
  const { name, phone } = whoOrders(cart);
  const prefix = about.settings?.nota_prefix ?? USUAL_TERMS.nota_prefix;
  const notaNumber = formatNota(prefix, nota.letter, nota.seq);
  const { amount } = tender;
  const write = newWrite();
  const deviceId = notaScopeOf(outlet.id)!.deviceId;
  const localOrderId = newLocalOrderId();
  const open: EntryOf<'openTab'> = {
    ...{
      kind: 'openTab',
      ...write,
      notaNumber,
      kitchenRound: false,
      localOrderId,
      localOrderNumber: notaNumber,
    },
    body: {
      ...buildOpenTabBody(part.cart, outlet, billLines(part.cart.order, part.totals)),
      ...{ client_event_id: write.clientEventId, client_created_at: write.clientCreatedAt, ...about.visitId },
      ...{ fulfillment_type: 'pickup', customer_name: name.trim(), bill_total_minor: part.bill },
      titipan: {
        ...{ kind: 'preorder', device_id: deviceId, nota_letter: nota.letter, nota_seq: nota.seq },
        ...(prefix && { nota_prefix: prefix }),
        ...{ customer_name: name.trim(), customer_phone: phone.trim(), bags: 1 },
        ready_at: endOfDay(part.mark.readyDate, outletOffset()),
        pay_timing: amount <= 0 ? 'pickup' : amount < part.bill ? 'deposit' : 'now',
        ...(amount > 0 && { dp_agreed_minor: amount }),
      },
    },
  };
  const ordered = { open, title: part.title, readyDate: part.mark.readyDate };
  if (amount <= 0) return ordered;
  const { method, tendered_amount, custom_method_id, custom_method_name } = tender;
  const deposit: EntryOf<'partialPayment'> = {
    ...{ kind: 'partialPayment', ...newWrite(), orderId: localOrderId, notaNumber, preorder: true, deviceId },
    ...{ amountMinor: amount, paymentMethod: method, actorUserId: getStaffSession()?.staffId ?? '' },
    ...(custom_method_id && { customMethodId: custom_method_id, customMethodName: custom_method_name }),
    ...(tendered_amount && { tenderedAmountMinor: tendered_amount }),
  };
  return { ...ordered, deposit };
}
