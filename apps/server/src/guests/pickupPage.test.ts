import { type HTMLInputElement, Window } from 'happy-dom';
import { expect, test, vi } from 'vitest';
import { openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

test('an order from home is sent again after a lost answer, and once more after a refusal', async () => {
  const server = await startTestServer();
  const shop = await server.business({});
  const { owner, outlet } = shop;
  const till = await openTill(shop);
  const dish = { name_localized: { 'id-ID': 'Latte' }, kind: 'menu_item', unit_price_minor: 28_000 };
  await owner.post('/v1/items', dish);
  const path = `/pesan/${outlet.id}`;
  const settings = { enableJavaScriptEvaluation: true, suppressInsecureJavaScriptEnvironmentWarning: true };
  const page = new Window({ url: server.url + path, settings });
  const fates = ['lost'];
  const send = async (to: string, { body }: { body: string }) => {
    const answer = await server.nobody.post(to, JSON.parse(body));
    if (to.startsWith(`${path}?`) && fates.pop()) throw new Error('no connection');
    return { ok: answer.status === 200, status: answer.status, json: async () => answer.body };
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
  const isNow = (state: string) =>
    vi.waitFor(() => expect(page.document.querySelector(`.done[data-state=${state}]`)).not.toBeNull());
  const requests = async () => (await till.get(`/v1/site-requests?outlet_id=${outlet.id}`)).body.requests;

  await press(/Latte/, /^Tambah$/, /Pesanan Anda.*Rp/, /^Lanjut$/);
  for (const [name, value] of [
    ['name', 'Bu Lestari'],
    ['phone', '081211110009'],
  ]) {
    const input = page.document.querySelector(`input[name=${name}]`) as HTMLInputElement;
    input.value = value!;
    input.dispatchEvent(new page.Event('input'));
  }
  await press(/^Kirim pesanan/, /^Kirim lagi$/);
  await isNow('open');
  const [{ id }, ...others] = await requests();
  expect(others).toEqual([]);
  await till.post('/v1/site-requests/decline', { ids: [id], reason: 'Penuh' });
  page.document.dispatchEvent(new page.Event('visibilitychange'));
  await isNow('declined');
  await press(/^Pesan lagi$/, /^Lanjut$/, /^Kirim pesanan/);
  await isNow('open');
  expect(await requests()).toMatchObject([{ contact_name: 'Bu Lestari', lines: [{ name: 'Latte' }] }]);
  await page.happyDOM.close();
  await server.close();
});
