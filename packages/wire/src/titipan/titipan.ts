import Type, { type Static } from 'typebox';
import { PaymentGap, Settlement, Tender } from '../bills/bills.ts';
import { MemberStand } from '../customers/points.ts';
import { Amount, EventId, IdOf, OneOf, Time } from '../fields.ts';
import { Kept } from '../session/otp.ts';
import { RefundTender } from '../transactions/orderReversals.ts';
import { AddedWork, AskedWork, BagGrams, Repriced } from './addedWork.ts';
import { MOST_BAGS, NotaLetter, TitipanWorkers } from './titipanBlock.ts';
import { TitipanEstimate, TitipanIssueKind } from './titipanRow.ts';

/** What every write about goods left with the business says of itself. */
export const Written = {
  client_event_id: EventId,
  queued: Type.Optional(Type.Boolean()),
  device_id: Type.Optional(IdOf('devices')),
  client_created_at: Type.Optional(Time),
  device_sent_at_ms: Type.Optional(Type.Number()),
};

/** The row that a person had before them when they changed it. An older one is refused with 409 "titipan_changed". */
const MadeOn = Type.Optional(Time);

export const MoveTitipan = Type.Object({
  ...Written,
  to: OneOf(['started', 'ready']),
  /** Somebody has said that it was ready, and it isn't: the only step back. */
  not_ready: Type.Optional(Type.Boolean()),
  people: Type.Optional(TitipanWorkers),
});
export type MoveTitipan = Static<typeof MoveTitipan>;

export const TitipanPickup = Type.Object({
  ...Written,
  /** How many bags leave now. */
  bags: Type.Integer({ minimum: 1, maximum: 10_000 }),
});
export type TitipanPickup = Static<typeof TitipanPickup>;

const Reference = Type.Optional(Type.String({ maxLength: 100 }));

/** What becomes of money that was paid beyond the bill. */
export const HandBack = Type.Object({
  /** "kept": the shop owes it to the customer. */
  method: OneOf(['kept', 'cash', 'manual_transfer']),
  reference: Reference,
});
export type HandBack = Static<typeof HandBack>;

export const CollectTitipan = Type.Object({
  ...Written,
  payment: Tender,
  payments: Type.Optional(Type.Array(Tender)),
  bon: Settlement.bon,
  voucher_code: Settlement.voucher_code,
  hand_back: Type.Optional(HandBack),
  /** What the customer was told that they get back. */
  hand_back_minor: Type.Optional(Amount),
  cashier_user_id: Settlement.cashier_user_id,
});
export type CollectTitipan = Static<typeof CollectTitipan>;

export const CollectedTitipan = Type.Object({
  order_number: Type.String(),
  /** Someone else had handed the goods over before: what was paid now was paid twice. */
  already_collected: Type.Boolean(),
  /** That money is in the books all the same, and its customer's until somebody gives it back. */
  is_owed_back: Type.Optional(Type.Boolean()),
  ...PaymentGap,
  ...MemberStand.properties,
});
export type CollectedTitipan = Static<typeof CollectedTitipan>;

const Changed = {
  client_event_id: EventId,
  device_id: Type.Optional(IdOf('devices')),
  made_on: MadeOn,
};

export const EditTitipan = Type.Object({
  ...Changed,
  reason: Type.String({ minLength: 1, maxLength: 200 }),
  added: Type.Optional(Type.Array(AddedWork, { maxItems: 100 })),
  removed_line_ids: Type.Optional(Type.Array(IdOf('order_items'), { maxItems: 1000 })),
  /** Lines that weigh something else now, or have one more bag. */
  reweighed: Type.Optional(
    Type.Array(Type.Object({ line_id: IdOf('order_items'), bag_grams: BagGrams }), { maxItems: 100 }),
  ),
  repriced: Type.Optional(Repriced),
  bags: Type.Optional(Type.Integer({ minimum: 1, maximum: MOST_BAGS })),
  ready_at: Type.Optional(Time),
  /** Whose goods they are, and where they are told of them. */
  customer_name: Type.Optional(Type.String({ minLength: 1, maxLength: 100 })),
  customer_phone: Type.Optional(Type.String({ maxLength: 30 })),
});
export type EditTitipan = Static<typeof EditTitipan>;

