/*
 * Fills the two most recently closed shifts of the sample shop with cash pay-outs, adds expenses
 * paid from the bank or by the owner, and sets up one recurring expense. The drawer part runs
 * through payOut, which inserts the movements, has the shift's sums worked out again and writes
 * them back to the shift. Shifts, users and expense categories are looked up here, not made, so
 * they have to exist before. A missing shift merely skips its part.
 */
import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { addDays } from '@meradin/domain/schedule/businessDay';
import type { MovementPurpose } from '@meradin/wire/shift/tillMovements';
import { users } from '../core/identity.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { receiptPhotos } from '../payment/receiptPhotos.ts';
import { expenseCategories } from '../shift/expenseCategories.ts';
import { expenses } from '../shift/expenses.ts';
import { recurringExpenses } from '../shift/recurringExpenses.ts';
import { shiftSums } from '../shift/shiftFigures.ts';
import { type ShiftRow, shifts, tillMovements } from '../shift/shiftRows.ts';
import type { SampleShop } from './sampleShop.ts';

const HOUR_MS = 3_600_000;

const category = (key: string) => expenseCategories.find((each) => each.key === key)!.id;
const cost = (key: string): MovementPurpose => ({ kind: 'expense', category_id: category(key) });

/**
 * Hours count from the opening of the shift and may be fractions: 1.2 is 72 minutes. A pay-out
 * without a purpose is one that nobody has explained yet.
 */
type PayOut = [hours: number, amount: number, reason: string, purpose?: MovementPurpose];

/** What the café has spent of late: some of it nobody has explained yet, one thing was typed twice. */
export function addSpending({ db, outlet, owner, now }: SampleShop): void {
  const [latest, before] = db.list(shifts, { outlet_id: outlet.id }, { order: '-closed_at', limit: 2 });
  const manager = db.first(users, { role: 'manager' })!;
  const dimas = db.first(users, { display_name: 'Dimas Aryo' })!;
  const advance = {
    kind: 'staff_advance',
    staff_user_id: dimas.id,
    person_name: dimas.display_name,
  } as const;
  if (before)
    payOut(before, [
      [1.5, 5_000, 'Parkir', cost('retribusi')],
      [3, 48_500, 'Sabun cuci piring, lap', cost('kebersihan')],
    ]);
  if (latest) {
    // The ids come back in the order of the list, so the second is the 10 kg of ice, which gets
    // the photo. A row put above it would move the photo to another pay-out.
    const [, ice] = payOut(latest, [
      [0.5, 20_000, 'Es batu'],
      [1, 25_000, 'es batu 10 kg'],
      [1.2, 75_000, 'Pak Udin, betulin keran wastafel'],
      [1.4, 60_000, 'Gas dan air galon', cost('gas_air')],
      [1.6, 5_000, 'Parkir', cost('retribusi')],
      [1.8, 100_000, 'Kasbon Dimas Aryo', advance],
    ]);
    db.insert(receiptPhotos, {
      till_movement_id: ice!,
      type: 'image/jpeg',
      content: readFileSync(join(import.meta.dirname, 'receiptPhoto.jpg')),
    });
    const paid_at = at(latest, 1.5);
    // `more` is spread last, so it can replace the bank and the manager, as for the coffee beans,
    // or add the fields of a voided entry.
    const paid = (amount_minor: number, key: string, note: string, more: object = {}) =>
      db.insert(expenses, {
        client_event_id: randomUUID(),
        outlet_id: outlet.id,
        category: key,
        category_id: category(key),
        amount_minor,
        note,
        payment_source: 'bank',
        actor_user_id: manager.id,
        paid_at,
        created_at: paid_at,
        ...more,
      });
    paid(250_000, 'listrik', 'Token PLN');
    const undone = { voided_at: paid_at, voided_by_user_id: manager.id, void_reason: 'Tercatat dua kali' };
    paid(250_000, 'listrik', 'Token PLN', undone);
    paid(420_000, 'bahan', 'Biji kopi 2 kg', { payment_source: 'owner', actor_user_id: owner.id });
  }

  const today = businessDate(outlet, now);
  const due = (name: string, amount_minor: number, key: string, ago: number, every_n_days: number) => {
    // For the water this is yesterday, with a step of seven days.
    const starts_on = addDays(today, -ago);
    const schedules = [{ starts_on, effective_from: starts_on, freq: 'every_n_days' as const, every_n_days }];
    const about = { name, amount_minor, category_id: category(key), amount_varies: false };
    db.insert(recurringExpenses, { outlet_id: outlet.id, payment_source: 'drawer', schedules, ...about });
  };
  due('Air galon', 60_000, 'gas_air', 1, 7);

  /** Gives their ids. The drawer was counted without this cash, and the report says so. */
  function payOut(shift: ShiftRow, all: PayOut[]): string[] {
    const ids = all.map(
      ([hours, amount, reason, purpose]) =>
        db.insert(tillMovements, {
          shift_id: shift.id,
          type: 'pay_out',
          amount,
          reason,
          purpose,
          actor_user_id: shift.cashier_user_id,
          created_at: at(shift, hours),
        }).id,
    );
    // Has to follow the inserts, so that the new pay-outs are in the sums.
    const { figures, expected_cash } = shiftSums(db, shift);
    // What the expected cash fell by is taken off the count as well, so the difference between
    // them stays as it was. Expected 1,000,000 and counted 998,000 become 946,500 and 944,500
    // after pay-outs of 53,500: still 2,000 short.
    const paid = (shift.expected_cash ?? 0) - expected_cash;
    const counted_cash = shift.counted_cash === null ? null : shift.counted_cash - paid;
    db.update(shifts, shift.id, { figures, expected_cash, counted_cash });
    return ids;
  }
}

const at = ({ opened_at }: ShiftRow, hours: number) =>
  new Date(Date.parse(opened_at) + hours * HOUR_MS).toISOString();
