/*
 * Checks what reaches the cart when a sale starts through roadToTill, and when something is left
 * at the shop for it. Importing sellAtDoor for its side effect fills that road.
 */
import { expect, test } from 'vitest';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { getCart, swapCart } from '../../cart/cartStore';
import { roadToTill } from '../../packs/roadToTill';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { aMenuItem } from '../../till/menuItem.fixture';
import { setIntake } from '../../titipan/intake/intakeMode';
import './sellAtDoor';

const server = await startTillServer();

const kelas = { sessionId: 'tonight', enrolmentId: 'place', label: 'Yoga' };

// The columns are the title, the item's kind, the choice, whether the till begins with intake, and
// whether a drop-off is expected. A drop-off needs a service, intake and no class.
test.each([
  ['shoes stay here', 'service', {}, true, true],
  ['but not where the till sells at once', 'service', {}, false, false],
  ['nor does anything stay for a class', 'service', { kelas }, true, false],
  ['or for a package', 'paket', {}, true, false],
])('with whoever comes from the members’ list, %s', async (_, kind, choice, isIntake, stays) => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['titipan', 'paket_sesi'] });
  await saveCachedOutlets([shop.outlet]);
  swapCart({});
  setIntake(isIntake);
  const item = aMenuItem('Cuci Sepatu', 45_000, { kind });
  roadToTill.get()!({ customerId: 'ratna', name: 'Bu Ratna', phone: '+628120000902' }, item, choice);
  // The item is added without being awaited, so the line may come after the call returns.
  await expect.poll(() => getCart().order).toHaveLength(1);
  expect(getCart()).toMatchObject({ customer: { name: 'Bu Ratna', phone: '+628120000902' } });
  expect(getCart().dropOff !== null).toBe(stays);
});
