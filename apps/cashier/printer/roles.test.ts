/*
 * Checks which roles a newly chosen printer gets by itself, what ticking roles does to the
 * stations, and how printers are noted and listed. The pairings are plain objects handed to
 * functions that store nothing, so no case depends on another.
 */
import { describe, expect, test } from 'vitest';
import { type PrinterDevice, SIMULATED_PRINTERS } from './printerDevice';
import { applyRoles, defaultRoles, listPrinters, type RoleTicks, roleNote } from './roles';

/**
 * The id doubles as the name, which makes the printers distinct and the expected strings readable.
 */
const [depan, dapur, baru] = ['Depan', 'Dapur', 'Baru'].map(
  (name): PrinterDevice => ({ id: name, name, transport: 'bluetooth' }),
) as [PrinterDevice, PrinterDevice, PrinterDevice];

/**
 * The rows with these rest on defaultRoles passing over an owner whose transport is 'log', unless
 * the newcomer's is 'log' too.
 */
const [layar, layar2] = SIMULATED_PRINTERS as [PrinterDevice, PrinterDevice];

const both = { receipt: true, kitchen: true };
const receipt = { receipt: true, kitchen: false };
const kitchen = { receipt: false, kitchen: true };
const none = { receipt: false, kitchen: false };

// The fourth column is the printer being set up, `baru` unless a row gives another. In the second
// row Depan holds both roles, so the newcomer gets the kitchen and leaves the receipts.
test.each<[string, Record<string, PrinterDevice>, RoleTicks, PrinterDevice?]>([
  ['the first printer does everything', {}, both],
  ['the second takes the kitchen tickets', { '': depan, __dapur__: depan }, kitchen],
  ['so it does when nobody had them', { '': depan }, kitchen],
  ['the third waits to be asked', { '': depan, __dapur__: dapur }, none],
  ['a lone kitchen printer keeps its tickets', { __dapur__: dapur }, receipt],
  ['one that is set up again keeps what it does', { '': baru, __dapur__: dapur }, receipt],
  ['the first real one takes all from the simulated', { '': layar, __dapur__: layar }, both],
  ['receipts move from the simulated one, tickets stay', { '': layar, __dapur__: dapur }, receipt],
  ['a second simulated one takes the kitchen tickets', { '': layar }, kitchen, layar2],
])('%s', (_rule, pairings, roles, device = baru) => {
  expect(defaultRoles(pairings, device)).toEqual(roles);
});

describe('roles that a person ticks for "Baru"', () => {
  // The last column names who prints receipts and then who prints tickets, or gives the reason for
  // a refusal.
  test.each<[Record<string, PrinterDevice>, RoleTicks, string]>([
    [{ '': depan, __dapur__: dapur }, both, 'Baru Baru'],
    // Its tickets came out with the receipts, and stay where the kitchen knows them to be.
    [{ '': depan }, receipt, 'Baru Depan'],
    [{ '': depan, __dapur__: baru }, none, 'Depan Depan'],
    [{ '': baru, __dapur__: dapur }, kitchen, 'receipt_required'],
    [{ '': baru }, receipt, 'kitchen_required'],
  ])('%o with %o', (pairings, ticks, expected) => {
    const outcome = applyRoles(pairings, baru, ticks);
    if (!outcome.ok) {
      expect(outcome.reason).toBe(expected);
      return;
    }
    // applyRoles answers only the stations that change, so they are laid over a copy of the old
    // pairings.
    const after = { ...pairings };
    for (const { station, device } of outcome.changes) after[station] = device!;
    expect(`${after['']!.name} ${after.__dapur__!.name}`).toBe(expected);
  });
});

test('a role that another printer has is shown to move, or where it is', () => {
  const pairings = { '': depan };
  expect(roleNote(pairings, baru, 'kitchen', true)).toEqual({ kind: 'moved', name: 'Depan' });
  expect(roleNote(pairings, baru, 'kitchen', false)).toEqual({ kind: 'already', name: 'Depan' });
  // No kitchen printer is paired, so the tickets already fall to Depan itself and there is nothing
  // to note.
  expect(roleNote(pairings, depan, 'kitchen', true)).toBeNull();
});

test('lists each printer once, with the stations of the kitchen that it serves', () => {
  // Depan is both paired and known, yet comes once. Baru is only known and comes last.
  const listed = listPrinters({ Bar: dapur, '': depan, __dapur__: dapur }, [baru, depan]);
  expect(listed.map(({ device, stations }) => [device.name, ...stations])).toEqual([
    ['Depan'],
    ['Dapur', 'Bar'],
    ['Baru'],
  ]);
});
