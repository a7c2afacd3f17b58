import Type, { type Static } from 'typebox';
import { BillFigures } from '../bills/bills.ts';
import { BillDiscount } from '../bills/reductions.ts';
import { Amount, Id, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { PreorderFields } from '../preorder/preorderFacts.ts';
import { AskedWork } from './addedWork.ts';
import { Agreed, TitipanWorkers } from './titipanBlock.ts';

/** Open are the first three. */
export const TitipanStatus = OneOf(['received', 'started', 'ready', 'collected', 'cancelled']);
export type TitipanStatus = Static<typeof TitipanStatus>;

export const TitipanIssueKind = OneOf(['rusak', 'luntur', 'hilang', 'susut', 'lainnya']);
export type TitipanIssueKind = Static<typeof TitipanIssueKind>;

export const TitipanIssue = Type.Object({
  kind: TitipanIssueKind,
  note: Type.String(),
  compensation_minor: Amount,
  created_at: Time,
});
export type TitipanIssue = Static<typeof TitipanIssue>;

/** A price that the customer was asked to agree to. */
export const TitipanEstimate = Type.Object({
  id: Id,
  state: OneOf(['sent', 'approved', 'rejected', 'expired']),
  total_minor: Amount,
  /** The customer has agreed behind their link, while nobody of the shop was there. */
  is_by_customer: Type.Optional(Type.Boolean()),
  /** While it waits for an answer, for whoever has to change it. */
  asked: Type.Optional(AskedWork),
  expires_at: Time,
  url: Type.String(),
  sent_count: Type.Integer(),
  last_sent_at: Time,
});
export type TitipanEstimate = Static<typeof TitipanEstimate>;

const Names = Type.Record(Type.String(), Type.String());

export const TitipanLine = Type.Object({
  id: Id,
  /** "" for something that no catalog has. */
  item_id: Type.String(),
  variant_id: Type.Optional(Type.String()),
  name: Type.Union([Names, Type.String()]),
  /** Decimal text. */
  quantity: Type.String(),
  measured_grams: Nullable(Type.Integer()),
  /** At least what the item costs anyway. */
  charged_grams: Nullable(Type.Integer()),
  bag_grams: Type.Optional(Type.Array(Type.Integer())),
  price_minor: Type.Optional(Money),
  unit_price_minor: Type.Optional(Money),
  line_subtotal: Money,
  /** Taken off this very line. */
  off_minor: Type.Optional(Amount),
  /** Which charges of its day it bears; missing where that is as usual. */
  charges: Type.Optional(
    Type.Object({ taxes: Type.Array(Type.String()), held: Type.Boolean(), service: Type.Boolean() }),
  ),
  /** A discount that was promised before doesn't follow it. */
  is_later: Type.Optional(Type.Boolean()),
  options: Type.Optional(Type.Array(Names)),
  revenue_class: Type.Optional(OneOf(['goods', 'service'])),
  /** Other numbers of it that were ordered before, and what they cost. */
  once: Type.Optional(Type.Array(Type.Object({ quantity: Type.Number(), price_minor: Money }))),
  /** A session that the customer has bought ahead pays for it. */
  uses_session: Type.Optional(Type.Boolean()),
  /** For whoever works on it; it stands on the paper, too. */
  note: Type.Optional(Type.String()),
  /** Which pieces are kept for the customer. */
  serial_nos: Type.Optional(Type.Array(Type.String())),
});
export type TitipanLine = Static<typeof TitipanLine>;

/** Goods left here or ordered, with all that the tills show and print of them. */
export const TitipanRow = Type.Object({
  order_id: IdOf('orders'),
  outlet_id: IdOf('outlets'),
  nota_prefix: Type.String(),
  nota_letter: Type.String(),
  nota_seq: Type.Integer(),
  nota_number: Type.String(),
  /** Another order has the same number without the dot and counter behind it. */
  nota_duplicate: Type.Boolean(),
  device_id: Nullable(IdOf('devices')),
  customer_id: Nullable(IdOf('customers')),
  customer_name: Type.String(),
  customer_phone_e164: Nullable(Type.String()),
  /** Wants no more messages. */
  customer_stopped: Type.Optional(Type.Boolean()),
  ...Agreed.properties,
  bags_collected: Type.Optional(Type.Integer()),
  status: TitipanStatus,
  people: Type.Optional(TitipanWorkers),
  created_at: Time,
  status_changed_at: Time,
  /** Each change names the one that it was made on. */
  updated_at: Time,
  final_notice_sent_at: Type.Optional(Time),
  // The rules of the day on which it was taken in.
  ppn_bp: Type.Integer(),
  prices_hold_tax: Type.Optional(Type.Boolean()),
  pb1_bp: Type.Integer(),
  ppn_bm_bp: Type.Integer(),
  service_charge_bp: Type.Integer(),
  stacked_pb1_bp: Type.Integer(),
  ppn_on_service_charge: Nullable(Type.Boolean()),
  rounding_step: Type.Integer(),
  rounding_direction: Type.Optional(Type.String()),
  cancel_fee_kind: Type.Optional(OneOf(['fixed', 'percent'])),
  cancel_fee_value: Type.Optional(Type.Integer()),
  /** After so many days of waiting a manager may close it. Missing where nothing was said when it came in. */
  unclaimed_days: Type.Optional(Type.Integer()),
  grand_total_minor: Amount,
  paid_minor: Amount,
  /** Of that, what its customer still owes: it was fetched on account. */
  on_account_minor: Type.Optional(Amount),
  /** What went back of that since the goods were fetched. */
  refunded_minor: Type.Optional(Amount),
  /** Still to be paid, less what is on its way. Below zero when the customer has paid more. */
  balance_minor: Money,
  paid_cash_minor: Type.Optional(Amount),
  /** Was paid at a till that hasn't sent it yet. */
  awaited_minor: Type.Optional(Amount),
  /** What the shop keeps for the customer, who paid too much. */
  overpaid_kept_minor: Amount,
  overpaid_returned_at: Nullable(Time),
  bill: Type.Object({
    ...Type.Pick(BillFigures, ['subtotal', 'tax_total', 'discount_total', 'service_charge_total']).properties,
    ...Type.Pick(BillFigures, ['rounding_adjustment', 'grand_total']).properties,
    compensation_total: Type.Optional(Amount),
    /** What people took off the whole order, as they typed it, or by which rule it follows the prices. */
    typed_off: Type.Optional(Amount),
    off_rule: BillDiscount.properties.rule,
  }),
  lines: Type.Array(TitipanLine),
  issues: Type.Optional(Type.Array(Type.Object({ id: Type.Optional(Id), ...TitipanIssue.properties }))),
  estimate: Type.Optional(TitipanEstimate),
  ...Type.Partial(PreorderFields).properties,
});
export type TitipanRow = Static<typeof TitipanRow>;

export const TitipanBoardQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  /** Missing for goods that were left here. */
  board: Type.Optional(OneOf(['dropoff', 'preorder'])),
  /** Several with commas in between. Without it: all that are open, and the last ones that were handed over. */
  status: Type.Optional(Type.String({ maxLength: 100 })),
  overpaid: Type.Optional(Type.Literal('1')),
  /** Also the last ones that were called off: perhaps they weren't. */
  called_off: Type.Optional(Type.Literal('1')),
  q: Type.Optional(Type.String({ maxLength: 100 })),
  limit: Type.Optional(Type.Integer({ minimum: 0, maximum: 10_000 })),
});
export const TitipanBoard = Type.Object({ titipan: Type.Array(TitipanRow) });
export type TitipanBoard = Static<typeof TitipanBoard>;
