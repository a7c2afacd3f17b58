/*
 * Walks through ordering from home on real pages against a test server, with chosen answers lost
 * or refused on the way. `startShop` gives each test a server, a queue of such mishaps and a way
 * to open pages; pages opened from one another share storage, like tabs of one phone. The tests
 * press buttons by their labels and then ask the till which requests arrived.
 */
import { type HTMLInputElement, type HTMLSelectElement, Window } from 'happy-dom';
import { expect, test, vi } from 'vitest';
import { openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

async function startShop() {
  const server = await startTestServer();
  const shop = await server.business({});
  const { owner, outlet } = shop;
  const till = await openTill(shop);
  const dish = { name_localized: { 'id-ID': 'Latte' }, kind: 'menu_item', unit_price_minor: 28_000 };
  await owner.post('/v1/items', dish);
  const path = `/pesan/${outlet.id}`;
  /** Of what the phone sends next: of orders, and of baskets whose sum it asks for. */
  const fates: { order: ('lost' | 'refused')[]; basket: 'lost'[] } = { order: [], basket: [] };

  const openPage = async (known?: Window) => {
    const settings = { enableJavaScriptEvaluation: true, suppressInsecureJavaScriptEnvironmentWarning: true };
    const page = new Window({ url: server.url + path, settings });
    if (known) Object.defineProperty(page, 'localStorage', { value: known.localStorage });
    const send = async (to: string, { body }: { body: string }) => {
      // The page asks `/placed` on its own every few seconds, and would use up a fate meant for an
      // order.
      const fate = to.includes('/placed')
        ? undefined
        : fates[to.includes('/basket') ? 'basket' : 'order'].shift();
      // Refused before the server hears of it, whereas `lost` fails after the server has taken the
      // order.
      if (fate === 'refused') return { ok: true, status: 200, json: async () => ({ trouble: 'Habis' }) };
      const answer = await server.nobody.post(to, JSON.parse(body));
      if (fate === 'lost') throw new Error('no connection');
      return { ok: answer.status === 200, status: answer.status, json: async () => answer.body };
    };
    Object.assign(page, { fetch: send });
    page.document.write((await server.nobody.get(path)).body);
    const press = async (...names: RegExp[]) => {
      for (const name of names) {
        // The click comes after the check, so a failed try has pressed nothing and can be
        // repeated.
        await vi.waitFor(() => {
          const buttons = [...page.document.querySelectorAll('button')];
          const button = buttons.find(({ textContent, disabled }) => !disabled && name.test(textContent));
          expect(button, `${name}`).toBeDefined();
          button!.click();
        });
      }
    };
    // Doesn't wait for the fields: the contact view must be open already.
    const typeContact = () => {
      for (const [name, value] of [
        ['name', 'Bu Lestari'],
        ['phone', '081211110009'],
      ]) {
        const input = page.document.querySelector(`input[name=${name}]`) as HTMLInputElement;
        input.value = value!;
        input.dispatchEvent(new page.Event('input'));
      }
    };
    const isNow = (state: string) =>
      vi.waitFor(() => expect(page.document.querySelector(`.done[data-state=${state}]`)).not.toBeNull());
    return { page, press, typeContact, isNow };
  };
  const requests = async () => (await till.get(`/v1/site-requests?outlet_id=${outlet.id}`)).body.requests;
  return { server, till, fates, openPage, requests };
}

test('an order from home is sent again after a lost answer, and once more after a refusal', async () => {
  const { server, till, fates, openPage, requests } = await startShop();
  const { page, press, typeContact, isNow } = await openPage();
  fates.order.push('lost');
  await press(/Latte/, /^Tambah$/, /Pesanan Anda.*Rp/, /^Lanjut$/);
  typeContact();
  await press(/^Kirim pesanan/, /^Kirim lagi$/);
  await isNow('open');
  const [{ id }, ...others] = await requests();
  // The second try carried the same id, so the shop has one request and not two.
  expect(others).toEqual([]);
  await till.post('/v1/site-requests/decline', { ids: [id], reason: 'Penuh' });
  // Makes the page look at once instead of at its next turn.
  page.document.dispatchEvent(new page.Event('visibilitychange'));
  await isNow('declined');
  // Nobody types the contact again: it has to be there from the first time.
  await press(/^Pesan lagi$/, /^Lanjut$/, /^Kirim pesanan/);
  await isNow('open');
  expect(await requests()).toMatchObject([{ contact_name: 'Bu Lestari', lines: [{ name: 'Latte' }] }]);
  await page.happyDOM.close();
  await server.close();
});

test.each([
  ['the new sum got lost', false, /^Kirim pesanan$/],
  ['they went on with another page', true, /^Kirim pesanan.*Rp/],
])('an order that was refused keeps its hour, though %s', async (_, isElsewhere, again) => {
  const { server, fates, openPage, requests } = await startShop();
  const first = await openPage();
  await first.press(/Latte/, /^Tambah$/, /Pesanan Anda.*Rp/, /^Lanjut$/);
  first.typeContact();
  const when = first.page.document.querySelector('select') as HTMLSelectElement;
  const hour = when.options[3]!.value;
  when.value = hour;
  // The page notes the chosen hour on `change`, which setting `value` doesn't fire.
  when.dispatchEvent(new first.page.Event('change'));
  fates.order.push('refused');
  // Added this late because the sums asked for on the way here would have used it up.
  fates.basket.push('lost');
  await first.press(/^Kirim pesanan/);
  // Both queues are empty once the order was refused and the new sum asked for.
  await vi.waitFor(() => expect(fates).toEqual({ order: [], basket: [] }));
  const last = isElsewhere ? await openPage(first.page) : first;
  if (isElsewhere) await last.press(/Pesanan Anda.*Rp/, /^Lanjut$/);
  await last.press(again);
  await last.isNow('open');
  expect(await requests()).toMatchObject([{ wanted_at: hour }]);
  // `first` and `last` may be the same page, which the set closes once.
  for (const { page } of new Set([first, last])) await page.happyDOM.close();
  await server.close();
});

test('a page that only sends again what another one had sent forgets nobody’s name', async () => {
  const { server, fates, openPage } = await startShop();
  const older = await openPage();
  const newer = await openPage(older.page);
  fates.order.push('lost');
  await newer.press(/Latte/, /^Tambah$/, /Pesanan Anda.*Rp/, /^Lanjut$/);
  newer.typeContact();
  await newer.press(/^Kirim pesanan/);
  await vi.waitFor(() => expect(newer.page.document.body.textContent).toContain('Kirim lagi'));
  // Lets the older page take up what the newer one has kept. Nobody has typed a name on it.
  older.page.document.dispatchEvent(new older.page.Event('visibilitychange'));
  await older.press(/Pesanan Anda/, /^Kirim lagi$/);
  await older.isNow('open');
  // A third page has typed nothing either, so the name it shows comes from storage.
  const next = await openPage(older.page);
  await next.press(/Latte/, /^Tambah$/, /Pesanan Anda.*Rp/, /^Lanjut$/);
  const name = next.page.document.querySelector('input[name=name]') as HTMLInputElement;
  expect(name.value).toBe('Bu Lestari');
  for (const { page } of [older, newer, next]) await page.happyDOM.close();
  await server.close();
});
