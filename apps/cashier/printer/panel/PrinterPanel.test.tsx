/*
 * Drives the printer panel and the print notices as a cashier would, by pressing and typing,
 * against a paper printer started by a fixture for each test. Slips go through the real queue and
 * registry, and the tests then compare what the printer received with what the screen says. Faults
 * are switched on and off on the fixture between presses, so the order of steps matters. The
 * labels are matched in Indonesian. Many checks have no expect, because getByText and getByRole
 * throw when they find nothing or more than one match.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { concat, init, text } from '../escpos';
import { PrintNotices } from '../PrintNotices';
import { startPaperPrinter } from '../paperPrinter.fixture';
import { SIMULATED_PRINTERS } from '../printerDevice';
import type { PrintJobKind } from '../printJob';
import { enqueuePrint, getPrintJobs } from '../queue';
import {
  applyStationChanges,
  getAllStationPairings,
  getKnownPrinters,
  refreshStoredNames,
} from '../registry';
import { PrinterPanel } from './PrinterPanel';

// Replaces the platform's links with those of the fixture, so that connecting works under Node.
// Only Bluetooth and LAN are offered as kinds.
vi.mock('../../platform/printer/printerLink', async () => {
  // Imported inside the factory because vitest moves vi.mock above the file's imports, where an
  // imported name couldn't be used yet.
  const { nodeLinks } = await import('../paperPrinter.fixture');
  // One printer is seen twice and one device isn't a printer. The first test relies on both: the
  // double must be offered once and the headset not at all.
  const seen = ['RPP02N', 'Headset', 'RPP02N'].map((name) => ({ id: name, name }));
  return { printerLinks: { ...nodeLinks, kinds: ['bluetooth', 'lan'], list: async () => seen } };
});

let printer: Awaited<ReturnType<typeof startPaperPrinter>>;
beforeEach(async () => {
  printer = await startPaperPrinter();
});
// Each test has its own printer, so faults and printed slips don't carry over to the next.
afterEach(() => printer.stop());

/** What stands in front: the sheet that is open, or else the panel. */
const front = () => {
  // Looks for the sheet afresh at each call, since one press may open or close it. Without this
  // scope, a button in the panel behind could match as well.
  const sheet = screen.queryByRole('dialog');
  return sheet ? within(sheet) : screen;
};
const press = (name: string | RegExp) => fireEvent.click(front().getByRole('button', { name }));
const type = (name: string, value: string) =>
  fireEvent.change(front().getByRole('textbox', { name }), { target: { value } });
/**
 * Waits, because the answer of a printer comes later than the press that asked for it.
 */
const shows = (text: string | RegExp) => waitFor(() => front().getByText(text));

// Goes through the whole life of a pairing: address, trial slips, roles, a refused change and
// forgetting.
test('a network printer is typed in, tried until its paper is right, and then prints everything', async () => {
  renderInTill(<PrinterPanel />);
  press('Sambungkan printer');
  // Finding a single button also proves that the double was dropped, as two matches would make the
  // query fail.
  await screen.findByRole('button', { name: 'Pilih RPP02N' });
  expect(screen.queryByRole('button', { name: 'Pilih Headset' })).toBeNull();

  press('Printer jaringan');
  // Only three of the four numbers, so the form has to object before it connects.
  type('Alamat IP', '192.168.1');
  press('Sambungkan');
  screen.getByText(/^Alamat IP berisi empat angka/);
  // The fixture's id is its host and port joined by a colon, the same form in which a network
  // printer is stored.
  const [address, port] = printer.device.id.split(':');
  type('Alamat IP', address!);
  type('Port', port!);
  type('Nama printer', 'Depan');
  // Connecting succeeds and the trial slip is sent, but the printer then reports that it has no
  // paper.
  printer.faults.noPaper = true;
  press('Sambungkan');
  await shows('Kertas printer habis.');

  printer.faults.noPaper = false;
  press('Cetak lagi');
  await shows('Kertasnya seperti ini?');
  press('80 mm');
  // The slip sent without paper counts too, as the printer had taken its bytes. Then come the
  // repeat and the one for the wider paper, so the first lines measure 32, 32 and 48 characters.
  await waitFor(() => expect(printer.printed()).toHaveLength(3));
  expect(printer.printed().map((slip) => slip.split('|')[0]!.length)).toEqual([32, 32, 48]);

  await shows('Kertasnya seperti ini?');
  press('Ya, sudah benar');
  press('Simpan');
  press('Selesai');
  const depan = { id: printer.device.id, name: 'Depan', transport: 'lan' };
  // One printer serves both stations, and the known printers still list it once.
  expect([getAllStationPairings(), getKnownPrinters()]).toEqual([{ '': depan, __dapur__: depan }, [depan]]);

  // Nothing else could take the receipts over, so unticking is refused and the note says why.
  fireEvent.click(screen.getByRole('checkbox', { name: 'Struk' }));
  screen.getByText('Belum ada printer lain untuk struk, jadi tetap di sini.');

  // The first press opens the sheet, the second confirms in it; front() moves from the card to the
  // sheet in between.
  press('Lepas');
  press('Lepas printer');
  await screen.findByText('Belum ada printer');
  expect(getAllStationPairings()).toEqual({});
});

