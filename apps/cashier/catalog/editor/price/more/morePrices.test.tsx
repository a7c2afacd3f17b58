/*
 * Works the price sheets through the menu screen against a test server, then checks the rules
 * behind them as plain functions. The screen tests find buttons by their Indonesian labels and
 * look at what is shown, what the server has stored, or both. Several write to the server directly
 * and send a catalog signal, which stands for a change made elsewhere. One server serves the whole
 * file, so each test opens a menu of its own, and caches and the staff session are cleared in
 * between.
 */
import type { CatalogItem, ChannelPrice } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { clearAllCaches } from '../../../../api/clearCaches';
import { emitStreamSignal } from '../../../../api/stream/streamSignals';
import { lockStaff } from '../../../../session/staffSession';
import { startTillServer } from '../../../../testing/startTillServer';
import { openMenuView, press, stored, type } from '../../../menu/menuView.fixture';
import { channelForm, ruleChanges, rulesOf, wantedRules } from './channelForm';
import { planInstant } from './planTime';
import { platformPriceGap } from './priceChannels';

const server = await startTillServer();
// The caches outlive a test, so without this the next one could start with the items and the
// session of the last.
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

/**
 * Several open layers can have a button of the same name; the last in the document is taken for
 * the topmost.
 */
const last = (name: string) => fireEvent.click(screen.getAllByRole('button', { name }).at(-1)!);
/** A sheet that saves has no "Tutup" yet: what lies below it would be closed. */
const closeSheet = () =>
  waitFor(() => {
    // Looked up again on each try, and only within the last dialog, so that the wait lasts until
    // that very sheet can be closed.
    const sheet = screen.getAllByRole('dialog').at(-1)!;
    fireEvent.click(within(sheet).getByRole('button', { name: 'Tutup' }));
  });
/**
 * Opens the pad of a field, taps its keys and confirms. The keys 1, 8 and 000 make 18,000.
 */
function enter(field: string, ...keys: string[]): void {
  last(field);
  for (const key of keys) press(key);
  last('Lanjut');
}

// The steps build on each other: the takeaway price of 18,000 and the tier of 15,000 from five are
// what the later doubts are about.
test('an owner gives takeaway a price, a lower one for five, and a new one now', async () => {
  const shop = await openMenuView(server);
  // Reads from the server at each call, so that every check sees what is stored by then.
  const item = async () => (await stored(shop, 'Bolu Pandan'))[0]!;
  press(/^Bolu Pandan/);
  press('Harga');
  press('Harga per jenis pesanan');
  press('Bawa pulang');
  enter('Harga jual', '1', '8', '000');
  last('Simpan');
  await screen.findByText('Rp 18.000');
  await closeSheet();
  await waitFor(async () =>
    expect(rulesOf((await item()).channel_prices, 'takeaway')).toMatchObject([{ price_minor: 18_000 }]),
  );

  press('Harga beli banyak');
  enter('Mulai berapa', '5');
  // 95,000 each for five is more than one costs, so a question comes instead of a write. Choosing
  // to correct it leaves the quantity of 5 in the form, and only the price is entered again.
  enter('Harga satuannya', '9', '5', '000');
  press('Tambah harga');
  await screen.findByText(/^Rp 95.000 lebih mahal dari harga satu/);
  last('Perbaiki');
  enter('Harga satuannya', '1', '5', '000');
  press('Tambah harga');
  await screen.findByText('Mulai 5');
  await closeSheet();
  expect((await item()).qty_price_tiers).toMatchObject([{ min_qty: 5, unit_price_minor: 15_000 }]);

  press('Harga per jenis pesanan');
  press('Bawa pulang');
  // 14,000 for one would undercut the 15,000 that each of five costs, so the same doubt is raised
  // from the other side.
  enter('Harga jual', '1', '4', '000');
  last('Simpan');
  await screen.findByText('Beli banyak jadi lebih mahal dari Rp 14.000');
  last('Perbaiki');
  await closeSheet();

  press('Harga terjadwal');
  // A planned price is held against the tiers too: 14,000 is questioned, 21,000 goes through.
  enter('Harga baru', '1', '4', '000');
  press('Jadwalkan');
  await screen.findByText('Beli banyak jadi lebih mahal dari Rp 14.000');
  last('Perbaiki');
  enter('Harga baru', '2', '1', '000');
  press('Jadwalkan');
  fireEvent.click(await screen.findByRole('button', { name: 'Pakai sekarang' }));
  // Putting the plan into force at once has to change the usual price of the item, not just empty
  // the list.
  await waitFor(async () => expect((await item()).unit_price_minor).toBe(21_000));
});

