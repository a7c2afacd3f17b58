/*
 * Starts the program again and again on the same storage to see what a device still owes after
 * guests had it. Each start resets the modules, so what was only in memory is gone, as after a
 * crash.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import * as storage from '../api/storage/fastStorage';
import { MEJA_HANDBACK_KEY } from '../api/storage/keys';
import { translate } from '../i18n/translate';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
const record = { outletId: 'cafe', table: { id: 't5', code: '5' }, rounds: 2, dishes: 5 };

/**
 * The storage module of the latest start. Each reset makes a new instance, and the tests have to
 * talk to that one.
 */
let disk = storage;

/** The program as it starts, on a device that keeps what was stored. */
async function start() {
  // Writes still waiting in the old instance have to reach the storage before the reset drops it.
  await disk.flush();
  vi.resetModules();
  disk = await import('../api/storage/fastStorage');
  // Has to come before startTableMode, so that the stored record can be read synchronously.
  await disk.hydrateFastStorage();
  const { startTableMode } = await import('./startTableMode');
  const { gateSlots } = await import('../session/gate/gateSlots');
  const { slots } = await import('../session/slots');
  startTableMode();
  return {
    ...(await import('./handBack')),
    asksForPin: await gateSlots.guestsHaveTheDevice(),
    showPin: () => gateSlots.onPinSignIn.map((settle) => settle()),
    signOut: slots.abandonModeMeja,
  };
}
beforeEach(async () => (await start()).signOut());

test('a device that guests had asks for a PIN until somebody shows one, and keeps their table until it is opened', async () => {
  expect((await start()).asksForPin).toBe(false);
  // Writes to storage only; the record can be peeked at from the next start on.
  (await start()).markMejaHandBackPending(record);

  const afterCrash = await start();
  expect(afterCrash.asksForPin).toBe(true);
  expect(afterCrash.peekMejaHandBack()).toEqual(record);
  afterCrash.showPin();

  const afterPin = await start();
  expect(afterPin.asksForPin).toBe(false);
  expect(afterPin.takeMejaHandBack('another')).toBeNull();
  // A loose match, because the PIN has added `pinShown` to the record.
  expect(afterPin.takeMejaHandBack('cafe')).toMatchObject(record);
  expect(afterPin.takeMejaHandBack('cafe')).toBeNull();
  expect((await start()).peekMejaHandBack()).toBeNull();
});

test('a late answer counts, and a taken device stays taken', async () => {
  const till = await start();
  const onStaff = vi.fn();
  till.setMejaHandBack(record, onStaff);
  expect(onStaff).not.toHaveBeenCalled();
  till.showPin();
  expect(onStaff).toHaveBeenCalledOnce();
  till.patchMejaHandBack('cafe', 't5', (now) => ({ ...now, rounds: 3 }));
  // Another table's answer changes nothing, so the rounds stay at 3.
  till.patchMejaHandBack('cafe', 't6', (now) => ({ ...now, rounds: 9 }));
  expect(till.mejaHandBackAwaitingPin()).toBe(false);
  expect(till.takeMejaHandBack('cafe')?.rounds).toBe(3);
});

test('a record that can’t be read still asks for a PIN, once', async () => {
  // The table's code is missing, so the record counts as unreadable. The stored key alone is
  // enough to ask for a PIN, and showing one deletes it.
  disk.setStringSync(MEJA_HANDBACK_KEY, '{"outletId":"cafe","table":{"id":"t5"}}');
  const till = await start();
  expect(till.asksForPin).toBe(true);
  expect(till.peekMejaHandBack()).toBeNull();
  till.showPin();
  expect(disk.getStringSync(MEJA_HANDBACK_KEY)).toBeNull();
});

test.each([
  [{}, '2 pesanan, 5 menu dari tamu'],
  [{ unsentRounds: 1, unsentDishes: 2 }, '2 pesanan, 5 menu dari tamu · 2 menu belum sampai ke dapur'],
  [{ rounds: 0, dishes: 0 }, 'Tamu belum memesan apa-apa'],
])('says what the guests did: %j', async (change, text) => {
  expect((await start()).handBackSummary({ ...record, ...change }, t)).toBe(text);
});
