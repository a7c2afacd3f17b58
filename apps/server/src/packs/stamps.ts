import { addAmounts } from '@meradin/domain/money/amounts';
import { OUTLET_ROUNDING_STEP } from '@meradin/domain/money/cashRounding';
import { kartuStempelOn } from '@meradin/domain/outlet/serviceFeatures';
import { addMonths } from '@meradin/domain/schedule/calendarMonths';
import { heldThen } from '@meradin/domain/schedule/heldThen';
import { lineClassOf } from '@meradin/domain/service/lineClass';
import {
  inWholeCoins,
  stampCardStatus,
  stampRewardValue,
  stampsForVisit,
  stampsLapsed,
  USUAL_CARD,
} from '@meradin/domain/shift/stampCard';
import { Id, IdOf, Nullable, OneOf, Time } from '@meradin/wire/fields';
import { type StampCard, StampProgram } from '@meradin/wire/packs/stampCards';
import Type from 'typebox';
import { isStanding } from '../bills/lines.ts';
import {
  type OrderItemRow,
  type OrderRow,
  orderItems,
  type PaymentRow,
  payments,
  refunds,
} from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import { recordAudit } from '../core/audit.ts';
import { tenants } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import type { By } from '../customers/pointMoves.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { isFullyRefunded } from '../transactions/refundOf.ts';
import { isReturned } from './useSession.ts';

export const stampPrograms = table('stamp_programs', StampProgram);

/** The rules of the card until its owner changed them. */
const formerStampPrograms = table(
  'former_stamp_programs',
  Type.Object({ ...StampProgram.properties, until: Time }),
);

/** Each stamp that was given or taken. A card is their sum. */
export const stampMoves = table(
  'stamp_moves',
  Type.Object({
    id: Id,
    customer_id: IdOf('customers'),
    kind: OneOf(['visit', 'reward', 'returned', 'lapsed']),
    stamps: Type.Integer(),
    order_id: Nullable(IdOf('orders')),
    payment_id: Nullable(IdOf('payments')),
    at: Time,
  }),
  { indexes: [['customer_id', 'at'], ['order_id'], ['payment_id']] },
);

export const stampProgram = (db: Db): StampProgram =>
  db.first(stampPrograms, {}) ?? { id: db.tenantId!, ...USUAL_CARD };

/** What customers were told on a visit holds for it. */
const programThen = (db: Db, at: string): StampProgram =>
  heldThen(db.list(formerStampPrograms), at) ?? stampProgram(db);

export function changeProgram(
  db: Db,
  { id, ...before }: StampProgram,
  change: Partial<StampProgram>,
  until: string,
): StampProgram {
  db.insert(formerStampPrograms, { ...before, until });
  return db.update(stampPrograms, id, { ...change, version: before.version + 1 });
}

export const stampBalance = (db: Db, customer_id: string): number =>
  db.list(stampMoves, { customer_id }).reduce((sum, { stamps }) => sum + stamps, 0);

const lastVisit = (db: Db, customer_id: string): string | null =>
  db.list(stampMoves, { customer_id, kind: 'visit' }, { order: 'at' }).at(-1)?.at ?? null;

export function stampCardOf(db: Db, customer_id: string, now: string): StampCard {
  const program = programThen(db, now);
  const since = lastVisit(db, customer_id);
  const { expiry_months, stamps_required } = program;
  const sum = stampBalance(db, customer_id);
  const balance = sum > 0 && stampsLapsed(since, now, expiry_months) ? 0 : sum;
  const expires_at =
    since && expiry_months > 0 && balance > 0
      ? `${addMonths(since.slice(0, 10), expiry_months)}${since.slice(10)}`
      : null;
  return { program, status: stampCardStatus(balance, stamps_required), balance, expires_at };
}

/**
 * Pays a service with a full card. Out of a queue the customer has had it: the card goes below zero, and the counter
 * learns of it.
 */
export function redeemStamps(
  db: Db,
  order: OrderRow,
  payment: PaymentRow,
  { at, isPaid }: By & { isPaid: boolean },
): void {
  const customer = db.find(customers, order.customer_id);
  const card = customer && stampCardOf(db, customer.id, at);
  const most = card ? rewardWorth(db, order, card.program) : 0;
  if (!isPaid) {
    if (!customer || !card) refuse(422, 'stamp_card_missing');
    if (!card.status.ready) refuse(422, 'stamp_card_not_full', { left: card.status.left });
    if (payment.amount > most) refuse(422, 'stamp_reward_too_much', { most });
  } else if (!card?.status.ready || payment.amount > most) {
    const details = { amount: payment.amount, most, balance: card?.balance ?? 0 };
    recordAudit(db, { event_type: 'payment_method_off', order_id: order.id, details });
  }
  if (!customer || !card) return;
  db.insert(stampMoves, {
    customer_id: customer.id,
    kind: 'reward',
    stamps: -card.program.stamps_required,
    order_id: order.id,
    payment_id: payment.id,
    at,
  });
}

/** Also what nobody performs, but no package of sessions and no membership. */
function isServiceItem(db: Db, itemId: string): boolean {
  const item = db.find(items, itemId);
  return !!item && lineClassOf({ kind: item.kind, revenue_class: item.revenue_class }) === 'service';
}

