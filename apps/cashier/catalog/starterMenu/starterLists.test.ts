/*
 * Sends the starter lists to a real till server and checks what it makes of them, which the tests
 * of the pick alone can't tell.
 */
import { expect, test } from 'vitest';
import { items } from '../../../server/src/catalog/itemRows';
import { startTillServer } from '../../testing/startTillServer';
import { BUSINESS_PACKS } from './packs/allPacks';
import type { BusinessPack } from './packs/packParts';
import { pickAll, seedRequests } from './starterPick';

const server = await startTillServer();

/**
 * Only the first request is posted, so a list of more than 100 items would come up short in the
 * count below.
 */
async function sell({ vertical, items: listed }: BusinessPack) {
  const shop = await server.business({ outlet: { vertical } });
  const [request] = seedRequests(BUSINESS_PACKS, pickAll(new Map(), listed), { vertical });
  return { shop, answer: (await shop.owner.post('/v1/onboarding/seed-menu', request)).body };
}

test('the server takes each list whole', async () => {
  for (const pack of BUSINESS_PACKS) {
    const { answer } = await sell(pack);
    // The slug stands on both sides so that a failure names its list.
    expect([pack.slug, answer]).toEqual([pack.slug, { created_count: pack.items.length, skipped_count: 0 }]);
  }
});

test('whoever has one membership of a gym goes on with any other', async () => {
  const { shop } = await sell(BUSINESS_PACKS.find(({ slug }) => slug === 'gym_fitness')!);
  const plans = shop.db.list(items, { kind: 'member' }).filter(({ member }) => !member?.day_pass);
  const ids = plans.map(({ id }) => id);
  expect(ids).toHaveLength(4);
  // A plan doesn't name itself in renews_from, so its own id is added before comparing; sorting
  // makes the order irrelevant.
  for (const { id, member } of plans) expect([id, ...member!.renews_from!].sort()).toEqual([...ids].sort());
});
