import { type HTMLInputElement, Window } from 'happy-dom';
import { expect, test, vi } from 'vitest';
import { openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const settings = { enableJavaScriptEvaluation: true, suppressInsecureJavaScriptEnvironmentWarning: true };

test.each([
  ['arrived', true],
  ['got lost on its way', false],
])('guests ask for a table once, though the page was closed over a request that %s', async (_, arrives) => {
  const server = await startTestServer();
  const shop = await server.business({ outlet: { phone: '021 555 1234' } });
  const till = await openTill(shop);
  await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code: '1' });
  const path = `/pesan/${shop.outlet.id}`;

  /** On the same phone. */
  const openPage = async (kept: [string, string][], isOnline = true) => {
    const page = new Window({ url: server.url + path, settings });
    for (const [key, value] of kept) page.localStorage.setItem(key, value);
    const send = async (to: string, { body }: { body: string }) => {
      if (!isOnline && !arrives) throw new Error('no connection');
      const answer = await server.nobody.post(to, JSON.parse(body));
      if (!isOnline) throw new Error('no connection');
      return { ok: answer.status === 200, status: answer.status, json: async () => answer.body };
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
    const type = (name: string, value: string) => {
      const input = page.document.querySelector(`input[name=${name}]`) as HTMLInputElement;
      input.value = value;
      input.dispatchEvent(new page.Event('input'));
    };
    return { page, press, type };
  };

  const first = await openPage([], false);
  await first.press(/Reservasi meja/);
  first.type('name', 'Bu Lestari');
  first.type('phone', '081211110009');
  await first.press(/^Kirim permintaan$/);
  await first.press(/^Kirim lagi$/);
  const kept = Object.entries({ ...first.page.localStorage }) as [string, string][];
  await first.page.happyDOM.close();

  const { page, press, type } = await openPage(kept);
  if (!arrives) {
    await press(/Reservasi meja/);
    type('name', 'Bu Lestari');
    type('phone', '081211110009');
    await press(/^Kirim permintaan$/);
  }
  await vi.waitFor(() => expect(page.document.querySelector('[data-state=open]')).not.toBeNull());
  const { requests } = (await till.get(`/v1/site-requests?outlet_id=${shop.outlet.id}`)).body;
  expect(requests).toMatchObject([{ contact_name: 'Bu Lestari' }]);

  // Whoever is late calls, but nobody while the shop still has to answer.
  const call = () => page.document.querySelector('a[href^="tel:"]');
  expect(call()).toBeNull();
  const [{ id: site_request_id, wanted_at: reserved_for, party_size }] = requests;
  const at = { client_event_id: crypto.randomUUID(), outlet_id: shop.outlet.id, reserved_for, party_size };
  await till.post('/v1/reservations', { ...at, contact_name: 'Bu Lestari', site_request_id });
  page.document.dispatchEvent(new page.Event('visibilitychange'));
  await vi.waitFor(() => expect(page.document.querySelector('.done[data-state=accepted]')).not.toBeNull());
  expect(call()?.textContent).toBe('Telepon toko');
  const stored = Object.entries({ ...page.localStorage }) as [string, string][];
  await page.happyDOM.close();

  // Who comes back for another table isn't shown this one, though a line of its answer has gone since.
  const longer = (value: string) => value.replace(/"about":"[^"]*/, '$&\\nDP belum dibayar.');
  const later = await openPage(stored.map(([key, value]) => [key, longer(value)]));
  const told = () => Object.values({ ...later.page.localStorage }).join();
  expect(told()).toMatch(/DP belum/);
  await vi.waitFor(() => expect(told()).not.toMatch(/DP belum/));
  expect(later.page.document.querySelector('.done')).toBeNull();
  await later.page.happyDOM.close();
  await server.close();
});