/** What a card may pay of a bill. */
const servicesOf = (db: Db, { id }: OrderRow, { qualifying_item_ids }: StampProgram): OrderItemRow[] =>
  db
    .list(orderItems, { order_id: id })
    .filter((line) => isStanding(line) && isServiceItem(db, line.item_id))
    .filter(({ item_id }) => qualifying_item_ids.length === 0 || qualifying_item_ids.includes(item_id));

/** Of three toys on a line, it pays for one. */
const worthOf = ({ line_subtotal, line_discount = 0, line_tax_total = 0, quantity }: OrderItemRow): number =>
  (line_subtotal - line_discount + line_tax_total) / Math.max(1, quantity);

/** The service that a card has paid on a sold bill: the dearest one, or what was the dearest when it was asked for. */
export function stampedLine(db: Db, order: OrderRow): OrderItemRow | undefined {
  const reward = db.first(payments, { order_id: order.id, method: 'stamp_card_reward' });
  if (!reward) return undefined;
  const program = programThen(db, reward.processed_at);
  const services = servicesOf(db, order, program).sort((one, other) => worthOf(other) - worthOf(one));
  const paysFor = rewardFor(db, order, program);
  return services.find((line) => paysFor(line) === reward.amount) ?? services[0];
}

/** The dearest service of the bill, up to the cap. */
const rewardWorth = (db: Db, order: OrderRow, program: StampProgram): number =>
  Math.max(0, ...servicesOf(db, order, program).map(rewardFor(db, order, program)));

function rewardFor(
  db: Db,
  { outlet_id }: OrderRow,
  { reward_cap_minor }: StampProgram,
): (line: OrderItemRow) => number {
  const { rounding_strategy = 'none' } = db.get(outlets, outlet_id);
  const step = OUTLET_ROUNDING_STEP[rounding_strategy] || db.get(tenants, db.tenantId!).cash_rounding_step;
  return (line) => stampRewardValue(inWholeCoins(worthOf(line), step), reward_cap_minor);
}

function classOf(db: Db, itemId: string): string {
  const item = db.find(items, itemId);
  return item?.revenue_class ?? (item?.kind === 'service' ? 'service' : 'goods');
}

/** A reward that was paid back can be had another time. */
export function returnStamps(db: Db, orderId: string, { at }: By): void {
  const rows = db.list(payments, { order_id: orderId });
  for (const { id, amount } of rows.filter((row) => row.method === 'stamp_card_reward' && row.amount > 0)) {
    const back = -addAmounts(rows.filter((row) => row.returns_payment_id === id).map((row) => row.amount));
    const reward = db.first(stampMoves, { payment_id: id, kind: 'reward' });
    if (!reward || back < amount || db.first(stampMoves, { payment_id: id, kind: 'returned' })) continue;
    const { id: _, ...move } = reward;
    db.insert(stampMoves, { ...move, kind: 'returned', stamps: -reward.stamps, at });
  }
}

/** One for each visit that still stands, unless it was the free one. */
export function recountStamps({ db, now }: { db: Db; now: string }, order: OrderRow): void {
  const at = order.closed_at ?? now;
  const program = programThen(db, at);
  const { customer_id, outlet_id } = order;
  if (!customer_id || order.kind || !db.find(customers, customer_id)) return;
  const given = db
    .list(stampMoves, { order_id: order.id, kind: 'visit' })
    .reduce((sum, { stamps }) => sum + stamps, 0);
  // What was given goes back with its visit, also where there are no cards any more.
  if (given === 0 && !kartuStempelOn(db.get(outlets, outlet_id))) return;
  const returned = db.list(refunds, { order_id: order.id });
  const backOf = (id: string) =>
    returned
      .flatMap(({ lines }) => lines.filter((line) => line.order_item_id === id))
      .reduce((sum, { quantity }) => sum + Number(quantity), 0);
  const lines = db.list(orderItems, { order_id: order.id }).map((line) => ({
    cancelled:
      !isStanding(line) ||
      backOf(line.id) >= line.quantity ||
      (!!line.paket_use && isReturned(db, line.paket_use.client_event_id)),
    quantity: line.quantity,
    revenue_class: classOf(db, line.item_id),
    item_id: line.item_id,
  }));
  const usesReward = db.first(payments, { order_id: order.id, method: 'stamp_card_reward' }) !== undefined;
  const back = addAmounts(returned.map(({ amount }) => amount));
  const stands = order.status === 'closed' && (order.grand_total === 0 || !isFullyRefunded(order, returned));
  const due = stands ? stampsForVisit(lines, program.qualifying_item_ids, usesReward) : 0;
  // Money that goes back earns none, though the visit may have had none since there were no cards yet.
  if (due === given || (due > given && back > 0)) return;
  const lapsed = stampBalance(db, customer_id);
  if (due > 0 && lapsed > 0 && stampsLapsed(lastVisit(db, customer_id), at, program.expiry_months)) {
    db.insert(stampMoves, { customer_id, kind: 'lapsed', stamps: -lapsed, at });
  }
  db.insert(stampMoves, { customer_id, kind: 'visit', stamps: due - given, order_id: order.id, at });
}
