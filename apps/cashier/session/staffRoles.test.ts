import { expect, test } from 'vitest';
import { translate } from '../i18n/translate';
import { roleFromLabel, staffRoleFromCached, staffRoleLabelKey } from './staffRoles';

test.each([
  ['Kasir', undefined, 'Kasir', 'cashier'],
  ['Kasir', 'manager', 'Manajer', 'manager'],
  ['Kasir', 'dapur', 'Kasir', 'cashier'],
  ['Pramusaji', undefined, 'Pelayan', 'waiter'],
  ['barista', undefined, 'Barista', 'kitchen'],
  ['', 'admin', 'Pemilik', 'owner'],
  ['warehouse', undefined, 'BelumDiatur', ''],
])('a record that says "%s" and %s belongs to %s, with the rights of "%s"', (label, key, role, rights) => {
  const known = staffRoleFromCached(label, key);
  expect([known, roleFromLabel(known)]).toEqual([role, rights]);
  expect(translate(staffRoleLabelKey(known), 'ID')).not.toContain('.');
});
