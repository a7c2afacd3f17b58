/*
 * Runs the outbox on a store whose power can be cut, and checks what its lists hold afterwards.
 * The random test mixes new writes with moves, renames and removals, and compares both lists with
 * its own record of what `enqueue` confirmed. The others damage the stored text and look at what a
 * start salvages, puts aside and deletes. A restart is `startOutbox` with the same power store, so
 * the new outbox reads what the earlier one left on the disk.
 */
import fc from 'fast-check';
import { expect, test, vi } from 'vitest';
import { createPowerCutStore } from '../../../platform/storage/powerCutStore';
import { OUTBOX_KEY, OUTBOX_LEGACY_KEY, OUTBOX_RECOVERY_PREFIX, QUARANTINE_KEY } from '../../storage/keys';
import { aNote, aSale, idsOf, startOutbox } from '../outbox.fixture';

type Outbox = Awaited<ReturnType<typeof startOutbox>>;

/**
 * Both lists change in one edit. For an id that stands in the quarantine already, they keep the
 * same entries, and `editLists` stores nothing.
 */
const refuse = (outbox: Outbox, id: string) =>
  outbox.editLists(({ queue, quarantine }) => ({
    queue: queue.filter((entry) => entry.clientEventId !== id),
    quarantine: [
      ...quarantine,
      ...queue.filter((entry) => entry.clientEventId === id).map((entry) => outbox.parked(entry, 'refused')),
    ],
  }));

/** What happens to a write that stands in the lists already. */
const acts = {
  refuse: async (outbox: Outbox, id: string) => refuse(outbox, id),
  requeue: (outbox: Outbox, id: string) => outbox.requeueQuarantine(id),
  stitch: async (outbox: Outbox, id: string) => outbox.stitchPlaceholder(`sale-local-${id}`, `order-${id}`),
  cancel: (outbox: Outbox, id: string) => outbox.cancelEntry(id),
  discard: (outbox: Outbox, id: string) => outbox.discardWhere((entry) => entry.clientEventId === id),
};
const takesAway = (act: string) => act === 'cancel' || act === 'discard';

/**
 * `enqueue` stands in the choice twice, two chances in seven, so that the other acts tend to find
 * entries.
 */
const step = fc.record({
  act: fc.constantFrom(
    'enqueue' as const,
    'enqueue' as const,
    ...(Object.keys(acts) as (keyof typeof acts)[]),
  ),
  at: fc.nat(30),
  /** After how many writes of this step the disk takes no more. */
  cut: fc.option(fc.nat(3), { freq: 4 }),
  /** The power is gone too; else the disk was full for a moment and the program goes on. */
  restarts: fc.boolean(),
});

test('wherever the power fails, every write that was taken over stands once in one of the lists', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await fc.assert(
    fc.asyncProperty(fc.array(step, { minLength: 30, maxLength: 60 }), async (steps) => {
      const power = createPowerCutStore();
      let outbox = await startOutbox(power);
      const takenOver = new Set<string>();
      let made = 0;

      for (const { act, at, cut, restarts } of steps) {
        const present = Object.values(outbox.loadLists()).flatMap(idsOf);
        // With three entries and `at` 7, index 1 is taken. With none, the remainder is NaN, the
        // lookup gives undefined and the step is skipped.
        const id = act === 'enqueue' ? `write-${++made}` : present[at % present.length];
        if (!id) continue;
        if (cut !== null) power.cutAfter(cut);
        // Struck off before the act, since a removal that is cut may or may not have happened. A
        // new write counts only once `enqueue` has resolved.
        if (takesAway(act)) takenOver.delete(id);
        try {
          if (act !== 'enqueue') await acts[act](outbox, id);
          else {
            await outbox.enqueue(at % 2 ? aSale(id) : aNote(id, `sale-local-write-${at}`));
            takenOver.add(id);
          }
        } catch (error) {
          if (cut === null) throw error;
        }
        power.restore();
        // Without a restart, the checks below read the lists that the same outbox holds in memory.
        if (cut !== null && restarts) outbox = await startOutbox(power);
        const ids = Object.values(outbox.loadLists()).flatMap(idsOf);
        // A move stores the new place before it clears the old one, so a cut can leave an entry in
        // both lists on the disk. The start has to drop one.
        expect(ids).toHaveLength(new Set(ids).size);
        expect(ids).toEqual(expect.arrayContaining([...takenOver]));
        if (cut === null && takesAway(act)) expect(ids).not.toContain(id);
      }
    }),
    { numRuns: Number(process.env.OUTBOX_RUNS ?? 15) },
  );
}, 600_000);

