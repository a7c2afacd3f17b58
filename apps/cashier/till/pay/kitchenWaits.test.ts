import type { OrderLine } from '@meradin/wire/bills/orders';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { aCartLine } from '../../order/cartLine.fixture';
import { projectActiveTabLines } from '../../order/projectTabLines';
import { applyStationChanges } from '../../printer/registry';
import { kitchenWaits } from './kitchenWaits';

const restaurant = { vertical: 'fnb', uses_kds: true, pay_mode: 'pay_first' } as Outlet;
const isNew = { order: [aCartLine()], baseline: 0 };
const isSent = { order: [aCartLine({ kitchenState: 'pending' })], baseline: 1 };
const byPhone = { order: [aCartLine({ kitchenState: 'held' })], baseline: 1 };
const weighed = { order: [aCartLine({ kitchenState: 'held', qty: 0.5 })], baseline: 1 };
const half = {
  quantity: '0.5',
  cut_parts: 2,
  kitchen_state: 'held',
  line_kind: 'item',
  name: 'Nasi',
  item_id: '',
};
const itsHalf = { order: projectActiveTabLines({ lines: [half as OrderLine] }, 'id-ID'), baseline: 1 };

test.each([
  ['a new dish', isNew, { waits: true, withPrinter: false }],
  ['what guests have ordered by phone', byPhone, { waits: true, withPrinter: false }],
  ['their half of a dish', itsHalf, { waits: true, withPrinter: true }],
  ['half a kilo', weighed, { waits: true, withPrinter: false }],
  ['what the kitchen has', isSent, { waits: false, withPrinter: false }],
])('%s is paid without a connection', (_, cart, { waits, withPrinter }) => {
  const isWaiting = (kind: 'queued' | 'answered') => kitchenWaits(cart, restaurant, { kind });
  applyStationChanges([{ station: '', device: null }]);
  expect([isWaiting('queued'), isWaiting('answered')]).toEqual([waits, false]);
  applyStationChanges([{ station: '', device: { id: 'log', name: 'log', transport: 'log' } }]);
  expect(isWaiting('queued')).toBe(withPrinter);
});
