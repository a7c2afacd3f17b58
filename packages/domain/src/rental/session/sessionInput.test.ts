/*
 * Checks how the events of a stored session turn into the input that the price and the alarm read.
 * Most cases build record events, send them through rentalSessionInput and look at the converted
 * list, often just at its last entry. One goes on to the price itself, and the undo cases also
 * compare the sets of event ids that decide what was taken back. The fixture's session starts at
 * 19:00, which the moves, pauses and clamped times below build on.
 */
import { describe, expect, test } from 'vitest';
import { rentalPrice } from '../price/rentalPrice.ts';
import { aSnapshot, aWindow } from '../session.fixture.ts';
import { rentalExtendAdd } from './extendAdd.ts';
import { anEvent, aRecord, clock } from './record.fixture.ts';
import { rentalSessionInput } from './sessionInput.ts';
import type { RentalRecordEvent } from './sessionRecord.ts';
import { rentalExtendsTakenBack, rentalUndoneEventIds } from './undoneEvents.ts';

/**
 * Reads a live session up to 21:00 and hands back its converted events. Events the reader has no
 * use for are dropped, so the result can be shorter than the arguments.
 */
const eventsOf = (...events: RentalRecordEvent[]) =>
  rentalSessionInput(aRecord({ events }), clock('21:00'), true).events;

/**
 * Has its own alarm time, so the reader takes 20:30 as it stands and doesn't work one out from the
 * 30 minutes.
 */
const added = { alarm_at: clock('20:30'), minutes: 30, add: 'block' };

// The hour from 19:00 on table-1 costs 30,000 and the hour from 20:00 on vip costs 60,000. The
// move at 20:30 carries no terms, so it is dropped and vip goes on to 21:00 instead of being
// split.
test('a stored session is priced on every unit it was on', () => {
  const vip = aSnapshot({ unitId: 'vip', windows: [aWindow('VIP', 60_000)] });
  const record = aRecord({
    events: [
      anEvent('started', '19:00'),
      anEvent('moved', '20:00', { snapshot: vip }),
      anEvent('moved', '20:30', { snapshot: null }),
      anEvent('discount_held', '22:00'),
    ],
  });
  const { segments } = rentalPrice(rentalSessionInput(record, clock('21:00'), false));
  expect(segments.map(({ unitId, amount }) => [unitId, amount])).toEqual([
    ['table-1', 30_000],
    ['vip', 60_000],
  ]);
});

// The waiting extension has no alarm of its own. The alarm of 20:00 was put off by the ten minutes
// of pause to 20:10, and 30 minutes on top of that give 20:40.
test.each<[string, RentalRecordEvent[], object]>([
  ['an alarm', [anEvent('alarm_set', '19:00', { alarm_at: clock('20:00') })], { alarmAt: clock('20:00') }],
  [
    'an extension still waiting on the till',
    [
      anEvent('alarm_set', '19:00', { alarm_at: clock('20:00') }),
      anEvent('paused', '19:10'),
      anEvent('resumed', '19:20'),
      anEvent('extended', '19:30', { minutes: 30 }),
    ],
    { alarmAt: clock('20:40') },
  ],
  ['a member', [anEvent('member_changed', '19:30', { customer_id: 'ani' })], { member: true }],
  ['a member who left', [anEvent('member_changed', '19:30', { customer_id: null })], { member: false }],
  ['an added block', [anEvent('extended', '19:30', added, 'a')], { add: 'block', minutes: 30, id: 'a' }],
])('reads %s', (_, events, expected) => {
  expect(eventsOf(...events)?.at(-1)).toMatchObject(expected);
});

// The session starts at 19:00. A pause at 18:50 keeps its time as long as nothing was corrected;
// with a corrected event anywhere in the record it is lifted to 19:00, even though that event
// comes last.
test('events before a start that was corrected count from the start', () => {
  const pause = [anEvent('paused', '18:50'), anEvent('resumed', '19:10')];
  expect(eventsOf(...pause)?.[0]?.at).toBe(clock('18:50'));
  expect(eventsOf(...pause, anEvent('corrected', '19:30'))?.[0]?.at).toBe(clock('19:00'));
});

