/*
 * Checks what the till remembers of its tenants: which one is active, which one was left, and the
 * names stored by id.
 */
import { expect, test } from 'vitest';
import {
  getActiveTenant,
  getLastActiveTenant,
  resetLastActiveTenant,
  setActiveTenant,
  subscribeActiveTenant,
} from './activeTenant';
import { lastKnownTenantName, rememberTenantNames } from './tenantNames';

test('remembers the business that was left, and tells only of changes', () => {
  let told = 0;
  const end = subscribeActiveTenant(() => {
    told += 1;
  });
  setActiveTenant('A');
  setActiveTenant('A');
  // An empty id reads back as null, while 'A' stays the last one. The repeated 'A' told nobody, so
  // two changes are counted.
  setActiveTenant('');
  expect([getActiveTenant(), getLastActiveTenant(), told]).toEqual([null, 'A', 2]);
  resetLastActiveTenant();
  expect(getLastActiveTenant()).toBeNull();
  end();
});

test('keeps the newest 32 names', () => {
  const tenants = Array.from({ length: 40 }, (_, index) => ({
    id: `t${index}`,
    display_name: `Toko ${index}`,
  }));
  rememberTenantNames(tenants);
  // A renamed tenant moves to the front: t31, then t0 to t30, still 32.
  rememberTenantNames([{ id: 't31', display_name: 'Warung Baru' }, { id: 'nameless' }]);
  expect(['t31', 't30', 't32', 'nameless', '', null].map(lastKnownTenantName)).toEqual([
    'Warung Baru',
    'Toko 30',
    '',
    '',
    '',
    '',
  ]);
  // The 33rd name pushes out the last in line, now t30.
  rememberTenantNames([{ id: 'new', display_name: 'Toko' }]);
  expect([lastKnownTenantName('t31'), lastKnownTenantName('t30')]).toEqual(['Warung Baru', '']);
});
