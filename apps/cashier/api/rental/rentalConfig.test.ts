/*
 * Runs the rental config calls and the draft saver against a started till server, with a new
 * business, its owner's token and its tenant set before each test. The first test covers reading
 * prices into the cache, the second the versions that queued saves pass on.
 */
import type { TestBusiness } from '@meradin/server/testing';
import { beforeEach, expect, test } from 'vitest';
import { startTillServer } from '../../testing/startTillServer';
import { setSessionToken } from '../http/tokens';
import { recordFetchOutcome } from '../online/onlineStatus';
import { setActiveTenant } from '../storage/activeTenant';
import * as rental from './rentalConfig';
import { makeDraftSaver } from './setupDraftSaver';

const server = await startTillServer();
let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
});

test('the till keeps the prices it has read', async () => {
  await rental.patchRentalFeature(true);
  await rental.reloadRentalConfig();
  expect(rental.peekCachedRentalConfig()).toMatchObject({ feature_enabled: true });
  // The config route fails from here on, so the reload rejects while the cached copy stays
  // readable.
  server.fail('/v1/rental/config', { status: 500 });
  await expect(rental.reloadRentalConfig()).rejects.toThrow();
  expect(await rental.loadCachedRentalConfig()).toMatchObject({ feature_enabled: true });
});

test('saves follow one another, and one that fails is told once', async () => {
  let step = 0;
  const failures: unknown[] = [];
  const saver = makeDraftSaver({
    initialVersion: 0,
    put: (draft: { step: number }, version) => rental.putSetupDraft(draft as never, version, shop.outlet.id),
    getDraft: () => ({ step: ++step }),
    onConflict: (error) => failures.push(error),
  });
  // The second save waits for the first, then sends step 2 on top of version 1, which makes
  // version 2.
  expect(await Promise.all([saver.save(), saver.save()])).toEqual([true, true]);
  expect(await rental.fetchSetupDraft(shop.outlet.id)).toEqual({ draft: { step: 2 }, version: 2 });
  // One behind the server, so the next save is refused as outdated.
  saver.setVersion(1);
  expect(await Promise.all([saver.save(), saver.save()])).toEqual([false, false]);
  expect(failures).toMatchObject([{ body: { error: 'draft_outdated' } }, {}]);
  expect(saver.version()).toBe(1);
});
