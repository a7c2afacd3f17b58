/*
 * Checks the rules of the setup as a table, without a printer, since `setupStep` only returns what
 * should happen.
 */
import { expect, test } from 'vitest';
import { type PrinterSetupEvent, type PrinterSetupState, setupStep } from './setupFlow';

const device = { id: '192.168.1.50:9100', name: 'Depan', transport: 'lan' } as const;
/**
 * Only these two kinds carry `passed`, which decides whether leaving disconnects the printer.
 */
const at = (kind: 'test' | 'error', passed: boolean): PrinterSetupState => ({ kind, device, passed });

test.each<[string, PrinterSetupState, PrinterSetupEvent['type'], string, string[]]>([
  [
    'leaving gives up a printer that nobody has seen print',
    at('test', false),
    'close',
    'test',
    ['disconnect', 'close'],
  ],
  ['leaving keeps one that has', at('error', true), 'close', 'error', ['close']],
  ['so does going back to the list', at('error', true), 'back', 'pick', []],
  ['going back from the tasks asks again and prints nothing', { kind: 'roles', device }, 'back', 'test', []],
  ['a slip that is right pairs the printer', at('test', false), 'yes', 'roles', ['commit']],
  ['a printer that fails too late disturbs nobody', { kind: 'pick' }, 'failed', 'pick', []],
  ['a second tap on the same button does nothing more', { kind: 'roles', device }, 'yes', 'roles', []],
])('%s', (_rule, state, type, kind, effects) => {
  // The cast is needed because `type` alone could be `choose`, which also wants a device; no row
  // uses it.
  const [next, wanted] = setupStep(state, { type } as PrinterSetupEvent);
  // Compares kinds and effect types only. A wrong device or a lost `passed` in the next state
  // would not show here.
  expect([next.kind, wanted.map((effect) => effect.type)]).toEqual([kind, effects]);
});
