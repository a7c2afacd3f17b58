import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { courseEnrolments } from '../../../server/src/courses/rows';
import { aCustomer, aPlan } from '../../../server/src/membership/gym.fixture';
import { outlets } from '../../../server/src/outlet/outlets';
import { refreshCourses } from '../../api/courses/courses';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { getCart, swapCart } from '../../cart/cartStore';
import { refreshCatalog } from '../../catalog/catalogStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { TillSheets } from '../TillSheets';
import { askBeforePay } from './beforePay';

const server = await startTillServer();

test.each([
  ['each month once', 1, ['Alya'], ['Januari', 'Februari', 'Maret']],
  ['three months with each fee', 3, ['Alya'], ['Januari', 'April']],
  ['for each child from its first month on', 1, ['Alya', 'Bima', 'Alya'], ['Januari', 'Januari', 'Februari']],
])('who pays a course several times at once pays %s', async (_, per, children, months) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-05T12:00:00+07:00') });
  const { shop, person } = await openShop(server);
  const { db } = shop;
  const outlet = db.update(outlets, shop.outlet.id, { vertical: 'service', modules: ['member_bulanan'] });
  const course = aPlan(db, { billing: 'monthly_due', due_day: 10, spp_months: per }, 400_000);
  const payer = aCustomer(db, 'Ibu Rina');
  for (const name of new Set(children)) {
    db.insert(courseEnrolments, {
      outlet_id: outlet.id,
      course_item_id: course.id,
      participant_customer_id: aCustomer(db, name),
      payer_customer_id: payer,
      joined_on: '2027-01-02',
      first_month: '2027-01',
      stop_month: null,
      skipped_months: [],
    });
  }
  await signInWith(person, '1234');
  await saveCachedOutlets([outlet]);
  await refreshCatalog();
  await refreshCourses(outlet.id);
  const order = months.map((_, at) => aCartLine({ id: `fee-${at}`, itemId: course.id }));
  swapCart({ customer: { id: payer, name: 'Ibu Rina' }, order });
  renderInTill(<TillSheets />);
  const pay = vi.fn(() => void askBeforePay(getCart(), pay));
  pay();
  for (const [at, month] of months.entries()) {
    await waitFor(() => expect(pay).toHaveBeenCalledTimes(at + 1));
    if (children.length > 1) {
      await screen.findByRole('button', { name: 'Pilih peserta' });
      fireEvent.click(screen.getByRole('button', { name: `${children[at]} (Ibu Rina)` }));
    }
    fireEvent.click(await screen.findByRole('button', { name: `Untuk ${month}` }));
  }
});