describe('an extension taken back', () => {
  const extensions = [anEvent('extended', '19:30', added, 'a'), anEvent('extended', '19:40', added, 'b')];

  // The columns after the undo are the ids that count as undone and the ids taken back by name.
  // They differ for an undo without undo_of: it takes back b, the latest still standing, but names
  // nothing.
  test.each<[string, RentalRecordEvent, string[], string[]]>([
    ['by name', anEvent('extend_undone', '19:50', { undo_of: 'a' }), ['a'], ['a']],
    [
      'by a new alarm',
      anEvent('alarm_set', '19:50', { alarm_at: clock('20:00'), undo_of: 'a' }),
      ['a'],
      ['a'],
    ],
    ['as the latest', anEvent('extend_undone', '19:50'), ['b'], []],
  ])('%s sells nothing', (_, undo, undone, named) => {
    const events = [...extensions, undo];
    expect([...rentalUndoneEventIds(events)]).toEqual(undone);
    expect([...rentalExtendsTakenBack(events)]).toEqual(named);
    // An extension that was taken back stays in the list, since it did move the alarm, but its add
    // is null. Filtering on add therefore leaves what is really sold.
    const sold = eventsOf(...events)?.filter(({ add }) => add);
    expect(sold?.map(({ id }) => id)).toEqual(['a', 'b'].filter((id) => !undone.includes(id)));
  });

  // The undo names the cut and not the extension. The cut's trims become an empty list, so the 20
  // minutes taken off a are sold again while a itself was never undone.
  test('is sold again when a cut of it is taken back', () => {
    const cut = anEvent(
      'alarm_set',
      '19:45',
      { alarm_at: clock('20:10'), trims: [{ of: 'a', minutes: 20 }] },
      'cut',
    );
    const back = anEvent('alarm_set', '19:46', { alarm_at: clock('20:30'), undo_of: 'cut' });
    const trims = (...events: RentalRecordEvent[]) =>
      eventsOf(...extensions, ...events)?.flatMap((event) => event.trims ?? []);
    expect(trims(cut)).toHaveLength(1);
    expect(trims(cut, back)).toEqual([]);
  });

  test('leaves the alarm as the server set it, or none', () => {
    // The cast makes both elements certain to the compiler, which sees extensions as an array of
    // unknown length.
    const [first, second] = extensions as [RentalRecordEvent, RentalRecordEvent];
    const back = anEvent('extend_undone', '19:45', { alarm_at: clock('20:00') });
    // An undo is read as an alarm event: with a time it sets the alarm to 20:00, and without one
    // it clears the alarm rather than leaving the extension's 20:30 in force.
    expect(eventsOf(first, back)?.at(-1)).toMatchObject({ type: 'alarm_set', alarmAt: clock('20:00') });
    expect(eventsOf(second, anEvent('extend_undone', '19:45'))?.at(-1)?.type).toBe('alarm_cleared');
  });
});

// Goes through the choices one at a time: the same request is sold as a package, as a block, or
// with nothing added, depending on the terms, the mode and what the till asked for.
test('an extension is sold as the session’s terms say', () => {
  const { terms } = aRecord();
  const soldPackage = { price: 1, durationMin: 120, crossingMode: 'fixed', salesStartMin: 0, salesEndMin: 0 };
  const upfront = { ...terms, addedTimeCharge: 'upfront' };
  const choose = { ...upfront, package: soldPackage, packageExtendMode: 'choose' };
  const ask = { mode: 'package', extendAs: 'package', minutes: 30 } as const;
  // The package's own 120 minutes replace the 30 that were asked for, because a package is sold
  // whole.
  expect(rentalExtendAdd({ ...ask, terms: choose })).toEqual({ add: 'package', minutes: 120 });
  expect(rentalExtendAdd({ ...ask, extendAs: 'hourly', terms: choose })).toEqual({ add: 'block' });
  expect(rentalExtendAdd({ ...ask, mode: 'open_table', terms: upfront })).toEqual({ add: null });
  // These terms lack the upfront charge, so nothing is sold at the moment of extending.
  expect(rentalExtendAdd({ ...ask, terms })).toEqual({ add: null });
});
