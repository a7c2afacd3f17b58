import Type, { type Static } from 'typebox';
import { Id, IdOf, Money, Nullable, OneOf, Time } from '../fields.ts';
import { BusinessDate } from './serviceStaff.ts';

const Count = Type.Number();

/** What somebody has done of one kind. */
export const WorkOfPerson = Type.Object({
  name: Type.String(),
  kind: Type.String(),
  count: Count,
  commission: Type.Optional(Money),
});

/** What somebody did and earned. Amounts of commission are missing for whoever may not see them. */
export const PersonSums = Type.Object({
  id: Id,
  name: Type.String(),
  services: Count,
  goods: Count,
  /** What was paid for their work. Two who share a line are each credited with all of it. */
  sales_minor: Money,
  commission: Type.Optional(Money),
  tips: Money,
  paket_sold: Type.Optional(Count),
  member_sold: Type.Optional(Count),
  work: Type.Array(WorkOfPerson),
});
export type PersonSums = Static<typeof PersonSums>;

export const StaffSummary = Type.Object({
  people: Type.Array(PersonSums),
  /** Services that nobody did, as far as the till was told. */
  unassigned: Type.Object({ lines: Type.Integer(), total: Money }),
  unassigned_tips: Type.Object({ count: Type.Integer(), total: Money }),
  commission: Type.Object({
    /** Whoever asks may see it. */
    shown: Type.Boolean(),
    /** The outlet has said who earns what. */
    configured: Type.Boolean(),
  }),
});
export type StaffSummary = Static<typeof StaffSummary>;

export const StaffLine = Type.Object({
  order_id: IdOf('orders'),
  order_item_id: Nullable(IdOf('order_items')),
  order_number: Type.String(),
  closed_at: Time,
  name: Type.String(),
  kind: OneOf(['service', 'goods', 'paket', 'member', 'tip']),
  qty: Count,
  amount: Money,
  people: Type.Array(
    Type.Object({
      staff_id: IdOf('service_staff'),
      name: Type.String(),
      kind: OneOf(['utama', 'asisten']),
      commission: Type.Optional(Money),
    }),
  ),
});
export type StaffLine = Static<typeof StaffLine>;

export const StaffSummaryQuery = Type.Object({
  outlet_id: IdOf('outlets'),
  from: BusinessDate,
  to: BusinessDate,
  detail: Type.Optional(OneOf(['lines'])),
});
export const StaffSummaryReport = Type.Object({
  ...StaffSummary.properties,
  lines: Type.Optional(Type.Array(StaffLine)),
});
export type StaffSummaryReport = Static<typeof StaffSummaryReport>;
