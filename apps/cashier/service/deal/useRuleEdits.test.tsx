/*
 * Checks, against a test server, that a goods rate saved from today reaches a later day on which
 * just the services change, and stops where goods have a planned change of their own. It also
 * loses one answer halfway, then saves again through the same hook result.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { fetchCommission } from '../../api/service/commission';
import { openShop } from '../../session/shop.fixture';
import { TillRoot } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import type { Deal } from './useDeal';
import type { DealSamples } from './useDealSamples';
import { useRuleEdits } from './useRuleEdits';

const server = await startTillServer();
/**
 * Sent with the goods saves as well, whose change function ignores it.
 */
const said = { choice: 'before_discount', isOn: false };
const percent = (value: number) => ({ kind: 'percent', value }) as const;

test('what is agreed for goods goes on after the day on which only services change, also after a lost answer', async () => {
  const { shop } = await openShop(server, { vertical: 'service' });
  const outletId = shop.outlet.id;
  // Turns a failed write into false, so that the test can assert the outcome instead of catching
  // an error.
  const save: Deal['save'] = (write) =>
    write().then(
      () => true,
      () => false,
    );
  // Reads the commission afresh and renders the hook anew, so each setup step builds on what the
  // previous one stored.
  const edits = async () => {
    const commission = await fetchCommission(outletId);
    const about = { outletId, commission, deal: { save } as Deal, samples: {} as DealSamples };
    return renderHook(() => useRuleEdits(about), { wrapper: TillRoot }).result.current;
  };
  const { today } = await fetchCommission(outletId);
  const [soon, later] = [addDays(today, 20), addDays(today, 40)];
  await (await edits()).services.save(percent(4000), today, said, []);
  await (await edits()).services.save(percent(4500), soon, said, []);
  await (await edits()).goods.save(percent(500), later, said, []);

  // Kept for both saves below, because the memory of a lost answer lives in this hook instance.
  const { goods } = await edits();
  expect(goods.nextAfter(today)).toBe(later);
  server.fail(/commission\/settings/, { dropAnswer: true }, { times: 1 });
  // They type another figure before they press again.
  expect(await goods.save(percent(900), today, said, [])).toBe(false);
  // The day 20 days ahead is written first and today last, so the repeat has to cover both days
  // with 1000, not 900.
  expect(await goods.save(percent(1000), today, said, [])).toBe(true);
  const { history } = await fetchCommission(outletId);
  // The last row for a day is the one that counts, as a day may have been written more than once.
  const on = (day: string) => {
    const { default_value, goods_value } = history.settings.findLast(
      ({ effective_from }) => effective_from === day,
    )!;
    return [default_value, goods_value];
  };
  expect([today, soon, later].map(on)).toEqual([
    [4000, 1000],
    [4500, 1000],
    [4500, 500],
  ]);
});