// Guards that saving sends what was typed over the newest prices, not over those from when the
// sheet was opened.
test('a price that was lowered elsewhere stays low beside the one that is typed', async () => {
  const shop = await openMenuView(server);
  const [{ id, variants = [] }] = (await stored(shop, 'Kafe Latte')) as [CatalogItem];
  const [regular, large] = variants.map((size) => size.id);
  const write = async (variant_id: string | undefined, price_minor: number) => {
    const price = { channel: 'takeaway', mode: 'fixed', price_minor, variant_id };
    await shop.owner.post(`/v1/items/${id}/channel-prices`, price);
  };
  await write(regular, 31_000);
  await write(large, 36_000);
  // The prices were written past the screen, which learns of them only by this signal.
  emitStreamSignal(shop.outlet.id, { kind: 'catalog_changed' });
  press(/^Kafe Latte/);
  press('Harga');
  press('Harga per jenis pesanan');
  await screen.findByText(/31.000 – 36.000$/);
  press('Bawa pulang');
  enter('Harga jual · Besar', '4', '0', '000');
  // Lowered while the sheet is open with 40,000 typed for the large size. Saving has to give
  // 25,000 to 40,000; a stale form would bring the 31,000 back.
  await write(regular, 25_000);
  emitStreamSignal(shop.outlet.id, { kind: 'catalog_changed' });
  // The signal takes time to arrive. Saving before the new price is shown would test nothing.
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Harga jual · Reguler' }).textContent).toContain('25.000'),
  );
  last('Simpan');
  await screen.findByText(/25.000 – 40.000$/);
});

// The form starts with the first size, so the label names it before anything is tapped. After the
// second is chosen, both the label and the stored plan have to follow.
test('the button says which size gets the price', async () => {
  const shop = await openMenuView(server);
  press(/^Kafe Latte/);
  press('Harga');
  press('Harga beli banyak');
  screen.getByRole('button', { name: 'Tambah harga · Reguler' });
  await closeSheet();
  press('Harga terjadwal');
  screen.getByRole('button', { name: 'Jadwalkan · Reguler' });
  last('Besar');
  enter('Harga baru', '4', '0', '000');
  press('Jadwalkan · Besar');
  await screen.findByRole('button', { name: /^Batalkan / });
  const [{ id, variants = [] }] = (await stored(shop, 'Kafe Latte')) as [CatalogItem];
  const { body } = await shop.owner.get(`/v1/items/${id}/scheduled-prices`);
  expect(body.scheduled_prices).toMatchObject([{ item_variant_id: variants[1]!.id }]);
});

test('a price that is typed anew after a lost answer takes the place of the one that had arrived', async () => {
  const shop = await openMenuView(server);
  const [{ id }] = (await stored(shop, 'Bolu Pandan')) as [CatalogItem];
  press(/^Bolu Pandan/);
  press('Harga');
  // Enters 15,000, loses the answer, then enters 14,000 and sends again. Gives back what the
  // server lists in the end.
  const sendTwice = async (list: string, field: string, button: string) => {
    enter(field, '1', '5', '000');
    // The request gets through and only its answer is dropped, once, so the server has a price
    // that the screen knows nothing of.
    server.fail(new RegExp(`${list}$`), { dropAnswer: true }, { times: 1, method: 'POST' });
    press(button);
    await screen.findByRole('alert');
    enter(field, '1', '4', '000');
    press(button);
    await screen.findByRole('button', { name: /^(Hapus|Batalkan) / });
    const { body } = await shop.owner.get(`/v1/items/${id}/${list}`);
    await closeSheet();
    // The list is named with hyphens in the path and with underscores in the answer.
    return body[list.replaceAll('-', '_')];
  };
  press('Harga terjadwal');
  const planned = await sendTwice('scheduled-prices', 'Harga baru', 'Jadwalkan');
  // Just one plan is left: the sheet noticed that the answer held 15,000, cancelled that plan and
  // made another.
  expect(planned).toMatchObject([{ new_unit_price_minor: 14_000 }]);
  press('Harga beli banyak');
  enter('Mulai berapa', '5');
  const forMany = await sendTwice('qty-price-tiers', 'Harga satuannya', 'Tambah harga');
  // This sheet cancels nothing itself. It sends the second price under a new id, and the list
  // still has to end with a single tier from five.
  expect(forMany).toMatchObject([{ min_qty: 5, unit_price_minor: 14_000 }]);
});

