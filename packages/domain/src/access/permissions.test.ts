import { expect, test } from 'vitest';
import { type CapabilityKey, type Grant, MATRIX } from './matrix.ts';
import { defaultMode, effectiveCan, roleCanWithPin } from './permissions.ts';
import { ROLES, roleFromServer } from './roles.ts';

const GRANTS = Object.entries(MATRIX) as [CapabilityKey, Grant][];

test('owners and administrators hold everything, no role holds nothing', () => {
  for (const [capability] of GRANTS) {
    expect([effectiveCan('owner', capability), effectiveCan('admin', capability)]).toEqual([true, true]);
    expect(defaultMode('', capability)).toBe('deny');
  }
});

test('no role is granted a capability in two ways', () => {
  const both = GRANTS.filter(([, { allow, pin = [] }]) => pin.some((role) => allow.includes(role)));
  expect(both).toEqual([]);
});

test('a cashier sells alone, refunds with a manager and leaves the settings alone', () => {
  expect(defaultMode('cashier', 'sales.payment.take')).toBe('allow');
  expect(defaultMode('cashier', 'sale.refund')).toBe('approval');
  expect([effectiveCan('cashier', 'sale.refund'), roleCanWithPin('cashier', 'sale.refund')]).toEqual([
    false,
    true,
  ]);
  expect(defaultMode('cashier', 'settings.permissions.manage')).toBe('deny');
});

test('nobody holds a capability that is not known', () => {
  expect(defaultMode('owner', 'drone.fly' as CapabilityKey)).toBe('deny');
});

test('the till knows the roles of the server, an administrator as the owner', () => {
  expect(ROLES.map(roleFromServer)).toEqual(['owner', 'owner', ...ROLES.slice(2)]);
  expect(['barista', 'warehouse'].map(roleFromServer)).toEqual(['kitchen', '']);
});
