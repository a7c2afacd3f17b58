/*
 * Checks which day `newMark` proposes when the cart already holds something for another day. Each
 * case fills the catalog and the cart, which `newMark` reads from their stores, and passes null
 * for the settings, so that the usual wait is the 7 days of the default.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { expect, test } from 'vitest';
import { swapCart } from '../../cart/cartStore';
import { buildCatalogMaps } from '../../catalog/catalogMaps';
import { catalogLoad } from '../../catalog/catalogStore';
import { projectCatalog } from '../../catalog/projectCatalog';
import { aCartLine } from '../../order/cartLine.fixture';
import { aMenuItem } from '../../till/menuItem.fixture';
import { newMark, outletToday } from './newMark';

/**
 * Its single lead day decides what counts as chosen: a line for tomorrow is merely its usual day,
 * one in 3 days was picked by somebody.
 */
const cake = aMenuItem('Kue', 70_000, { kind: 'good', preorder_lead_days: 1 });

test.each([
  ['with the rest of the order, though the outlet usually takes a week', 3, undefined, 3],
  ['later, if it takes longer itself', 3, 5, 5],
  ['after a week, if the rest only is a cake that takes a day', 1, undefined, 7],
  ['after a week, if the rest was for a day that is over', -1, undefined, 7],
])('one more thing for another day is ready %s', (_, rest, own, proposed) => {
  // Needed for the third case: without the cake's lead day, tomorrow would pass for a chosen day
  // and be proposed instead of day 7.
  catalogLoad.set({ status: 'ok', data: projectCatalog(buildCatalogMaps([cake], []), 'id-ID') });
  const inDays = (days: number) => addDays(outletToday(), days);
  const preorderMark = { readyDate: inDays(rest), payTiming: 'deposit' } as const;
  // The line without a mark stands last, so the search from the end has to pass over it.
  swapCart({ order: [aCartLine({ itemId: cake.id, preorderMark }), aCartLine()] });
  expect(newMark(null, { preorder_lead_days: own }).readyDate).toBe(inDays(proposed));
});
