import { addDays } from '@meradin/domain/schedule/businessDay';
import { heldThen } from '@meradin/domain/schedule/heldThen';
import {
  recurringDueDates,
  recurringPayoutSettles,
  recurringValid,
} from '@meradin/domain/schedule/recurring';
import {
  NewRecurringExpense,
  type RecurringDue,
  RecurringDueList,
  RecurringDueQuery,
  RecurringExpense,
  RecurringExpenseChange,
  RecurringExpenseList,
  type RecurringLink,
} from '@meradin/wire/shift/recurringExpenses';
import type { NewTillMovement } from '@meradin/wire/shift/tillMovements';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { isExpenseCategory } from './expenseCategories.ts';
import type { ShiftRow } from './shiftRows.ts';

export const recurringExpenses = table('recurring_expenses', RecurringExpense, { indexes: [['outlet_id']] });

const PLANNERS: Callers = { can: 'expense.plan.manage' };

/** What nobody has paid by then was paid some other way. */
const DAYS_LATE = 30;
/** So early a pay-out still settles a date. */
const DAYS_EARLY = 7;

export const recurringExpenseRoutes = resource('recurring_expenses', (route) => {
  route.get(
    '/v1/pengeluaran/recurring/due',
    { who: { canWithPin: 'cash.pay_out' }, query: RecurringDueQuery, answer: RecurringDueList },
    ({ db, query, now }) => {
      const today = todayAt(db, query.outlet_id, now);
      return { due: unpaidDues(db, query.outlet_id, today).filter(({ due_date }) => due_date <= today) };
    },
  );

  route.get(
    '/v1/pengeluaran/recurring',
    { who: PLANNERS, query: RecurringDueQuery, answer: RecurringExpenseList },
    ({ db, query }) => ({ expenses: db.list(recurringExpenses, { outlet_id: query.outlet_id }) }),
  );

  route.post(
    '/v1/pengeluaran/recurring',
    { who: PLANNERS, body: NewRecurringExpense, answer: RecurringExpense },
    ({ db, body }) => {
      const { client_event_id: _id, schedule, ...about } = body;
      refuseNonsense(schedule);
      refuseUnknownCategory(about.category_id);
      return db.insert(recurringExpenses, { ...about, schedules: [schedule] });
    },
  );

  route.patch(
    '/v1/pengeluaran/recurring/:recurring_expense_id',
    { who: PLANNERS, body: RecurringExpenseChange, answer: RecurringExpense },
    ({ db, params, body, now }) => {
      const { client_event_id: _id, schedule, ends_on, ...change } = body;
      const before = db.get(recurringExpenses, params.recurring_expense_id);
      if (schedule) refuseNonsense(schedule);
      if (change.category_id) refuseUnknownCategory(change.category_id);
      // What was to begin later, or on the same day, never does.
      const from = schedule?.effective_from ?? '';
      const earlier = before.schedules.filter(({ effective_from }) => effective_from < from);
      const until = schedule?.effective_from ?? todayAt(db, before.outlet_id, now);
      return db.update(recurringExpenses, before.id, {
        ...change,
        earlier_amounts: earlierAmounts(before, change.amount_minor, until),
        ...(schedule && { schedules: [...earlier, schedule] }),
        ...(ends_on && { schedules: endedOn(before.schedules, ends_on) }),
      });
    },
  );
});

type Schedule = NewRecurringExpense['schedule'];

/** What fell due until then stays due. */
const endedOn = (schedules: readonly Schedule[], ends_on: string): Schedule[] =>
  schedules
    .filter(({ effective_from, starts_on }) => effective_from <= ends_on && starts_on <= ends_on)
    .map((schedule, at, { length }) => (at === length - 1 ? { ...schedule, ends_on } : schedule));

/** A new amount counts like a new schedule: what falls due before it begins stays as it was. */
function earlierAmounts(
  { earlier_amounts = [], amount_minor }: RecurringExpense,
  next: number | undefined,
  until: string,
): NonNullable<RecurringExpense['earlier_amounts']> {
  if (next === undefined || next === amount_minor) return earlier_amounts;
  // What was to begin later, or on the same day, never does.
  const before = heldThen(earlier_amounts, addDays(until, -1))?.amount_minor ?? amount_minor;
  return [...earlier_amounts.filter((each) => each.until < until), { until, amount_minor: before }];
}

function refuseUnknownCategory(category: string): void {
  if (!isExpenseCategory(category)) refuse(404, 'not_found');
}

function refuseNonsense(schedule: Schedule): void {
  if (!recurringValid(schedule)) refuse(422, 'recurring_schedule_invalid');
}

const todayAt = (db: Db, outletId: string, now: string) => businessDate(db.get(outlets, outletId), now);

function unpaidDues(db: Db, outlet_id: string, today: string): RecurringDue[] {
  const paid = new Set(
    db
      .select<{ link: string }>(
        `SELECT (recurring ->> 'template_id') || (recurring ->> 'due_date') AS link FROM till_movements
        WHERE recurring IS NOT NULL AND voided_at IS NULL
        UNION ALL SELECT (recurring ->> 'template_id') || (recurring ->> 'due_date') FROM expenses
        WHERE recurring IS NOT NULL AND voided_at IS NULL`,
      )
      .map(({ link }) => link),
  );
  return db
    .list(recurringExpenses, { outlet_id })
    .flatMap(({ id: template_id, schedules, earlier_amounts = [], outlet_id: _, ...about }) =>
      recurringDueDates(schedules, addDays(today, -DAYS_LATE), addDays(today, DAYS_EARLY)).map(
        (due_date) => ({
          template_id,
          due_date,
          ...about,
          amount_minor: heldThen(earlier_amounts, due_date)?.amount_minor ?? about.amount_minor,
        }),
      ),
    )
    .filter(({ template_id, due_date }) => !paid.has(template_id + due_date))
    .sort((a, b) => a.due_date.localeCompare(b.due_date) || a.name.localeCompare(b.name));
}

/** The due date that a pay-out or an expense settles; undefined where it is paid already or was for something else. */
export function linkToBook(
  db: Db,
  { outlet_id }: Pick<ShiftRow, 'outlet_id'>,
  { recurring, purpose }: Pick<NewTillMovement, 'recurring' | 'purpose'>,
  paidAt: string,
): RecurringLink | undefined {
  if (!recurring || purpose?.kind !== 'expense') return undefined;
  const { template_id, due_date } = recurring;
  const day = todayAt(db, outlet_id, paidAt);
  const due = unpaidDues(db, outlet_id, day).find(
    (each) => each.template_id === template_id && each.due_date === due_date,
  );
  const fits = due?.category_id === purpose.category_id && recurringPayoutSettles(due_date, day);
  return fits ? { template_id, due_date } : undefined;
}
