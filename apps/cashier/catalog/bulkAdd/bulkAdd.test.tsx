/*
 * Checks the states of rows on their own, then works the whole table through the menu view against
 * a test server. The later tests type into whatever element has the focus, so they also prove that
 * Enter, Tab and scans open the right cell. The tests share one server, with caches cleared and
 * the staff locked after each.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { clearAllCaches } from '../../api/clearCaches';
import { lockStaff } from '../../session/staffSession';
import { startTillServer } from '../../testing/startTillServer';
import { openMenuView, press, stored } from '../menu/menuView.fixture';
import { closeBulkAdd, getBulkAdd, openBulkAdd } from './bulkAddStore';
import { type BulkRow, bulkRowStates, troubledField } from './bulkRows';
import { rowTrouble } from './rowTrouble';

// It works once whenever a row is drawn that nobody types into.
vi.mock('./rowTrouble', { spy: true });

/**
 * The cost stays empty, as bulkRowStates reads it only to tell whether a row is empty.
 */
const row = (key: string, name: string, price = '', barcode = ''): BulkRow => ({
  key,
  name,
  price,
  barcode,
  cost: '',
});

test('a row says what keeps it from being sold, and which field mends it', () => {
  // Known names are stored in the form that nameKey gives, so 'Gula' below meets 'gula'.
  const known = { names: new Set(['gula']), barcodes: new Map([['111', 'Teh Botol']]) };
  const rows = [
    row('a', 'Sabun', '4000', '222'),
    row('b', ' sabun ', '5000'),
    row('c', 'Kopi'),
    row('d', 'Gula', '1'),
    row('e', 'Teh', '1', '111'),
    row('f', 'Susu', '1', '222'),
    row('g', '', '500'),
    row('h', 'Roti', '1'),
    row('i', 'Keju', '1'),
    row('j', ''),
  ];
  // Row h was sent without an answer and i was refused for its price. Both would be ready
  // otherwise.
  const states = bulkRowStates(rows, known, new Set(['h']), { i: 'price_too_large' });
  expect(states.map((state) => [state.kind, troubledField(state)])).toEqual([
    ['ready', null],
    ['dupName', 'name'],
    ['noPrice', 'price'],
    ['exists', 'name'],
    ['barcodeUsed', 'barcode'],
    ['dupBarcode', 'barcode'],
    ['noName', 'name'],
    ['pending', null],
    ['refused', 'price'],
    ['empty', null],
  ]);
  // `line` counts from 1: row a is at index 0.
  expect(states[1]).toEqual({ kind: 'dupName', line: 1 });
});

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

/**
 * Enter may move the focus, so the next call writes into the cell that the last one opened.
 */
const typeNext = (text: string) => {
  const field = document.activeElement as HTMLInputElement;
  fireEvent.change(field, { target: { value: text } });
  fireEvent.keyDown(field, { key: 'Enter' });
};

test('rice is typed once, with its price per kilogram, and Tab opens the next cell', async () => {
  const shop = await openMenuView(server);
  act(openBulkAdd);
  fireEvent.change(document.activeElement!, { target: { value: 'Beras' } });
  // Kept before the spy takes its place, so that other queries still get the real answer. Focus
  // set by the test then counts as focus from the keyboard.
  const { matches } = Element.prototype;
  vi.spyOn(Element.prototype, 'matches').mockImplementation(function (this: Element, query) {
    return query === ':focus-visible' || matches.call(this, query);
  });
  for (const [cell, text] of [
    ['Harga jual 1', '15000'],
    ['Modal 1', '13200'],
  ]) {
    // Focus alone has to open the cell. After it, the active element is the text field and no
    // longer the button.
    act(() => screen.getByRole('button', { name: cell }).focus());
    fireEvent.change(document.activeElement!, { target: { value: text } });
  }
  // The label names the unit as it is now, so this press turns pieces into kilograms.
  press('Per 1, Satuan');
  press('Simpan 1 produk');
  await screen.findByText('1 produk siap dijual');
  expect(await stored(shop, 'Beras')).toMatchObject([
    { kind: 'weight', weight_unit_label: 'kg', unit_price_minor: 15_000, unit_cost_minor: 13_200 },
  ]);
});

test('a delivery note is typed with Enter and a scanner, survives a restart, and is saved once', async () => {
  const shop = await openMenuView(server);
  act(openBulkAdd);
  // Name, price, cost and barcode of the first row; the last Enter opens the name of the second.
  for (const text of ['Sabun', '4000', '3000', '8992222222222']) typeNext(text);
  // Some scanners send Enter twice.
  typeNext('');
  // A scanner doesn't ask which field takes its code.
  typeNext('8993333333333');
  // The scan left the cursor in the emptied name, so this lands in the same row as the code.
  typeNext('Odol');
  expect(getBulkAdd()?.rows[1]).toMatchObject({ name: 'Odol', barcode: '8993333333333' });
  // The next code takes the place of the one that stands there.
  press('Barcode 2, 8993333333333');
  const { selectionStart, selectionEnd } = await waitFor(() => {
    const field = document.activeElement as HTMLInputElement;
    expect(field.selectionEnd).toBeGreaterThan(field.selectionStart!);
    return field;
  });
  // All 13 digits are selected, so the next scan replaces them.
  expect([selectionStart, selectionEnd]).toEqual([0, 13]);

  // Closing empties the store but not the device, so opening again has to read the draft back from
  // there.
  act(closeBulkAdd);
  act(openBulkAdd);
  expect(screen.getByRole('button', { name: 'Harga jual 2, Isi harga' })).toBeTruthy();
  // One answer is lost, which leaves the row pending until the second save.
  server.fail(/import$/, { dropAnswer: true }, { times: 1 });
  press('Simpan 1 produk');
  await screen.findByText('Menunggu jawaban');
  await screen.findByText(/^Tidak ada koneksi ke server/);
  const save = () => screen.getByRole('button', { name: 'Simpan 1 produk' });
  await waitFor(() => expect(save().getAttribute('aria-disabled')).toBeNull());
  press('Simpan 1 produk');
  await screen.findByText('1 produk siap dijual');
  // An array has to match in length too, so a second Sabun would fail here.
  expect(await stored(shop, 'Sabun')).toMatchObject([
    { unit_price_minor: 4_000, unit_cost_minor: 3_000, barcode: '8992222222222', is_inventory_tracked: true },
  ]);
  screen.getByText('Masih di daftar: 1 belum lengkap');
  press('Selesaikan sisanya');
  // The saved row has left the draft, while Odol still waits for its price above the empty row.
  await waitFor(() => expect(getBulkAdd()?.rows.map(({ name }) => name)).toEqual(['Odol', '']));
});

test('a letter draws the row that it is typed into, and no other', async () => {
  await openMenuView(server);
  act(openBulkAdd);
  for (const text of ['Sabun', '4000', '', '', 'Odol', '9000', '', '', 'S']) typeNext(text);
  press('Nama 3, S');
  // Typing the rows has called the spy already; only the next letter is to count.
  vi.clearAllMocks();
  fireEvent.change(document.activeElement!, { target: { value: 'Si' } });
  expect(getBulkAdd()?.rows.map(({ name }) => name)).toEqual(['Sabun', 'Odol', 'Si', '']);
  expect(rowTrouble).not.toHaveBeenCalled();
});