test('each price of what is weighed is asked for by its unit, beside what a usual amount comes to', async () => {
  const shop = await openMenuView(server);
  const beans = { name_localized: { 'id-ID': 'Biji Gayo' }, kind: 'weight', weight_unit_label: 'gram' };
  await shop.owner.post('/v1/items', {
    ...beans,
    unit_price_minor: 150,
    client_event_id: crypto.randomUUID(),
  });
  emitStreamSignal(shop.outlet.id, { kind: 'catalog_changed' });
  await screen.findByRole('button', { name: /^Biji Gayo/ });
  // Tapped at once, it would be taken for the item that stood there before.
  type('Nama, SKU, atau barcode', 'Gayo');
  press(/^Biji Gayo/);
  press('Harga');
  // What follows the name of a sheet are the buttons to press before its price field is reached.
  for (const [sheet, ...way] of [['Harga terjadwal'], ['Harga per jenis pesanan', 'Bawa pulang']]) {
    press(sheet!);
    for (const name of way) press(name);
    last('Harga per gram');
    for (const key of ['1', '6', '000']) press(key);
    // 16,000 for a gram comes to 1,600,000 for 100 g.
    screen.getByText(/^Rp 1.600.000\/100 g/);
    last('Lanjut');
    await closeSheet();
  }
});

/**
 * An active fixed rule for one platform unless told otherwise. The id is made from the
 * differences, so rules that differ have different ids.
 */
const rule = (more: Partial<ChannelPrice>): ChannelPrice => ({
  id: JSON.stringify(more),
  channel: 'gofood',
  is_active: true,
  mode: 'fixed',
  ...more,
});

test('sizes have fixed prices of their own, and something added counts for all of them', () => {
  const small = rule({ variant_id: 's', price_minor: 20_000 });
  const whole = rule({ price_minor: 9_000 });
  // The takeaway rule has to be gone here, or it would be ended along with the others.
  const stored = rulesOf([small, whole, rule({ channel: 'takeaway' })], 'gofood');
  const form = channelForm('gofood', stored);
  // Lays the changed fields over the form as stored and gives what would be written and ended for
  // the sizes s and l.
  const changes = (part: object) => ruleChanges(stored, wantedRules({ ...form, ...part }, ['s', 'l']));

  const large = { channel: 'gofood', mode: 'fixed', price_minor: 25_000, variant_id: 'l' };
  // The small size keeps 20,000 and needs no write, the large one is new, and the rule for all
  // ends because fixed prices are now given by size.
  expect(changes({ amounts: { s: '20000', l: '25000' } })).toEqual({ write: [large], end: [whole] });
  // The percentage is for all sizes, so it takes the place of the rule without a size, which is
  // therefore written and not ended. Only the rule of the small size ends.
  expect(changes({ mode: 'markup_pct', percent: '12,5' })).toEqual({
    write: [{ channel: 'gofood', mode: 'markup_pct', markup_pct: '12.5' }],
    end: [small],
  });
  // With no markup typed no rule is wanted, so both stored ones end.
  expect(changes({ mode: 'markup_minor' })).toEqual({ write: [], end: [small, whole] });
});

test('names the platforms that still sell at the price of the place itself', () => {
  const outlet = { id: 'o', sales_platforms: ['shopeefood', 'gofood', 'grabfood'] } as Outlet;
  const sizes = ['s', 'l'];
  const gap = (channel_prices: ChannelPrice[]) =>
    platformPriceGap(
      { channel_prices, outlet_channels: [{ outlet_id: 'o', channel: 'shopeefood', is_active: false }] },
      [outlet],
      sizes,
    );
  // The first platform is switched off at the outlet and isn't named. The second has a price for s
  // but not for l, which still counts as a gap.
  expect(gap([rule({ variant_id: 's' })])).toEqual(['gofood', 'grabfood']);
  // With both sizes priced the second platform drops out, and the one without rules remains.
  expect(gap([rule({ variant_id: 's' }), rule({ variant_id: 'l' })])).toEqual(['grabfood']);
});

test('a planned price goes by the clock of the outlet', () => {
  // 18:30 UTC is 01:30 of the next day at an offset of 420 minutes, so the outlet's day is one
  // ahead of the UTC day.
  const lateInJakarta = Date.parse('2026-12-23T18:30:00.000Z');
  // Day 1 is the day after the outlet's today; 06:00 there is seven hours earlier in UTC, 23:00 of
  // the day before.
  expect(planInstant(lateInJakarta, 420, 1, '0600')).toBe('2026-12-24T23:00:00.000Z');
  // There is no hour 25, so no instant comes of it, rather than one on the following day.
  expect(planInstant(lateInJakarta, 420, 0, '2500')).toBeNull();
});
