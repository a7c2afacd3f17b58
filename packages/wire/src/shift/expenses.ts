import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, LooseId, OneOf, OrNone, Time } from '../fields.ts';
import { RecurringLink } from './recurringExpenses.ts';
import { MovementPurpose, Undone } from './tillMovements.ts';

const { staff_user_id, service_staff_id, person_name } = MovementPurpose.properties;

/** Money that the business spent, from the drawer or from elsewhere. */
export const Expense = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  category: Type.String(),
  category_id: Type.Optional(LooseId),
  /** The supplier's bill that it paid: then it is no cost, since the goods are one when they are sold. */
  supplier_invoice_id: Type.Optional(IdOf('supplier_invoices')),
  amount_minor: Amount,
  note: Type.String(),
  /** "advance": wages that were kept back for what this person had taken in advance. */
  payment_source: OneOf(['drawer', 'cash_outside', 'bank', 'owner', 'advance']),
  staff_user_id,
  service_staff_id,
  person_name,
  /** The write that paid the rest of those wages: without it, nothing was kept back of them. */
  kept_from: Type.Optional(EventId),
  actor_user_id: IdOf('users'),
  paid_at: Time,
  created_at: Time,
  client_event_id: EventId,
  device_id: Type.Optional(IdOf('devices')),
  /** What had fallen due. */
  recurring: Type.Optional(RecurringLink),
  ...Undone,
});
export type Expense = Static<typeof Expense>;

export const NewExpense = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  category: Type.String({ minLength: 1, maxLength: 60 }),
  category_id: Type.Optional(LooseId),
  supplier_invoice_id: Type.Optional(IdOf('supplier_invoices')),
  amount_minor: Type.Integer({ minimum: 1, maximum: 1e12 }),
  note: Type.String({ maxLength: 2000 }),
  payment_source: Expense.properties.payment_source,
  staff_user_id,
  service_staff_id,
  person_name,
  kept_from: Expense.properties.kept_from,
  actor_user_id: OrNone(IdOf('users')),
  paid_at: Type.Optional(Time),
  device_id: Type.Optional(IdOf('devices')),
  recurring: Expense.properties.recurring,
});
export type NewExpense = Static<typeof NewExpense>;

export const VoidExpense = Type.Object({
  client_event_id: EventId,
  reason: Type.String({ minLength: 3, maxLength: 200 }),
});
export type VoidExpense = Static<typeof VoidExpense>;

/** What money is spent on. */
export const ExpenseCategory = Type.Object({
  id: Id,
  key: Type.String(),
  /** The business's own name for it; "" for the usual one. */
  label: Type.String(),
  archived_at: Type.Optional(Time),
});
export type ExpenseCategory = Static<typeof ExpenseCategory>;

export const ExpenseCategoryList = Type.Object({ categories: Type.Array(ExpenseCategory) });
export type ExpenseCategoryList = Static<typeof ExpenseCategoryList>;