test('the printer of a kitchen’s own display is asked about tickets only', async () => {
  renderInTill(<PrinterPanel isDisplay />);
  press('Sambungkan printer');
  press('Printer jaringan');
  const [address, port] = printer.device.id.split(':');
  type('Alamat IP', address!);
  type('Port', port!);
  press('Sambungkan');
  await shows('Kertasnya seperti ini?');
  press('Ya, sudah benar');
  // A single role is offered, where the till's own panel has receipts as well.
  expect(front().getAllByRole('checkbox')).toHaveLength(1);
  // Takes away the only role, so saving has to be refused with a note; the second click puts it
  // back and saving goes through.
  fireEvent.click(front().getByRole('checkbox', { name: /dapur/i }));
  press('Simpan');
  front().getByText(/^Belum ada printer lain untuk .*dapur/);
  fireEvent.click(front().getByRole('checkbox', { name: /dapur/i }));
  press('Simpan');
  press('Selesai');
  expect(Object.keys(getAllStationPairings())).toContain('__dapur__');
  // Opening the drawer belongs to receipts, which this panel doesn't offer.
  expect(screen.queryByRole('button', { name: 'Buka laci' })).toBeNull();
});

// Checks that a name given by hand outlives both the name the device reports and a later pairing
// that still carries it.
test('two printers that call themselves the same can be told apart by names of one’s own', () => {
  const [bar, kitchen] = ['a', 'b'].map((id) => ({
    id,
    name: 'Printer serial',
    transport: 'serial' as const,
  }));
  applyStationChanges([
    { station: '', device: bar! },
    { station: '__dapur__', device: kitchen! },
  ]);
  renderInTill(<PrinterPanel />);
  // The second card is the kitchen's, in the order of the pairings above.
  const name = screen.getAllByRole('textbox', { name: 'Nama' })[1]!;
  fireEvent.change(name, { target: { value: ' Dapur ' } });
  // Leaving the field is what saves the name, trimmed of its spaces.
  fireEvent.blur(name);
  // From here on the device is passed with its old name twice, once as reported by the platform
  // and once in a new pairing. Neither may undo the rename, so the bar gets "Dapur" too.
  refreshStoredNames([kitchen!]);
  applyStationChanges([{ station: 'bar', device: kitchen! }]);
  const names = Object.values(getAllStationPairings()).map((device) => device.name);
  expect(names).toEqual(['Printer serial', 'Dapur', 'Dapur']);
});

// Port 9100 is the usual one and is left out of the card, while 9101 has to be shown.
test('a network printer’s card says where the till looks for it', () => {
  const at = (id: string) => ({ id, name: 'Printer', transport: 'lan' as const });
  applyStationChanges([
    { station: '', device: at('192.168.1.50:9100') },
    { station: '__dapur__', device: at('192.168.1.60:9101') },
  ]);
  renderInTill(<PrinterPanel />);
  screen.getByText('LAN · 192.168.1.50');
  screen.getByText('LAN · 192.168.1.60:9101');
});

const print = (label: string, kind: PrintJobKind = 'receipt') =>
  enqueuePrint({ kind, label, payload: concat(init(), text('2 Kopi Susu\n')) });

// The failed slip is offered again by the notice, and the retry runs under the same job id.
test('a slip that failed is told of, with a button that prints it again', async () => {
  applyStationChanges([{ station: '', device: printer.device }]);
  renderInTill(<PrintNotices />);
  printer.faults.noPaper = true;
  const { id } = print('Struk 7');
  await screen.findByText('Gagal mencetak Struk 7');
  printer.faults.noPaper = false;
  press('Cetak lagi');
  await waitFor(() => expect(getPrintJobs().find((job) => job.id === id)?.status).toBe('done'));
  // Printed twice, because the first slip had reached the printer before it told of the missing
  // paper.
  expect(printer.printed()).toEqual(['2 Kopi Susu', '2 Kopi Susu']);
});

// The printer may still hold the ticket and print it once paper is in, so a button that sends it
// again could give the kitchen the same order twice.
test('a ticket that comes out with the next roll isn’t printed again before somebody has looked', async () => {
  applyStationChanges([{ station: '__dapur__', device: printer.device }]);
  renderInTill(<PrintNotices />);
  printer.faults.noPaper = true;
  print('Tiket 9', 'kitchen_ticket');
  await screen.findByText('Gagal mencetak Tiket 9');
  expect(screen.queryByRole('button', { name: 'Cetak lagi' })).toBeNull();
});

// Needs no fixture printer: the slip goes to a simulated one, and its paper opens from the notice.
test('the simulated printer shows its paper on the screen', async () => {
  applyStationChanges([{ station: '', device: SIMULATED_PRINTERS[0]! }]);
  renderInTill(<PrintNotices />);
  print('Struk 8');
  await screen.findByText('Keluar di printer simulasi: Struk 8');
  press('Lihat');
  const paper = within(await screen.findByRole('dialog', { name: 'Hasil cetak' }));
  paper.getByText('Struk 8');
  paper.getByText('2 Kopi Susu');
});
