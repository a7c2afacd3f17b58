/*
 * Checks when the message about a cancelled dish also asks staff to tell the cooks. Each case sets
 * the printer pairing and the connection, which are shared by the whole module, and then compares
 * the sentence.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { setForcedOffline } from '../api/online/onlineStatus';
import { applyStationChanges } from '../printer/registry';
import { withKitchenTold } from './withKitchenTold';

const withDisplay = { vertical: 'fnb', uses_kds: true, kds_connected: true } as Outlet;
const printer = { id: 'log', name: 'log', transport: 'log' } as const;

test.each([
  ['reads it on the display', withDisplay, null, false, true],
  ['can’t read it there while this till has no connection', withDisplay, null, true, false],
  ['reads it on this till’s paper all the same', withDisplay, printer, true, true],
  ['has neither', { vertical: 'fnb' } as Outlet, null, false, false],
  ['is none', { vertical: 'retail' } as Outlet, null, true, true],
])('who cancels reads whether the kitchen has to be told: it %s', (_, outlet, device, isOffline, isTold) => {
  // A null device also removes the printer that an earlier case has paired.
  applyStationChanges([{ station: '', device }]);
  setForcedOffline(isOffline);
  // The translator returns the key itself, so the expected text doesn't depend on a language.
  const said = withKitchenTold('Sate dibatalkan', (key) => key, outlet);
  setForcedOffline(false);
  expect(said).toBe(isTold ? 'Sate dibatalkan' : 'Sate dibatalkan. kitchen.tellThem');
});