export const ReportIssue = Type.Object({
  ...Changed,
  kind: TitipanIssueKind,
  note: Type.String({ maxLength: 500 }),
  compensation_minor: Amount,
});
export type ReportIssue = Static<typeof ReportIssue>;

/** What was to be made good was mistyped, or isn't wanted any more: the problem itself stays on record. */
export const TakeCutBack = Type.Object(Changed);
export type TakeCutBack = Static<typeof TakeCutBack>;

/** What an order comes to after a change. */
export const RepricedTitipan = Type.Object({ grand_total_minor: Amount });

/** Asks the customer to agree to a price before somebody works on it. */
export const NewEstimate = Type.Object({
  client_event_id: EventId,
  ...AskedWork.properties,
  /** "shop": the customer stands here and agrees. */
  how: OneOf(['send', 'shop']),
});
export type NewEstimate = Static<typeof NewEstimate>;

const Sent = { whatsapp: OneOf(['queued', 'none']), ...Kept };
export const MadeEstimate = Type.Object({
  /** False where one waits for an answer, or has it: then it is that one. */
  created: Type.Boolean(),
  estimate: TitipanEstimate,
  ...Sent,
});
export type MadeEstimate = Static<typeof MadeEstimate>;

export const ResentEstimate = Type.Object({ estimate: TitipanEstimate, ...Sent });
export type ResentEstimate = Static<typeof ResentEstimate>;

export const CancelTitipan = Type.Object({
  ...Changed,
  reason: Type.String({ minLength: 1, maxLength: 200 }),
  reason_code: Type.Optional(Type.String({ maxLength: 60 })),
  /** Before service charge and taxes. */
  fee_minor: Amount,
  /** Of a fee above what was paid. */
  payment: Type.Optional(Type.Object({ method: OneOf(['cash']), amount: Amount })),
  hand_back: Type.Optional(Type.Object({ method: OneOf(['cash', 'manual_transfer']), reference: Reference })),
  /** Whose materials are used up. */
  waste_line_ids: Type.Optional(Type.Array(IdOf('order_items'), { maxItems: 1000 })),
});
export type CancelTitipan = Static<typeof CancelTitipan>;

export const CancelledTitipan = Type.Object({
  hand_back: Type.Optional(Type.Object({ amount: Amount })),
  change_due_minor: Type.Optional(Amount),
  waste: Type.Optional(
    Type.Array(
      Type.Object({
        parts: Type.Array(Type.Object({ item_variant_id: Type.String(), quantity: Type.String() })),
        cost_minor: Type.Optional(Amount),
      }),
    ),
  ),
});
export type CancelledTitipan = Static<typeof CancelledTitipan>;

export const CloseUnclaimed = Type.Object(Changed);
export type CloseUnclaimed = Static<typeof CloseUnclaimed>;

/** They were called handed over, or their order called off, and they are still in the shop. */
export const HereAgain = Type.Object({ client_event_id: EventId, device_id: Type.Optional(IdOf('devices')) });
export type HereAgain = Static<typeof HereAgain>;

export const GoodsHereAgain = Type.Object({
  /** The order that stands for them now. */
  order_id: IdOf('orders'),
  /** What was paid with the end, and is its payer's. */
  hand_back_minor: Amount,
  cash_hand_over_minor: Amount,
  /** By which ways that goes back: much of it is in nobody's drawer. */
  tenders: Type.Array(RefundTender),
  /** Went to somebody with the end, and is booked as here again. */
  ask_back_minor: Amount,
  /** Went back in a shift before, and counts as paid no longer. */
  returned_minor: Amount,
});
export type GoodsHereAgain = Static<typeof GoodsHereAgain>;

export const ReturnOverpaid = Type.Object({
  client_event_id: EventId,
  device_id: Type.Optional(IdOf('devices')),
  method: OneOf(['cash', 'manual_transfer']),
  reference: Reference,
  /** What the customer was told. More may be owed by now. */
  amount_minor: Type.Optional(Amount),
});
export type ReturnOverpaid = Static<typeof ReturnOverpaid>;

/** By which a till numbers what it takes in, also without a connection. No other till of the business has it. */
export const NotaLetterOf = Type.Object({
  letter: NotaLetter,
  /** The highest number that the server knows under it: a till that lost its memory goes on from there. */
  last_seq: Type.Integer({ minimum: 0 }),
});
export type NotaLetterOf = Static<typeof NotaLetterOf>;
