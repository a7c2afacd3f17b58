/*
 * Checks that an outlet's `day_end_cutoff_time` starts from its business type, and follows a
 * change of type only while nothing has been sold and nobody has said anything about its hours.
 * Both tests share one server but open a new business for each case. They change the type through
 * the `type-setup` route and then read the stored row.
 */
import type { BusinessTypeSlug } from '@meradin/domain/outlet/businessType';
import { afterAll, expect, test } from 'vitest';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { outlets } from './outlets.ts';

const server = await startTestServer();
afterAll(() => server.close());

const dayEnd = ({ db, outlet }: TestBusiness) => db.get(outlets, outlet.id).day_end_cutoff_time;
const become = ({ owner, outlet }: TestBusiness, business_type: BusinessTypeSlug) =>
  owner.post(`/v1/outlets/${outlet.id}/type-setup`, { business_type });

test.each<[BusinessTypeSlug, string | undefined]>([
  ['nasgor_tenda', '02:00'],
  ['warkop_warmindo', '02:00'],
  ['bar', '03:00'],
  ['coffee_shop', undefined],
  // Its hours, and the end of its day, come with its prices.
  ['billiard', undefined],
])('the first day of a new %s ends at %s, before anybody has said when it is open', async (type, end) => {
  expect(dayEnd(await server.business({ outlet: { business_type: type } }))).toBe(end);
  // The correction starts from a type with another day end, so it has something to move: 'bar' has
  // '03:00', which must become '02:00' for 'nasgor_tenda' and disappear for 'coffee_shop'.
  const corrected = await server.business({
    outlet: { business_type: type === 'bar' ? 'coffee_shop' : 'bar' },
  });
  await become(corrected, type);
  expect(dayEnd(corrected)).toBe(end);
});

test('another type moves neither what was sold nor what somebody has said', async () => {
  const sold = await server.business({ outlet: { business_type: 'coffee_shop' } });
  await (await openTill(sold)).outbox.post('/v1/sales', aSale(sold.outlet.id, { queued: true }));
  const said = await server.business({ outlet: { business_type: 'coffee_shop' } });
  await said.owner.patch(`/v1/outlets/${said.outlet.id}`, { opens_at: '08:00', closes_at: '22:00' });
  const set = await server.business({ outlet: { business_type: 'bar' } });
  await set.owner.patch(`/v1/outlets/${set.outlet.id}`, { day_end_cutoff_time: '05:00' });
  for (const shop of [sold, said]) await become(shop, 'bar');
  await become(set, 'coffee_shop');
  // 'bar' would have given the first two '03:00', but a sale holds back one and opening hours the
  // other. The third keeps '05:00' because that isn't the '03:00' of its type.
  expect([sold, said, set].map(dayEnd)).toEqual([undefined, undefined, '05:00']);
});
