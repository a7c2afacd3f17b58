/*
 * Runs the course sheet against a started till server and its database, then against a bare
 * enrolment with no rows behind it. The first case follows a click from the sheet to the stored
 * row, where January goes from owed to skipped. The second looks only at which months are offered
 * and how they are named.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { courseEnrolments, courseOf, coursePayments } from '../../server/src/courses/rows';
import { aCustomer, aPlan } from '../../server/src/membership/gym.fixture';
import { openShop } from '../session/shop.fixture';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { CourseSheet } from './CourseSheet';

const server = await startTillServer();

test('a month that nobody came can still be taken off, and what is paid isn’t all that a dearer course costs', async () => {
  const { shop } = await openShop(server, { vertical: 'service' });
  const { db, outlet } = shop;
  const courses = ['Calistung', 'Bahasa Inggris'].map((name) => {
    const { id } = aPlan(db, { billing: 'monthly_due' });
    return { id, name_localized: { 'id-ID': name } } as unknown as CatalogItem;
  });
  const adi = aCustomer(db, 'Adi');
  const row = db.insert(courseEnrolments, {
    outlet_id: outlet.id,
    course_item_id: courses[0]!.id,
    participant_customer_id: adi,
    payer_customer_id: adi,
    joined_on: '2027-01-02',
    first_month: '2027-01',
    stop_month: null,
    skipped_months: [],
  });
  // February gets paid and January does not, so on 3 February January is the month that can be
  // taken off.
  const paid = { enrolment_id: row.id, order_id: adi, order_item_id: null, amount_minor: 300_000 };
  db.insert(coursePayments, { ...paid, month: '2027-02', paid_on: '2027-02-01' });
  const onChanged = vi.fn();
  renderInTill(
    <CourseSheet
      enrolment={courseOf(db, row)}
      groups={[]}
      courses={courses}
      owed={['2027-01']}
      today="2027-02-03"
      onChanged={onChanged}
      onClose={() => {}}
    />,
  );
  screen.getByText(/tagih selisihnya lewat “Di luar katalog”/);
  fireEvent.click(screen.getByRole('button', { name: 'Januari' }));
  // The click is stored through the server, so the row is read only once onChanged has been
  // called; sooner, the list could still be empty.
  await waitFor(() => expect(onChanged).toHaveBeenCalled());
  expect(db.get(courseEnrolments, row.id).skipped_months).toEqual(['2027-01']);
});

test('who was away for a year sees which April is off', () => {
  const skipped_months = ['2026-04', '2027-03'];
  const enrolment = { first_month: '2026-01', stop_month: null, skipped_months, payments: [] };
  renderInTill(
    <CourseSheet
      enrolment={enrolment as unknown as CourseEnrolment}
      groups={[]}
      courses={[]}
      owed={[]}
      today="2027-04-07"
      onChanged={() => {}}
      onClose={() => {}}
    />,
  );
  // A plain string must match the whole name, and getByRole throws unless exactly one button fits.
  // Two Aprils are on offer, the skipped one of 2026 and the current one of 2027, so both carry
  // their year; March and May go without.
  for (const name of ['April 2026', 'Maret', 'April 2027', 'Mei']) screen.getByRole('button', { name });
});
