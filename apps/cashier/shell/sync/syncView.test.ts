/*
 * Checks which fact the pill tells first when several hold, by the label's key and the action of a
 * press. Each case changes a calm state only where it names something, so one with two facts shows
 * which of them wins.
 */
import { expect, test } from 'vitest';
import { type SyncFacts, syncView } from './syncView';

const cases: [string, Partial<SyncFacts>, string, string][] = [
  ['refused data before all else', { quarantined: 1, offline: true }, 'sync.pill.quarantinedTpl', 'queue'],
  ['offline before its own sending', { offline: true, phase: 'ok' }, 'sync.pill.offline', 'probeAndQueue'],
  [
    'a server that is down',
    { offline: true, serverDown: true, pending: 2 },
    'sync.pill.serverDownPendingTpl',
    'probeAndQueue',
  ],
  ['sending', { phase: 'syncing', pending: 2 }, 'syncPill.syncing', 'none'],
  ['waiting', { pending: 2 }, 'sync.pill.syncingTpl', 'sync'],
  ['what somebody has to make sure of', { unsure: 1 }, 'sync.pill.unsureTpl', 'queue'],
  ['calm', {}, 'topbar.synced', 'sync'],
];

test.each(cases)('says first: %s', (_case, facts, labelKey, action) => {
  const calm: SyncFacts = { quarantined: 0, offline: false, serverDown: false, pending: 0, phase: 'idle' };
  // Tone, kind and the variables aren't compared here.
  expect(syncView({ ...calm, ...facts })).toMatchObject({ labelKey, action });
});
