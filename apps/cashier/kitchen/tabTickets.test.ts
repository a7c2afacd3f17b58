/*
 * Checks which dishes of a bill the kitchen is told to stop making, and that a ticket can be
 * printed a second time. The bills come from aTab, and the reprint is read back from the print
 * queue. The pairing made in the last test stays in the registry, so its steps depend on their
 * order.
 */
import type { KitchenState } from '@meradin/wire/bills/bills';
import { beforeEach, expect, test } from 'vitest';
import type { ActiveTab } from '../api/bills/tabsView';
import { chooseLang } from '../i18n/translate';
import { SIMULATED_PRINTERS } from '../printer/printerDevice';
import { getPrintJobs } from '../printer/queue';
import { setPrinterForStation } from '../printer/registry';
import { cancelLinesFromTab } from './tabLines';
import { reprintTab } from './tabTickets';

/**
 * Each line takes its state as its id, so a test can pick lines by state, as reprintTab does with
 * 'preparing'.
 */
const aTab = (...states: KitchenState[]) =>
  ({
    id: 'bill',
    order_number: '0042',
    table_code: '5',
    opened_at: '2026-03-01T10:00:00.000Z',
    lines: states.map((kitchen_state) => ({
      id: kitchen_state,
      name: `dish ${kitchen_state}`,
      quantity: '2',
      modifiers: [],
      kitchen_state,
    })),
  }) as unknown as ActiveTab;

// The last test looks for the Indonesian word on the copy.
beforeEach(() => chooseLang('ID'));

test.each([
  ['a display tells what is done', true, ['pending', 'ready']],
  ['on paper nobody says what is done', false, ['sent', 'sent', 'sent']],
])('the kitchen hears what not to make any more: %s', (_, usesKds, states) => {
  // Held and cancelled lines drop out either way. The served one drops out only with a display.
  const tab = aTab('pending', 'ready', 'served', 'held', 'cancelled');
  expect(cancelLinesFromTab(tab, { usesKds }).map(({ kitchenState }) => kitchenState)).toEqual(states);
});

test.each([
  ['nobody else has a part of it', [], ['1']],
  ['another guest has paid for theirs', [{ dish_id: 'pizza' }], []],
])(
  'a pizza that guests have cut in three is one less for the kitchen only when %s',
  (_, paid_apart, told) => {
    const { lines, ...tab } = aTab('pending', 'preparing');
    // Two of three shares are on this bill. They make one whole dish as long as nobody has paid
    // for the third apart.
    const shares = lines.map((line) => ({ ...line, quantity: '0.333333', cut_parts: 3, dish_id: 'pizza' }));
    const bill = { ...tab, lines: shares, paid_apart } as ActiveTab;
    expect(cancelLinesFromTab(bill, { usesKds: true }).map(({ quantity }) => `${quantity}`)).toEqual(told);
  },
);

test('a lost ticket prints again as a copy, if there is a printer', async () => {
  const tab = aTab('preparing', 'served');
  // This has to run before a printer is paired, or it could not be false.
  expect(await reprintTab(tab, new Set(['preparing']))).toBe(false);
  setPrinterForStation('', SIMULATED_PRINTERS[0]!);
  expect(await reprintTab(tab, new Set(['preparing']))).toBe(true);
  // Latin-1 gives a character for each byte, so printer commands between the words don't break the
  // search.
  const text = new TextDecoder('latin1').decode(getPrintJobs().at(-1)?.payload);
  expect(text).toContain('SALINAN');
  expect(text).toContain('dish preparing');
  expect(text).not.toContain('dish served');
});
