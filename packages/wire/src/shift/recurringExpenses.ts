import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, LooseId, Nullable, OneOf } from '../fields.ts';

const Day = Type.String({ format: 'date' });

/** Ties a pay-out to the date on which a recurring expense fell due. */
export const RecurringLink = Type.Object({ template_id: IdOf('recurring_expenses'), due_date: Day });
export type RecurringLink = Static<typeof RecurringLink>;

/** What `recurringDueDates` of the domain reads. */
export const RecurringSchedule = Type.Object({
  starts_on: Day,
  ends_on: Type.Optional(Nullable(Day)),
  freq: OneOf(['monthly', 'weekly', 'every_n_days']),
  day_of_month: Type.Optional(Nullable(Type.Integer())),
  weekday: Type.Optional(Nullable(Type.Integer())),
  every_n_days: Type.Optional(Nullable(Type.Integer())),
  effective_from: Day,
});

/** Spent again and again, such as on water or rent. */
export const RecurringExpense = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  name: Type.String(),
  category_id: LooseId,
  amount_minor: Amount,
  /** The amount is only an estimate. */
  amount_varies: Type.Boolean(),
  payment_source: OneOf(['drawer', 'cash_outside', 'bank', 'owner']),
  schedules: Type.Array(RecurringSchedule),
  /** What fell due before `until` is still owed as it was then. */
  earlier_amounts: Type.Optional(Type.Array(Type.Object({ until: Day, amount_minor: Amount }))),
});
export type RecurringExpense = Static<typeof RecurringExpense>;

const { outlet_id, name: _name, schedules, ...about } = RecurringExpense.properties;
const planned = {
  category_id: about.category_id,
  amount_minor: about.amount_minor,
  amount_varies: about.amount_varies,
  payment_source: about.payment_source,
  name: Type.String({ minLength: 1, maxLength: 80, pattern: '\\S' }),
};

export const NewRecurringExpense = Type.Object({
  client_event_id: EventId,
  outlet_id,
  ...planned,
  schedule: RecurringSchedule,
});
export type NewRecurringExpense = Static<typeof NewRecurringExpense>;

/** A schedule that is given counts from its `effective_from`: what fell due before stays due. */
export const RecurringExpenseChange = Type.Partial(
  Type.Object({
    client_event_id: EventId,
    ...planned,
    schedule: RecurringSchedule,
    /** The last day on which it may fall due. */
    ends_on: Day,
  }),
);
export type RecurringExpenseChange = Static<typeof RecurringExpenseChange>;

export const RecurringExpenseList = Type.Object({ expenses: Type.Array(RecurringExpense) });

export const RecurringDue = Type.Object({
  ...RecurringLink.properties,
  name: Type.String(),
  category_id: LooseId,
  amount_minor: Amount,
  amount_varies: Type.Boolean(),
  payment_source: RecurringExpense.properties.payment_source,
});
export type RecurringDue = Static<typeof RecurringDue>;

export const RecurringDueQuery = Type.Object({ outlet_id: IdOf('outlets') });

/** The oldest first. */
export const RecurringDueList = Type.Object({ due: Type.Array(RecurringDue) });
export type RecurringDueList = Static<typeof RecurringDueList>;
