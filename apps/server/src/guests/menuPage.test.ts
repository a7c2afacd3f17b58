import { createHash } from 'node:crypto';
import { Window } from 'happy-dom';
import { expect, test, vi } from 'vitest';
import type { Db } from '../core/store/store.ts';
import { openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import type { MenuTexts } from './menuTexts.ts';

const [ORDER, AGAIN] = [/^Pesan$/, /^Kirim lagi$/];

async function startTable(pay_mode: 'order_first' | 'pay_first' = 'order_first') {
  const server = await startTestServer();
  const shop = await server.business({ outlet: { pay_mode } });
  const { owner, outlet } = shop;
  const till = await openTill(shop);
  const addDish = async (name: string) => {
    const dish = { name_localized: { 'id-ID': name }, kind: 'menu_item', unit_price_minor: 28_000 };
    return (await owner.post('/v1/items', dish)).body.item as { id: string };
  };
  const { id: table_id } = (await owner.post('/v1/tables', { outlet_id: outlet.id, code: '1' })).body;
  const code = { client_event_id: crypto.randomUUID(), outlet_id: outlet.id, mode: 'self_order', table_id };
  const { token } = (await owner.post('/v1/qr-codes', code)).body.qr_code;
  const path = `/m/qr/${token}`;
  const dishes = async () => {
    const { orders } = (await till.get(`/v1/orders/active?outlet_id=${outlet.id}`)).body;
    return orders.flatMap(({ lines }: { lines: { name: string; quantity: string }[] }) =>
      lines.map(({ name, quantity }) => `${quantity} ${name}`),
    );
  };

  /** A page on a guest's phone, which may have opened others. */
  const openPage = async (
    answer = (to: string, body: object): Promise<{ status: number; body: unknown }> =>
      server.nobody.post(to, body),
    known?: Window,
  ) => {
    const settings = { enableJavaScriptEvaluation: true, suppressInsecureJavaScriptEnvironmentWarning: true };
    const page = new Window({ url: server.url + path, settings });
    if (known) Object.defineProperty(page, 'localStorage', { value: known.localStorage });
    const send = async (to: string, { body }: { body: string }) => {
      const { status, body: said } = await answer(to, JSON.parse(body));
      return { ok: status < 300, status, json: async () => said };
    };
    Object.assign(page, { fetch: send });
    page.document.write((await server.nobody.get(path)).body);
    const press = async (...names: RegExp[]) => {
      for (const name of names) {
        await vi.waitFor(() => {
          const buttons = [...page.document.querySelectorAll('button')];
          const button = buttons.find(({ textContent, disabled }) => !disabled && name.test(textContent));
          expect(button, `${name}`).toBeDefined();
          button!.click();
        });
      }
    };
    const isDone = () => vi.waitFor(() => expect(page.document.querySelector('.done')).not.toBeNull());
    return { page, press, isDone };
  };
  return { server, owner, path, addDish, openPage, dishes };
}

test.each([
  ['that may have arrived stays as it was while the server is too busy', ['lost', 'busy'], [AGAIN, AGAIN]],
  ['that was refused can be sent as soon as the server has time', ['busy'], [ORDER]],
])('an order %s', async (_, fates, then) => {
  const { server, addDish, openPage, dishes } = await startTable();
  await addDish('Latte');
  const { page, press, isDone } = await openPage(async (to, body) => {
    const fate = to.includes('/basket') ? undefined : fates.shift();
    if (fate === 'busy') return { status: 429, body: {} };
    const answer = await server.nobody.post(to, body);
    if (fate === 'lost') throw new Error('no connection');
    return answer;
  });
  await press(/Latte/, /^Tambah$/, /Pesanan Anda.*Rp/, ORDER, ...then);
  await isDone();
  expect(await dishes()).toEqual(['1 Latte']);
  await page.happyDOM.close();
  await server.close();
});

test.each([
  ['order_first', ORDER, null, /^Pesanan diterima.*Sudah masuk ke bon/],
  ['pay_first', /^Pesan, bayar di kasir$/, 'unpaid', /^Silakan bayar di kasir.*Nomor/],
] as const)('guests who "%s" read first what they have to do', async (pay_mode, send, state, told) => {
  const { server, addDish, openPage } = await startTable(pay_mode);
  await addDish('Latte');
  const { page, press, isDone } = await openPage();
  await press(/Latte/, /^Tambah$/, /Pesanan Anda.*Rp/, send);
  await isDone();
  const news = page.document.querySelector('.done')!;
  // It has the tick wherever it has no state of its own.
  expect(news.getAttribute('data-state')).toBe(state);
  expect(news.textContent).toMatch(told);
  await page.happyDOM.close();
  await server.close();
});

test.each([
  ['goes on showing the counter how its order went', [], false],
  ['closes a dish that was meant for an older order', [/^Kembali ke menu$/, /Latte/], true],
])('a page to which guests come back from another one %s', async (_, presses, closes) => {
  const { server, addDish, openPage } = await startTable('pay_first');
  await addDish('Latte');
  const first = await openPage();
  const order = [/Latte/, /^Tambah$/, /Pesanan Anda/, /^Pesan, bayar di kasir$/];
  await first.press(...order);
  await first.isDone();
  await first.press(...presses);
  const second = await openPage(undefined, first.page);
  await second.press(...order);
  await second.isDone();
  const back = vi.spyOn(first.page.history, 'back');
  first.page.document.dispatchEvent(new first.page.Event('visibilitychange'));
  expect(back).toHaveBeenCalledTimes(Number(closes));
  for (const { page } of [first, second]) await page.happyDOM.close();
  await server.close();
});

test('a dish that is newer than the page to which guests come back stays in their order', async () => {
  const { server, addDish, openPage, dishes } = await startTable();
  const first = await openPage();
  await addDish('Puding');
  const second = await openPage(undefined, first.page);
  await second.press(/Puding/, /^Tambah$/);
  first.page.document.dispatchEvent(new first.page.Event('visibilitychange'));
  await first.press(/Pesanan Anda/, ORDER);
  await first.isDone();
  expect(await dishes()).toEqual(['1 Puding']);
  for (const { page } of [first, second]) await page.happyDOM.close();
  await server.close();
});

test('a phone whose storage is full keeps what was chosen since', async () => {
  const { server, addDish, openPage, dishes } = await startTable();
  for (const name of ['Latte', 'Puding']) await addDish(name);
  const { page, press, isDone } = await openPage();
  await press(/Latte/, /^Tambah$/);
  const { localStorage } = page;
  const full = { getItem: (key: string) => localStorage.getItem(key) };
  Object.defineProperty(page, 'localStorage', { value: full });
  await press(/Puding/, /^Tambah$/);
  page.document.dispatchEvent(new page.Event('visibilitychange'));
  await press(/Pesanan Anda/, ORDER);
  await isDone();
  expect(await dishes()).toEqual(['1 Latte', '1 Puding']);
  await page.happyDOM.close();
  await server.close();
});

test('a sum whose answer was lost comes by itself', async () => {
  const { server, addDish, openPage } = await startTable();
  await addDish('Latte');
  const fates = ['lost'];
  const { page, press } = await openPage(async (to, body) => {
    if (fates.pop()) throw new Error('no connection');
    return server.nobody.post(to, body);
  });
  await press(/Latte/, /^Tambah$/, /Pesanan Anda/);
  const basket = () => page.document.querySelector('.card')?.textContent;
  await vi.waitFor(() => expect(basket()).toContain('Jumlahnya belum bisa dihitung'));
  await vi.waitFor(() => expect(basket()).toMatch(/Total.*28\.000/), { timeout: 20_000 });
  await page.happyDOM.close();
  await server.close();
});

test('pictures that still come make room for the order, and come after it', async () => {
  const { server, addDish, openPage } = await startTable();
  await addDish('Latte');
  const { page, press } = await openPage();
  const picture = page.document.createElement('img');
  Object.defineProperty(picture, 'complete', { value: false });
  picture.setAttribute('src', '/latte');
  page.document.querySelector('main')!.append(picture);
  await press(/Latte/, /^Tambah$/, /Pesanan Anda/);
  await vi.waitFor(() => expect(picture.hasAttribute('src')).toBe(false));
  await press(/^×$/);
  await vi.waitFor(() => expect(picture.src).toMatch(/\/latte$/));
  await page.happyDOM.close();
  await server.close();
});

test('a dish that has got a choice since is chosen again, and the rest of the order stays', async () => {
  const { server, owner, addDish, openPage, dishes } = await startTable();
  await addDish('Latte');
  const pudding = await addDish('Puding');
  const before = await openPage();
  await before.press(/Puding/, /^Tambah$/, /Latte/, /^Tambah$/);

  const sauce = {
    name_localized: { 'id-ID': 'Saus' },
    is_required: true,
    selection_min: 1,
    selection_max: 1,
  };
  const { id: group_id } = (await owner.post('/v1/modifier-groups', sauce)).body;
  const vanilla = { name_localized: { 'id-ID': 'Vanila' }, price_delta_minor: 0 };
  await owner.post(`/v1/modifier-groups/${group_id}/modifiers`, vanilla);
  await owner.post(`/v1/items/${pudding.id}/modifier-groups`, { group_id });
  await before.press(/Pesanan Anda/, ORDER, /^Muat ulang$/);

  const { page, press, isDone } = await openPage(undefined, before.page);
  await press(/Pesanan Anda.*Rp/, ORDER);
  await isDone();
  expect(await dishes()).toEqual(['1 Latte']);
  for (const each of [before.page, page]) await each.happyDOM.close();
  await server.close();
});

test('guests read of each dish what not everybody eats', async () => {
  const server = await startTestServer();
  const { owner, outlet } = await server.business({});
  const dish = (name: string) => ({
    name_localized: { 'id-ID': name },
    kind: 'menu_item',
    unit_price_minor: 40_000,
  });
  await owner.post('/v1/items', { ...dish('Babi Kecap'), contains_pork: true, contains_alcohol: true });
  await owner.post('/v1/items', {
    ...dish('Soto'),
    allergens: ['egg', 'soy'],
    subtitle_localized: { 'en-US': 'Hot & sour' },
  });
  const { id: table_id } = (await owner.post('/v1/tables', { outlet_id: outlet.id, code: '1' })).body;
  const code = { client_event_id: crypto.randomUUID(), outlet_id: outlet.id, mode: 'self_order', table_id };
  const { token } = (await owner.post('/v1/qr-codes', code)).body.qr_code;
  const page = (await server.nobody.get(`/m/qr/${token}?lang=en`)).body as string;
  expect(page.match(/<strong>[^<]+<\/strong>(<(em|i)>[^<]+<\/\2>)?/g)).toEqual([
    '<strong>Babi Kecap</strong><em>Contains pork · Contains alcohol</em>',
    '<strong>Soto</strong><i>Hot &amp; sour</i>',
  ]);
  expect(page).toContain('"allergens":"Allergens: egg, soy"');
  await server.close();
});

test.each([
  [
    'what is added',
    { default_service_charge_pct: '5' },
    false,
    'Harga belum termasuk biaya layanan dan pajak.',
  ],
  [
    'no tax that is in them',
    { default_service_charge_pct: '5' },
    true,
    'Harga belum termasuk biaya layanan.',
  ],
  ['nothing where guests pay what they read', {}, true, undefined],
])('the prices of a menu are said to leave out %s', async (_, charges, tax_inclusive_override, said) => {
  const server = await startTestServer();
  const { owner, outlet } = await server.business({ outlet: { pb1_rate: '10', ...charges } });
  const dish = { name_localized: { 'id-ID': 'Soto' }, kind: 'menu_item', unit_price_minor: 40_000 };
  await owner.post('/v1/items', { ...dish, tax_inclusive_override });
  const page = (await server.nobody.get(`/pesan/${outlet.id}?lang=id`)).body as string;
  expect(page).toContain('Soto');
  expect(/<p class="left-out">(.*?)<\/p>/.exec(page)?.[1]).toBe(said);
  await server.close();
});

test('where no dish of a section has a photo, none leaves room for one', async () => {
  const { server, addDish, openPage } = await startTable();
  await addDish('Latte');
  const { page } = await openPage();
  const list = page.document.querySelector('ul')!;
  list.after(list.cloneNode(true));
  const pictures = [...page.document.querySelectorAll('.pic')];
  pictures[1]!.innerHTML = '<img alt="">';
  expect(pictures.map((each) => page.getComputedStyle(each).display)).toEqual(['none', 'grid']);
  await page.happyDOM.close();
  await server.close();
});

test('phones run the page’s code also where its files have the line ends of Windows', async () => {
  vi.resetModules();
  vi.doMock('node:fs', async (original) => {
    const fs = await original<typeof import('node:fs')>();
    return { ...fs, readFileSync: (file: string) => fs.readFileSync(file, 'utf8').replace(/\r?\n/g, '\r\n') };
  });
  const { menuPage } = await import('./menuPage.ts');
  vi.doUnmock('node:fs');
  vi.resetModules();
  const [db, text] = [{ list: () => [] } as unknown as Db, {} as MenuTexts];
  const menu = { lang: 'id', title: 'Warung', place: 'Meja 1', text, dishes: [], isServing: true } as const;
  const { content, headers } = menuPage(db, menu);
  const [, code = ''] = /<script>(.*)<\/script>/s.exec(content as string)!;
  const hash = createHash('sha256').update(code.replaceAll('\r\n', '\n')).digest('base64');
  expect(headers?.['Content-Security-Policy']).toContain(`'sha256-${hash}'`);
});
