/*
 * Plays one enrolment from choosing the payer to an answer that gets lost, in a sheet that is
 * rendered again with new facts on the way. The steps build on each other: the name Bima, typed
 * early, is still in the field when the fee is archived, restored and the enrolment sent. The
 * amount on the button tells at each step whether registration is counted in.
 */
import { makeTaxContext } from '@meradin/domain/bill/taxContext';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { courseEnrolments } from '../../server/src/courses/rows';
import { aCustomer, aPlan } from '../../server/src/membership/gym.fixture';
import { changeMemberSettings } from '../../server/src/membership/memberSettings';
import { refreshCustomersCache } from '../api/customers/followCustomers';
import { openShop } from '../session/shop.fixture';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { EnrolSheet } from './EnrolSheet';
import type { CourseFacts } from './payerBills';

const server = await startTillServer();

test('who enrols a child reads what the till asks for, and whoever has a course registers once', async () => {
  const { shop } = await openShop(server, { vertical: 'service' });
  const painting = aPlan(shop.db, { billing: 'monthly_due', due_day: 10 }, 400_000);
  const registration = aPlan(shop.db, {}, 100_000);
  changeMemberSettings(shop.db, shop.outlet.id, {
    expected_version: 0,
    kursus_registration_item_id: registration.id,
  });
  const payer_customer_id = aCustomer(shop.db, 'Ibu Rina', '+628120000117');
  const alya = { payer_customer_id, participant_name: 'Alya', stop_month: null } as CourseEnrolment;
  // Ibu Rina was written straight into the server's database, so the till's customers are
  // refreshed before the sheet searches for her.
  await refreshCustomersCache();
  const named = (id: string, name: string, unit_price_minor: number, member = {}) => {
    const item = { id, name_localized: { 'id-ID': name }, unit_price_minor, member, archived_at: null };
    return [id, { ...item, tax_inclusive: false } as unknown as CatalogItem] as const;
  };
  const items = new Map([
    named(painting.id, 'Melukis', 400_000, { billing: 'monthly_due', due_day: 10 }),
    named(registration.id, 'Pendaftaran', 100_000),
  ]);
  const today = new Date().toISOString().slice(0, 10);
  // Prices exclude tax, so at 11 percent the monthly fee of 400.000 becomes 444.000 and the
  // registration of 100.000 becomes 111.000, together 555.000.
  const taxes = makeTaxContext(items, { ppn_rate: '11' });
  const facts = { items, today, taxes } as unknown as CourseFacts;
  const onEnrolled = vi.fn();
  // Only the known items and the enrolments vary between renders; everything else stays the same,
  // so a changed amount comes from one of these two.
  const sheet = (known: CourseFacts['items'], everywhere = [alya]) => (
    <EnrolSheet
      outletId={shop.outlet.id}
      courses={{ facts: { ...facts, items: known }, groups: [], everywhere }}
      onEnrolled={onEnrolled}
      onClose={() => {}}
    />
  );
  const { rerender } = renderInTill(sheet(items));
  screen.getByRole('dialog', { name: 'Siapa yang membayar?' });
  fireEvent.change(screen.getByLabelText('Nama atau nomor HP'), { target: { value: 'rina' } });
  fireEvent.click(screen.getByRole('button', { name: 'Pilih Ibu Rina' }));
  await screen.findByText('Biaya pendaftaran');
  screen.getByRole('button', { name: /555\.000/ });
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama peserta' }), { target: { value: 'Alya' } });
  // Alya already has a course under this payer, so her registration falls away and 444.000 is
  // left. Bima is new and brings it back.
  screen.getByRole('button', { name: /444\.000/ });
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama peserta' }), { target: { value: 'Bima' } });
  screen.getByRole('button', { name: /555\.000/ });
  // Enrolled, and taken off again before the first month.
  const neverCame = { ...alya, participant_name: 'Bima', first_month: '2999-01', stop_month: '2999-01' };
  rerender(sheet(items, [alya, neverCame]));
  // An enrolment whose stop month equals its first month covers no month at all, so Bima still
  // pays for registration.
  screen.getByRole('button', { name: /555\.000/ });
  // The school takes the fee off its menu, and thinks better of it.
  const fee = { ...items.get(registration.id)!, archived_at: today };
  // The archived fee goes into a copy of the map, so that rendering with the untouched items
  // afterwards brings the fee back.
  rerender(sheet(new Map(items).set(registration.id, fee)));
  screen.getByRole('button', { name: /444\.000/ });
  rerender(sheet(items));
  // The answer gets lost, and the till hears by itself that Bima takes part now.
  server.fail(/kursus\/enrolments/, { dropAnswer: true }, { times: 1 });
  // Looked up afresh on each call, since the button may have changed or been replaced between
  // renders.
  const later = () => screen.getByRole('button', { name: 'Bayar nanti' });
  fireEvent.click(later());
  // Nobody chooses otherwise under the answer.
  expect(screen.getByRole<HTMLInputElement>('textbox', { name: 'Nama peserta' }).readOnly).toBe(true);
  await waitFor(() => expect(later().getAttribute('aria-disabled')).toBeNull());
  // The server has stored the enrolment although its answer was dropped. Its id goes into the next
  // render, as if the till had fetched the list by itself.
  const [bima] = shop.db.list(courseEnrolments);
  rerender(sheet(items, [alya, { ...alya, id: bima!.id, participant_name: 'Bima' }]));
  // With shouldAdvanceTime the faked clock still moves along with real time, so findByText can go
  // on polling while the test may also jump ahead.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  fireEvent.click(later());
  // Bima counts as enrolled by now, yet his registration was never billed, so the second tap must
  // still name its 111.000.
  const notBilled = /^Rp 111\.000 untuk pendaftaran belum ditagih/;
  await screen.findByText(notBilled);
  // Nobody is told again.
  act(() => vi.advanceTimersByTime(4000));
  screen.getByText(notBilled);
  expect(onEnrolled).toHaveBeenCalledOnce();
});
