/*
 * Moves a wrongly ticked payment to the month that is still owed, through the sheet and the server
 * into the database. Two children of one payer have February paid, but only Citra still owes
 * January. The sheet shows both February payments behind one button, and choosing January there
 * must change Citra's and leave Dimas's alone.
 */
import { makeTaxContext } from '@meradin/domain/bill/taxContext';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { courseEnrolments, courseOf, coursePayments } from '../../server/src/courses/rows';
import { aCustomer, aPlan } from '../../server/src/membership/gym.fixture';
import { openShop } from '../session/shop.fixture';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { PaidMonths } from './PaidMonths';
import type { CourseFacts } from './payerBills';

const server = await startTillServer();

test('a month that was ticked by mistake counts for the one that is still owed, for that child alone', async () => {
  const { shop } = await openShop(server, { vertical: 'service' });
  const { db, outlet } = shop;
  const course = aPlan(db, { billing: 'monthly_due', due_day: 10 }, 300_000);
  const payer = aCustomer(db, 'Pak Eko');
  // Writes the enrolment and one payment for each given month, then reads it back through courseOf
  // so that the result carries those payments.
  const takesPart = (name: string, ...months: string[]): CourseEnrolment => {
    const row = db.insert(courseEnrolments, {
      outlet_id: outlet.id,
      course_item_id: course.id,
      participant_customer_id: aCustomer(db, name),
      payer_customer_id: payer,
      joined_on: '2027-01-02',
      first_month: '2027-01',
      stop_month: null,
      skipped_months: [],
    });
    for (const month of months) {
      // Every payment has the same order id and date, so the February ones of both children can
      // appear together under one button.
      const paid = { month, order_id: payer, order_item_id: null, amount_minor: 300_000 };
      db.insert(coursePayments, { ...paid, enrolment_id: row.id, paid_on: '2027-01-05' });
    }
    return courseOf(db, row);
  };
  const enrolments = [takesPart('Citra', '2027-02'), takesPart('Dimas', '2027-01', '2027-02')];
  const item = {
    ...course,
    name_localized: {},
    unit_price_minor: 300_000,
    member: { billing: 'monthly_due' },
  };
  const items = new Map([[course.id, item as unknown as CatalogItem]]);
  const taxes = makeTaxContext(items, { ppn_rate: '0' });
  // On 20 January the due day, the 10th, has passed, which leaves Citra with January open; Dimas
  // has paid both months.
  const facts: CourseFacts = {
    items,
    taxes,
    today: '2027-01-20',
    reminderDays: 0,
    locale: 'id-ID',
    pending: new Map(),
  };
  const reload = vi.fn();
  // The sheet takes single payments, each with its enrolment attached, so the months of all
  // children are flattened into one list.
  renderInTill(
    <PaidMonths
      payments={enrolments.flatMap((enrolment) => enrolment.payments.map((paid) => ({ ...paid, enrolment })))}
      courses={{ facts, reload }}
      mayAdjust
      showSale={() => {}}
    />,
  );
  fireEvent.click(screen.getByRole('button', { name: /Februari.*Citra dan Dimas/ }));
  // Dimas owes nothing that it could count for.
  fireEvent.click(await screen.findByRole('button', { name: 'Januari' }));
  await waitFor(() => expect(reload).toHaveBeenCalled());
  // Read from the database again, because the enrolments above were built before the change and
  // still hold the old months.
  const monthsOf = ({ id }: CourseEnrolment) =>
    db.list(coursePayments, { enrolment_id: id }, { order: 'month' }).map(({ month }) => month);
  // Citra's February has become January. Dimas keeps both of his months, since moving his February
  // would have paid January twice.
  expect(enrolments.map(monthsOf)).toEqual([['2027-01'], ['2027-01', '2027-02']]);
});
