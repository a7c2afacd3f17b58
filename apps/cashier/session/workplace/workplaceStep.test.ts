/*
 * Pins down where a device goes after a sign-in. decideWorkplaceStep derives a step from the
 * businesses and the remembered choice; applyLock then holds it back if unsent work belongs
 * elsewhere. The search in findWorkplace chains them in this order.
 */
import type { Workplace } from '@meradin/wire/session/me';
import { expect, test } from 'vitest';
import { applyLock, decideWorkplaceStep, lockedTenantFor } from './workplaceStep';

const business = (id: string, outlets: string[], suspended = false): Workplace => ({
  tenant_id: id,
  tenant_name: id,
  business_name: id,
  role: 'owner',
  suspended,
  outlets: outlets.map((outlet) => ({ id: outlet, name: outlet, vertical: 'fnb', address: '' })),
});
const cafe = business('cafe', ['tebet', 'kemang']);
const shop = business('shop', ['depok']);
const closed = business('closed', ['bogor'], true);
const inKemang = { tenantId: 'cafe', outletId: 'kemang' };

// A suspended business still counts as one of several: [closed, shop] gives 'auto' with the ids of
// the open outlet, while [shop] alone gives 'single' without ids.
test.each([
  ['nothing', [], null, { kind: 'single' }],
  ['one outlet', [shop], null, { kind: 'single' }],
  ['two outlets of one business', [cafe], null, { kind: 'pick' }],
  ['the outlet of last time', [cafe], inKemang, { kind: 'auto', ...inKemang }],
  ['an outlet that is gone', [cafe], { tenantId: 'cafe', outletId: 'gone' }, { kind: 'pick' }],
  ['the only open one', [closed, shop], null, { kind: 'auto', tenantId: 'shop', outletId: 'depok' }],
  [
    'a suspended one of last time',
    [closed, cafe],
    { tenantId: 'closed', outletId: 'bogor' },
    { kind: 'pick' },
  ],
])('after a sign-in with %s', (_, workplaces, remembered, step) => {
  expect(decideWorkplaceStep(workplaces, remembered, { pickOutletOfOneMerchant: true })).toEqual(step);
});

test('unsent work keeps the device from going elsewhere by itself', () => {
  const step = { kind: 'auto', ...inKemang } as const;
  // The step leads to 'cafe' but two writes wait for 'shop', so a person has to choose.
  expect(applyLock(step, lockedTenantFor([cafe, shop], 'shop', 2))).toEqual({ kind: 'pick' });
  expect(applyLock(step, lockedTenantFor([cafe, shop], 'cafe', 2))).toEqual(step);
  // An owner outside the list locks nothing, or the device would be bound to a business that
  // nobody can pick here.
  expect(lockedTenantFor([cafe], 'shop', 2)).toBeNull();
  expect(lockedTenantFor([cafe], 'cafe', 0)).toBeNull();
});
