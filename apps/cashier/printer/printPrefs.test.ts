/*
 * Checks how stored preferences, defaults and pairings together decide the language of paper and
 * the automatic kitchen tickets.
 */
import { expect, test, vi } from 'vitest';
import { removePref, setStrPref } from '../api/outlet/settingsPrefs';
import { chooseLang } from '../i18n/translate';
import { shouldAutoPrintNewOrder, shouldPrintKitchenTicketOnSend } from './autoPrint';
import { SIMULATED_PRINTERS } from './printerDevice';
import { effectivePrintLang, effectivePrintLangSync } from './printLang';
import { applyStationChanges } from './registry';

// With no kinds of link, the only printers in play are the simulated ones.
vi.mock('../platform/printer/printerLink', () => ({ printerLinks: { kinds: [] } }));

const store = (name: string, text: string | null) =>
  text === null ? removePref(name) : setStrPref(name, text);

// Anything but a known language, such as 'FR' or an empty text, counts as no choice, and the
// till's own language is used.
test.each([
  [null, '中'],
  ['ID', 'ID'],
  ['FR', '中'],
  ['', '中'],
] as const)('with %s chosen for paper, a till in Chinese prints in %s', async (stored, printed) => {
  chooseLang('中');
  store('receipt.printLang', stored);
  expect([await effectivePrintLang(), effectivePrintLangSync('中')]).toEqual([printed, printed]);
});

// The old switch counts only while the new one is unset, and only for tickets on sending: '1'
// there can't undo a new '0'. Printing new orders takes an explicit '1' in the new switch.
test.each([
  ['nobody chose', null, null, { onSend: true, newOrder: false }],
  ['the old switch is off', null, '0', { onSend: false, newOrder: false }],
  ['the new switch is off, the old one on', '0', '1', { onSend: false, newOrder: false }],
  ['the new switch is on', '1', '0', { onSend: true, newOrder: true }],
])('kitchen tickets when %s', (_case, now, before, expected) => {
  store('receipt.printOnNewOrder', now);
  store('print.kitchenTicket', before);
  const answers = () => ({
    onSend: shouldPrintKitchenTicketOnSend(),
    newOrder: shouldAutoPrintNewOrder(false),
  });
  // Without a printer at the default station both answers are no, whatever is stored; pairing one
  // brings the stored choice into force.
  applyStationChanges([{ station: '', device: null }]);
  expect(answers()).toEqual({ onSend: false, newOrder: false });
  applyStationChanges([{ station: '', device: SIMULATED_PRINTERS[0]! }]);
  expect(answers()).toEqual(expected);
});
