/*
 * Checks where the till opens on the tables, for combinations of business type, renting and
 * outlet, on a phone and on other devices.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import { expect, test } from 'vitest';
import { saveCachedRentalConfig } from '../api/rental/rentalConfig';
import { opensOnMeja } from './opensOnMeja';

test.each([
  ['billiard', true, 'cikini', true],
  ['sewa:Panahan', true, 'cikini', true],
  ['a café with one table to play at', true, 'cikini', false],
  [undefined, true, 'cikini', false],
  ['billiard', false, 'cikini', false],
  ['billiard', true, 'another outlet', false],
])('%s, renting: %s, at %s', async (business_type, feature_enabled, outlet_id, isFirst) => {
  // One unit, at the outlet named in the row; at another outlet it mustn't count for this one.
  const units = [{ outlet_id }];
  await saveCachedRentalConfig({ feature_enabled, units } as Partial<RentalConfig> as RentalConfig);
  const outlet = { id: 'cikini', ...(business_type && { business_type }) };
  expect(opensOnMeja(outlet, { isPhone: true, hasMenu: true })).toBe(isFirst);
  expect(opensOnMeja(outlet, { isPhone: false, hasMenu: true })).toBe(false);
  // Nothing else can be sold there.
  const rents = feature_enabled && outlet_id === 'cikini';
  // Without a menu the business type no longer matters: even the café opens there.
  expect(opensOnMeja(outlet, { isPhone: false, hasMenu: false })).toBe(rents);
});
