import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fastStore } from '../platform/fastStore';
import type { PrinterDevice } from './printerDevice';
import type { PrintRequest } from './printJob';

vi.mock('../platform/printerLink', async () => {
  const { nodeLinks } = await import('./paperPrinter.fixture');
  return { printerLinks: nodeLinks };
});

type Printer = Awaited<ReturnType<typeof import('./paperPrinter.fixture').startPaperPrinter>>;
let kitchen: Printer;
let cashier: Printer;

/** A run of the till: what was in memory is gone, what was stored stays. */
async function startTill(pairings?: Record<string, PrinterDevice>) {
  vi.resetModules();
  const registry = await import('./registry');
  if (pairings) {
    registry.applyStationChanges(Object.entries(pairings).map(([station, device]) => ({ station, device })));
  }
  const escpos = await import('./escpos');
  const queue = await import('./queue');
  const outcomes: string[] = [];
  return {
    ...queue,
    outcomes,
    print: (text: string, request: Partial<PrintRequest> = {}) =>
      queue.enqueuePrint({
        kind: 'receipt',
        label: text,
        payload: escpos.concat(escpos.init(), escpos.text(`${text}\n`)),
        onDone: () => outcomes.push(`${text}: done`),
        onFailed: (error) => outcomes.push(`${text}: ${error}`),
        ...request,
      }),
  };
}

const OFF: PrinterDevice = { id: '127.0.0.1:1', name: 'Mati', transport: 'lan' };

beforeEach(async () => {
  await fastStore.hydrate();
  const { startPaperPrinter } = await import('./paperPrinter.fixture');
  [kitchen, cashier] = await Promise.all([startPaperPrinter(), startPaperPrinter()]);
});

afterEach(async () => {
  vi.useRealTimers();
  await Promise.all([kitchen.stop(), cashier.stop()]);
  for (const [key] of fastStore.readRange('meradin.')) fastStore.remove(key);
});

test.each([
  ['its own station', { bar: 'kitchen', __dapur__: 'cashier' }, 'kitchen'],
  ['the kitchen', { __dapur__: 'kitchen', '': 'cashier' }, 'kitchen'],
  ['the cashier', { '': 'cashier' }, 'cashier'],
] as const)('prints a ticket for the bar at %s', async (_where, stations, expected) => {
  const printers = { kitchen, cashier };
  const till = await startTill(
    Object.fromEntries(Object.entries(stations).map(([station, name]) => [station, printers[name].device])),
  );
  till.print('2 x Teh', { kind: 'kitchen_ticket', station: 'Bar ' });
  await vi.waitFor(() => expect(till.outcomes).toEqual(['2 x Teh: done']));
  expect(printers[expected].printed()).toEqual(['2 x Teh']);
});

test('a printer that is off holds up only its own slips, and never lets a ticket go elsewhere', async () => {
  const till = await startTill({ __dapur__: OFF, '': cashier.device });
  const ticket = till.print('2 x Teh', { kind: 'kitchen_ticket', station: 'bar' });
  till.print('Struk 1');
  till.print('Struk 2');
  await vi.waitFor(() => expect(cashier.printed()).toEqual(['Struk 1', 'Struk 2']));
  expect(till.getPrintJobs().find(({ id }) => id === ticket.id)).toMatchObject({
    status: 'pending',
    attempts: 1,
  });
});
