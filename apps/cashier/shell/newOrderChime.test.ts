import { beforeEach, expect, test, vi } from 'vitest';
import { holdGuestToasts } from '../kit/modal/guestScreenHolds';
import { secureStore } from '../platform/storage/secureStore';
import {
  allowTillChimeWhileGuest,
  bootstrapSoundPreference,
  getSoundEnabled,
  playNewOrderSound,
  setSoundEnabled,
  setWebChime,
  subscribeSoundPreference,
} from './newOrderChime';

const chime = vi.fn();
const sounds = (options?: Parameters<typeof playNewOrderSound>[0]) => {
  chime.mockClear();
  void playNewOrderSound(options);
  return chime.mock.calls.length > 0;
};

beforeEach(() => {
  setWebChime(chime);
  setSoundEnabled(true);
});

test('is silent while a guest holds the till, unless someone allows it', () => {
  const release = holdGuestToasts();
  expect(sounds({ force: true })).toBe(false);
  expect(sounds({ evenWhileGuest: true })).toBe(true);
  const [first, second] = [allowTillChimeWhileGuest(), allowTillChimeWhileGuest()];
  first();
  first();
  expect(sounds()).toBe(true);
  second();
  expect(sounds()).toBe(false);
  release();
  expect(sounds()).toBe(true);
});

test('stays off once turned off, but for whoever has a switch of their own', async () => {
  setSoundEnabled(false);
  expect([sounds(), sounds({ force: true })]).toEqual([false, true]);
  await vi.waitFor(async () => expect(await secureStore.get('meradin.cashier.soundEnabled.v1')).toBe('0'));

  setSoundEnabled(true);
  await secureStore.set('meradin.cashier.soundEnabled.v1', '0');
  const told = vi.fn();
  const end = subscribeSoundPreference(told);
  await bootstrapSoundPreference();
  expect(getSoundEnabled()).toBe(false);
  expect(told.mock.calls).toEqual([[false]]);
  end();
});
