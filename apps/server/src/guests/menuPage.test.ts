import { Window } from 'happy-dom';
import { expect, test, vi } from 'vitest';
import { openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const [ORDER, AGAIN] = [/^Pesan$/, /^Kirim lagi$/];

test.each([
  ['that may have arrived stays as it was while the server is too busy', ['lost', 'busy'], [AGAIN, AGAIN]],
  ['that was refused can be sent as soon as the server has time', ['busy'], [ORDER]],
])('an order %s', async (_, fates, then) => {
  const server = await startTestServer();
  const { owner, outlet, ...shop } = await server.business({ outlet: { pay_mode: 'order_first' } });
  const till = await openTill({ owner, outlet, ...shop });
  const dish = { name_localized: { 'id-ID': 'Latte' }, kind: 'menu_item', unit_price_minor: 28_000 };
  await owner.post('/v1/items', dish);
  const { id: table_id } = (await owner.post('/v1/tables', { outlet_id: outlet.id, code: '1' })).body;
  const code = { client_event_id: crypto.randomUUID(), outlet_id: outlet.id, mode: 'self_order', table_id };
  const { token } = (await owner.post('/v1/qr-codes', code)).body.qr_code;
  const path = `/m/qr/${token}`;

  const settings = { enableJavaScriptEvaluation: true, suppressInsecureJavaScriptEnvironmentWarning: true };
  const page = new Window({ url: server.url + path, settings });
  const send = async (to: string, { body }: { body: string }) => {
    const fate = to.includes('/basket') ? undefined : fates.shift();
    if (fate === 'busy') return { status: 429 };
    const answer = await server.nobody.post(to, JSON.parse(body));
    if (fate === 'lost') throw new Error('no connection');
    return { ok: true, status: answer.status, json: async () => answer.body };
  };
  Object.assign(page, { fetch: send });
  page.document.write((await server.nobody.get(path)).body);
  const press = (name: RegExp) =>
    vi.waitFor(() => {
      const buttons = [...page.document.querySelectorAll('button')];
      const button = buttons.find(({ textContent, disabled }) => !disabled && name.test(textContent));
      expect(button, `${name}`).toBeDefined();
      button!.click();
    });

  for (const name of [/Latte/, /^Tambah$/, /Pesanan Anda.*Rp/, ORDER, ...then]) {
    await press(name);
  }
  await vi.waitFor(() => expect(page.document.querySelector('.done')).not.toBeNull());
  const { orders } = (await till.get(`/v1/orders/active?outlet_id=${outlet.id}`)).body;
  expect(orders).toMatchObject([{ lines: [{ quantity: '1' }] }]);
  await page.happyDOM.close();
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
