/*
 * Checks how queued, refused and held writes are sorted into lanes, and beside that the count for
 * the warning and the layout of the page. Each board starts from an empty one that is online and
 * has a business, and changes only what its case is about. The time is fixed at NOW, so that the
 * bound of two hours can be met exactly.
 */
import { expect, test } from 'vitest';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { boardLayout } from './boardLayout';
import { aCoffeeSale, hoursAgo, NOW } from './entries.fixture';
import { stuckBannerCount } from './stuck';
import { type BoardInput, buildSyncBoard, cardOf } from './syncBoard';

/**
 * The age goes into enqueuedAt, which counts as long as an entry has no clientCreatedAt.
 */
const queued = (clientEventId: string, hours: number, lastError?: string) =>
  aCoffeeSale({ clientEventId, enqueuedAt: hoursAgo(hours), lastError });
const nothing: BoardInput = {
  queued: [],
  rejected: [],
  held: [],
  hasBusiness: true,
  online: true,
  nowMs: NOW,
};
/**
 * Boils a board down to its state and one "lane count" text each, in the order of the lanes.
 */
const sorted = (more: Partial<BoardInput>) => {
  const { state, lanes } = buildSyncBoard({ ...nothing, ...more });
  return [state, ...lanes.map(({ id, count }) => `${id} ${count}`)];
};

test('what needs a person comes first, then what waits by itself', () => {
  // 2.01 hours are stale and exactly 2 are not, as the bound has to be passed. "tried" is new, but
  // its error keeps it from counting as sending.
  const all = {
    queued: [queued('old', 2.01), queued('two hours', 2), queued('tried', 0, 'network')],
    rejected: [queued('refused', 5)],
    held: [{ tenantId: 'shop', count: 12 }],
  };
  expect(sorted(all)).toEqual(['entries', 'rejected 1', 'stale 1', 'sending 1', 'waiting 1', 'held 12']);
  // Offline nothing is sending, so "two hours" joins "tried".
  expect(sorted({ ...all, online: false })).toContain('waiting 2');
});

test('leaves out what goes along with a sale, until it is stuck', () => {
  const link = (hours: number) =>
    ({ ...queued('link', hours), kind: 'receiptLink' }) as unknown as OutboxEntry;
  expect(sorted({ queued: [queued('a', 0), link(0)] })).toEqual(['entries', 'sending 1']);
  expect(sorted({ queued: [link(3)] })).toEqual(['entries', 'stale 1']);
});

test('a sale of this minute isn’t stuck because the tablet’s clock is slow', () => {
  // Three hours old by enqueuedAt, but written just now by clientCreatedAt, which goes first.
  const slow = { ...queued('a', 3), clientCreatedAt: hoursAgo(0) };
  expect(sorted({ queued: [slow] })).toEqual(['entries', 'sending 1']);
});

test('knows whether anything here can be sent at all', () => {
  // A single card that stands for two entries, so the lane counts 2 and not 1.
  const held = [{ tenantId: 'shop', count: 2 }];
  expect(sorted({})).toEqual(['empty']);
  expect(sorted({ held })).toEqual(['onlyHeld', 'held 2']);
  expect(sorted({ held, hasBusiness: false })).toEqual(['noBusiness', 'noBusiness 2']);
});

test('a picked entry is let go once it was sent', () => {
  const board = buildSyncBoard({ ...nothing, queued: [queued('a', 0)] });
  const key = board.lanes[0]!.cards[0]!.key;
  expect(cardOf(board, key)).toMatchObject({ entry: { clientEventId: 'a' } });
  expect(cardOf(buildSyncBoard(nothing), key)).toBeNull();
});

test('warns of money that waits for over two hours although the server answers', () => {
  const feedback = { ...queued('b', 3), kind: 'feedback' } as unknown as OutboxEntry;
  // Only the first counts: feedback moves no money, "never" gives NaN, which is not greater than
  // the bound, and the last has waited for one hour.
  const entries = [queued('a', 3), feedback, { ...queued('c', 3), enqueuedAt: 'never' }, queued('d', 1)];
  const count = (onlineMinutes: number | null) =>
    stuckBannerCount({
      entries,
      nowMs: NOW,
      onlineSinceMs: onlineMinutes === null ? null : NOW - onlineMinutes * 60_000,
    });
  // Ten minutes online are needed first: nine are too few, eleven enough, and null means that the
  // server is out of reach.
  expect([count(null), count(9), count(11)]).toEqual([0, 0, 1]);
});

// At 1200 three lanes fit in a row and four don't; a width of 0 must give lanes of 0, not of less.
test.each([
  [1200, 3, { panelBeside: true, lanesInRow: true, laneWidth: 246, cardStacked: true }],
  [1200, 4, { panelBeside: true, lanesInRow: false, laneWidth: 420, cardStacked: false }],
  [1024, 2, { panelBeside: true, lanesInRow: true, laneWidth: 290, cardStacked: false }],
  [700, 1, { panelBeside: false, lanesInRow: true, laneWidth: 420, cardStacked: false }],
  [0, 2, { panelBeside: false, lanesInRow: false, laneWidth: 0, cardStacked: true }],
])('a page of %i with %i lanes', (width, lanes, layout) => {
  expect(boardLayout(width, lanes)).toEqual(layout);
});
