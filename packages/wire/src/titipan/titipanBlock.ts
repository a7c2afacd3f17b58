import Type, { type Static } from 'typebox';
import { LinePerson } from '../bills/serviceLine.ts';
import { Amount, IdOf, Money, Nullable, OneOf, OrNone, Time } from '../fields.ts';

/** Who works on the goods. The second one helps, or shares the work. */
export const TitipanWorkers = Type.Array(LinePerson, { maxItems: 2 });
export type TitipanWorkers = Static<typeof TitipanWorkers>;

/** When the customer pays. */
export const PayTiming = OneOf(['now', 'deposit', 'pickup']);
export type PayTiming = Static<typeof PayTiming>;

export const NotaLetter = Type.String({ pattern: '^[A-Z]{1,4}$' });
export const NotaSeq = Type.Integer({ minimum: 1, maximum: 99_999_999 });
export const MOST_BAGS = 99;

const told = Type.Object({
  bags: Type.Integer({ minimum: 1, maximum: MOST_BAGS }),
  ready_at: Time,
  notes: Type.Optional(Type.String({ maxLength: 500 })),
  pay_timing: PayTiming,
  /** What tells the thing apart, such as its number plate, and what it is. */
  ref_label: Type.Optional(Type.String({ maxLength: 60 })),
  item_desc: Type.Optional(Type.String({ maxLength: 200 })),
  /** Of preorders: the deposit that was agreed on. */
  dp_agreed_minor: Type.Optional(Amount),
  /** Moved in from a nota on paper, and the number of that. */
  pindahan: Type.Optional(Type.Boolean()),
  legacy_number: Type.Optional(Type.String({ maxLength: 40 })),
}).properties;

/** What is kept as the customer agreed to it. A field more begins in `told`: table, answer and till have it from there. */
export const Agreed = Type.Object({
  ...told,
  notes: Type.String(),
  ref_label: Nullable(Type.String()),
  item_desc: Nullable(Type.String()),
  legacy_number: Nullable(Type.String()),
});
export type Agreed = Static<typeof Agreed>;

/** What makes an opened order one of goods: left here to be worked on, or ordered to be fetched later. */
export const TitipanBlock = Type.Object({
  /** Missing for goods that were left here. */
  kind: Type.Optional(OneOf(['dropoff', 'preorder'])),
  device_id: IdOf('devices'),
  /** The number was drawn at the till, so that it stands on paper before the server hears of it. */
  nota_letter: NotaLetter,
  nota_seq: NotaSeq,
  nota_prefix: Type.Optional(Type.String({ maxLength: 10 })),
  customer_name: Type.String({ minLength: 1, maxLength: 200 }),
  /** As it was typed. */
  customer_phone: Type.Optional(Type.String({ maxLength: 60 })),
  customer_id: Type.Optional(OrNone(IdOf('customers'))),
  ...told,
  workers: Type.Optional(TitipanWorkers),
  /** Out of a queue: what was paid for it meanwhile, and comes right behind it. */
  follows_minor: Type.Optional(Amount),
  /** Of one that was paid in full: what no coin could pay of it, or was paid beyond it. */
  rounded_minor: Type.Optional(Money),
});
export type TitipanBlock = Static<typeof TitipanBlock>;
