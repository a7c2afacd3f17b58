/*
 * Checks which kept orders staff get when the device comes back, and how the notice names their
 * dishes. A map stands in for the device's storage, so a test can also see that nothing stays
 * behind.
 */
import { expect, test } from 'vitest';
import { translate } from '../i18n/translate';
import { createKeptRoundStore, type KeptRound, keptRoundsNotice } from './keptRounds';

const HOUR = 3_600_000;
const NOW = 100 * HOUR;

function aRound(cid: string, part: Partial<KeptRound> = {}): KeptRound {
  const lines = [{ itemId: 'tea', qty: 2, modifierIds: [] }];
  return { cid, outletId: 'cafe', tableId: 't5', lines, note: '', at: NOW - HOUR, billId: 'b1', ...part };
}

function aStore(...rounds: KeptRound[]) {
  const texts = new Map<string, string>();
  const store = createKeptRoundStore({
    get: (key) => texts.get(key) ?? null,
    set: (key, value) => texts.set(key, value),
    del: (key) => texts.delete(key),
  });
  for (const round of rounds) store.put(round);
  return { ...store, texts };
}

test('staff get the orders of those who just had the device, not of the party before', () => {
  const store = aStore(
    aRound('now'),
    aRound('before', { at: NOW - 5 * HOUR }),
    aRound('told', { at: NOW - 5 * HOUR, shown: true }),
    aRound('told of another bill', { at: NOW - 5 * HOUR, shown: true, billId: 'b0' }),
    aRound('another table', { tableId: 't6', at: NOW - 5 * HOUR }),
    aRound('yesterday', { tableId: 't6', at: NOW - 25 * HOUR }),
  );
  // The guests had the device for two hours. "now" is one hour old and counts; "told" is older,
  // but was shown and is of the same bill b1. "before" was never shown and b0 is another bill, so
  // both are forgotten. "another table" stays stored without being returned, and "yesterday" is
  // past 24 hours.
  const back = store.forHandBack('cafe', 't5', NOW - 2 * HOUR, NOW, 'b1');
  expect(back.map(({ cid }) => cid)).toEqual(['now', 'told']);
  expect(store.has('before')).toBe(false);
  expect(store.has('yesterday')).toBe(false);
  // Removing the last round deletes the key itself, so the map ends empty.
  for (const cid of ['now', 'told', 'another table']) store.remove(cid);
  expect(store.texts.size).toBe(0);
});

test('a dish that left the menu is named as the guests saw it', () => {
  const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
  // Two rounds of two teas make four dishes. The second has no names of its own, and the menu
  // gives none either.
  const notice = keptRoundsNotice([aRound('a', { names: { tea: 'Es Teh' } }), aRound('b')], () => '', t);
  expect(notice).toContain('4 menu');
  expect(notice).toContain('2× Es Teh, 2× menu yang sudah dihapus');
  expect(keptRoundsNotice([], () => '', t)).toBeNull();
});