const kept = (power: ReturnType<typeof createPowerCutStore>) =>
  [...power.disk].filter(([key]) => key.startsWith(OUTBOX_RECOVERY_PREFIX)).map(([, text]) => text);

test('a start reads what it can of damaged lists, and keeps the rest aside', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const outbox = await startOutbox();
  await outbox.enqueue(aSale('first'));
  await outbox.enqueue(aSale('second'));
  await outbox.enqueue(aSale('third'));
  const [, second] = [...outbox.power.disk].filter(([key]) => key.startsWith(OUTBOX_KEY));
  const [key, text] = second!;
  // Without the closing quote the text is no JSON any more, and its record can't be salvaged.
  const damaged = text.replace('"sale"', '"sale');
  outbox.power.store.commit([[key, damaged]]);
  // Quotes and a brace inside a string must not be taken for the bounds of a record.
  const refused = [aNote('torn-1'), { ...aNote('torn-2'), orderId: 'a "quoted" {id' }, aNote('torn-3')];
  const torn = JSON.stringify(refused).slice(0, -40);
  outbox.setStringSync(QUARANTINE_KEY, torn);

  const next = await startOutbox(outbox.power);
  expect(idsOf(next.loadLists().queue)).toEqual(['first', 'third']);
  expect(idsOf(next.loadLists().quarantine)).toEqual(['torn-1', 'torn-2']);
  // Texts are put aside whole, including the records that could be salvaged from them.
  expect(kept(next.power)).toEqual([damaged, torn]);
  expect(next.unreadableRecords.get()).toBe(2);

  const after = await startOutbox(next.power);
  expect(idsOf(after.loadLists().queue)).toEqual(['first', 'third']);
  expect(after.unreadableRecords.get()).toBe(0);
});

/**
 * Has neither `kind` nor `queueSeq`: the takeover adds the kind, and the number stays missing.
 */
const old = (clientEventId: string) => ({
  clientEventId,
  enqueuedAt: '2026-01-02T00:00:00.000Z',
  body: { total: 1 },
});

// The last column counts the texts put aside. Nine characters less end the torn text inside the
// second entry's `total`, so only `old-1` is left.
test.each([
  [
    'whole',
    JSON.stringify([old('old-1'), { ...old('old-2'), lastError: 'timed out' }]),
    ['old-1', 'old-2'],
    0,
  ],
  ['torn', JSON.stringify([old('old-1'), old('old-2')]).slice(0, -9), ['old-1'], 1],
  ['not a list', '"sold out"', [], 1],
])('takes over the queue of the first version once: %s', async (_, text, sales, aside) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { power, enqueue } = await startOutbox();
  await enqueue(aSale('new'));
  power.store.setString(OUTBOX_LEGACY_KEY, text);
  // The old text is deleted last: a cut before that must not bring its sales a second time.
  power.cutAfter(aside + 1);
  // Loading does the takeover. A failed write in it is only warned about, so this doesn't throw.
  (await startOutbox(power)).loadLists();
  power.restore();

  const { queue } = (await startOutbox(power)).loadLists();
  expect(idsOf(queue)).toEqual(['new', ...sales]);
  expect(queue.slice(1).every((entry) => entry.kind === 'sale' && entry.queueSeq === undefined)).toBe(true);
  expect(power.disk.has(OUTBOX_LEGACY_KEY)).toBe(false);
  // Counted as a set, since both starts may have put the same text aside.
  expect(new Set(kept(power)).size).toBe(aside);
});
