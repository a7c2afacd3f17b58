/*
 * Makes up four weeks of closed and paid games, one cashier shift a day. For each rental unit it
 * walks through the evening, opens a game with addGame, bills its time with billGame, closes the
 * order and books a payment on the shift. The shift is opened first, since payments need its id,
 * and closed last, since its sums come from them.
 */
import { randomUUID } from 'node:crypto';
import { orderItems, orders, payments } from '../../bills/rows.ts';
import { figuresOfBill, priceBill, workOut } from '../../bills/workedOut.ts';
import { users } from '../../core/identity.ts';
import { rentalConfigOf } from '../../rental/configStore.ts';
import { shiftSums } from '../../shift/shiftFigures.ts';
import { shifts } from '../../shift/shiftRows.ts';
import { DAY_MS, dice, HOUR_MS, isWeekend, midnightOf } from '../pastDays.ts';
import type { SampleShop } from '../sampleShop.ts';
import { addGame, billGame } from './tonight.ts';

const DAYS = 28;
const MINUTE = 60;
const GUESTS = ['Bang Ucok', 'Reza', 'Mas Bagas', 'Pak Darmawan', 'Keluarga Hartono', 'Sinta', 'Kevin'];

/** What the hall has rented out lately: little in the afternoon, nearly everything on a Saturday evening. */
export function addPastGames(shop: SampleShop): void {
  const roll = dice(1987);
  // Runs from 28 days ago up to yesterday; today belongs to addTonight.
  for (let ago = DAYS; ago > 0; ago--) addDay(shop, midnightOf(shop.now) - ago * DAY_MS, roll);
}

function addDay(shop: SampleShop, midnight: number, roll: (sides: number) => number): void {
  const { db, outlet } = shop;
  // Hours may be broken or pass 24: at(24.5) is half an hour into the next day.
  const at = (hours: number) => new Date(midnight + hours * HOUR_MS).toISOString();
  const cashiers = db.list(users, { role: 'cashier' });
  const cashier = cashiers[roll(cashiers.length)]!;
  const shift = db.insert(shifts, {
    outlet_id: outlet.id,
    device_id: randomUUID(),
    cashier_user_id: cashier.id,
    opening_float: 500_000,
    opened_at: at(13),
    cash_count_skipped: false,
    is_end_of_day: true,
  });
  const { units, packages } = rentalConfigOf(db);
  for (const [index, unit] of units.entries()) {
    // The first ones are those that guests see first.
    let hour = 14 + roll(2 + index);
    // The last start is at 20:19 and the longest game takes 150 minutes, so games end by 22:49,
    // before the shift closes.
    while (hour < 21) {
      const minutes = 45 + 15 * roll(8);
      const started_at = midnight / 1000 + (hour * 60 + roll(20)) * MINUTE;
      // addGame puts no dishes on the bill, so a package that includes some is passed over.
      const sold = packages.find(
        ({ kelas_id, kind, items }) => kelas_id === unit.kelas_id && kind !== 'ticket' && !items?.length,
      );
      const { order, session } = addGame(shop, {
        unit: unit.code,
        guest: GUESTS[roll(GUESTS.length)]!,
        packageName: roll(3) === 0 ? sold?.name : undefined,
        started_at,
        stopped_at: started_at + minutes * MINUTE,
        startedBy: cashiers[roll(cashiers.length)]!.id,
      });
      // Has to come before the lines are read, as it writes the time onto the bill.
      billGame(shop, session);
      const time = new Date(session.stopped_at! * 1000).toISOString();
      const lines = db.list(orderItems, { order_id: order.id });
      const { totals } = workOut(priceBill(db, order, lines), { discount_total: 0, tip_amount: 0 });
      // The order is read again, because the row from addGame is older than its time lines.
      const paid = db.update(orders, order.id, {
        ...figuresOfBill(db, db.get(orders, order.id)),
        taxes_by_code: Object.fromEntries(totals.taxByCode),
        status: 'closed',
        closed_at: time,
        updated_at: time,
        closed_by_event_id: randomUUID(),
        cashier_user_id: cashier.id,
      });
      db.insert(payments, {
        order_id: order.id,
        shift_id: shift.id,
        method: ['cash', 'qris', 'qris'][roll(3)]!,
        amount: paid.grand_total,
        user_id: cashier.id,
        deposit: false,
        processed_at: time,
      });
      // A game of 90 minutes counts as two hours; chance adds up to one more at weekends and up to
      // three on other days.
      hour += Math.ceil(minutes / 60) + roll(isWeekend(midnight) ? 2 : 4);
    }
  }
  const { figures, expected_cash } = shiftSums(db, shift);
  db.update(shifts, shift.id, {
    closed_at: at(24.5),
    closed_by_user_id: cashier.id,
    expected_cash,
    counted_cash: expected_cash,
    figures,
  });
}
