/*
 * Checks which plan renewalOf picks for somebody whose plan is 'old': that plan itself, else its
 * single successor, else none.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { expect, test } from 'vitest';
import { renewalOf } from './useRenewal';

/**
 * Holds just the two fields that renewalOf reads, hence the cast.
 */
const plan = (id: string, ...renews_from: string[]) => ({ id, member: { renews_from } }) as CatalogItem;

test.each([
  ['their own plan, whatever else would do', [plan('old'), plan('new', 'old')], 'old'],
  ['the plan that has taken its place', [plan('other'), plan('new', 'old')], 'new'],
  ['what they choose, of two', [plan('new', 'old'), plan('yearly', 'old')], undefined],
  ['what they choose, where nothing renews it', [plan('other')], undefined],
])('members go on with %s', (_name, sold, id) => {
  expect(renewalOf('old', sold)?.id).toBe(id);
});
