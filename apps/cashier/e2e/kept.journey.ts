import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { asTill, order, pay } from './counter';
import { journey } from './harness';
import { button, startWork } from './startWork';

const KEPT = resolve(import.meta.dirname, '../../server/src/testing/kept');

/** What a till had stored under a version, and what came of it. */
interface KeptDevice {
  /** Ids of the sample business stand as names in double braces. */
  records: Record<string, string>;
  booked: Awaited<ReturnType<ReturnType<typeof asTill>['booked']>>;
}

/** Unfinished work; what is only a copy of the server's data comes back by itself. */
const IS_WORK = /livecart|parked|outbox|writeRecords|deviceSeq/;

/** The ids of a sample business, by names that are the same in each. */
async function namesOf(till: ReturnType<typeof asTill>): Promise<[id: string, name: string][]> {
  const { read, outletId, deviceId } = till;
  const [{ items }, { users }, { tables }, { tenants }] = await Promise.all(
    ['/v1/items', '/v1/users', `/v1/tables?outlet_id=${outletId()}`, '/v1/me/access'].map(read),
  );
  return [
    [outletId(), 'outlet'],
    [deviceId(), 'device'],
    [tenants[0].id, 'tenant'],
    ...users.map((user: { id: string; display_name: string }) => [user.id, user.display_name]),
    ...tables.map((table: { id: string; code: string }) => [table.id, `table ${table.code}`]),
    ...items.flatMap((item: { id: string; name_localized: object; variants?: { id: string }[] }) => {
      const name = Object.values(item.name_localized)[0];
      return [[item.id, name], ...(item.variants ?? []).map(({ id }, at) => [id, `${name} ${at}`])];
    }),
  ];
}

/** Reads or changes the store of a till that is closed meanwhile. */
async function inStore(page: Page, changes: Record<string, string> = {}): Promise<Record<string, string>> {
  // Under other addresses the service worker opens the till itself, as soon as it is ready.
  await page.route('**/r/closed', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  await page.goto('/r/closed');
  return page.evaluate(
    (changes) =>
      new Promise<Record<string, string>>((done) => {
        const opening = indexedDB.open('meradin-fast');
        opening.onsuccess = () => {
          const transaction = opening.result.transaction('records', 'readwrite');
          const found: Record<string, string> = {};
          const records = transaction.objectStore('records');
          // What the till still had to save as it closed would go over them at the next start.
          if (Object.keys(changes).length > 0) localStorage.clear();
          for (const key in changes) records.put(changes[key], key);
          records.openCursor().onsuccess = ({ target }) => {
            const cursor = (target as IDBRequest<IDBCursorWithValue | null>).result;
            if (!cursor) return;
            found[String(cursor.key)] = cursor.value;
            cursor.continue();
          };
          transaction.oncomplete = () => {
            opening.result.close();
            done(found);
          };
        };
      }),
    changes,
  );
}

/** A till that is older than its pairing has no clock to be believed, and its sales stand as they arrived. */
const bySum = (booked: KeptDevice['booked']) => booked.toSorted((a, b) => a.paid[0]! - b.paid[0]!);

const coffees = Array<string>(4).fill('Es Kopi Susu Aren');
const files = readdirSync(KEPT).filter((name) => name.endsWith('.device.json'));
for (const file of files) {
  journey(`a till goes on with what it had stored under ${file.split('.')[0]}`, async ({ page, server }) => {
    const { records, booked }: KeptDevice = JSON.parse(readFileSync(resolve(KEPT, file), 'utf8'));
    const till = asTill(page);
    await startWork(page, server, 'Rani Puspita');
    await button(page, /^Croissant Mentega, /).waitFor();
    let text = JSON.stringify(records);
    for (const [id, name] of await namesOf(till)) text = text.replaceAll(`{{${name}}}`, id);
    expect(text).not.toContain('{{');
    await inStore(page, JSON.parse(text));

    await page.goto('/');
    await page.getByTestId('order-pane').getByText('Croissant Mentega').waitFor();
    await expect.poll(async () => bySum(await till.booked())).toEqual(bySum(booked));
    await page.getByRole('button', { name: /^Pesanan disimpan/ }).waitFor();
    expect(await pay(page)).toContain('Rp 48.000');
    expect(await till.booked()).toHaveLength(booked.length + 1);
  });
}

/** `MERADIN_KEEP=2026-12-24` writes the file of a new version, by an hour without a connection. */
const version = process.env.MERADIN_KEEP;
if (version) {
  journey('keeps what a till has stored', async ({ page, server }) => {
    const till = asTill(page);
    await startWork(page, server, 'Rani Puspita');
    await order(page, ...coffees);
    const names = await namesOf(till);
    await page.evaluate(() => navigator.serviceWorker.ready);
    await page.context().setOffline(true);
    await pay(page);
    await page.reload();
    const goOn = async () => {
      await button(page, /^Belum dibayar/).click();
      await button(page, /^Meja 5, /).click();
    };
    await order(page, ...coffees);
    await button(page, 'Bayar nanti').click();
    await button(page, 'Meja 5').click();
    await goOn();
    await order(page, 'Croissant Mentega');
    await button(page, 'Bayar nanti').click();
    await goOn();
    await pay(page);
    await page.reload();
    await order(page, 'Es Kopi Susu Aren');
    await button(page, 'Simpan dulu').click();
    await order(page, ...coffees, 'Croissant Mentega');
    await new Promise((done) => setTimeout(done, 1000));

    const stored = Object.entries(await inStore(page)).filter(([key]) => IS_WORK.test(key));
    // Only this device can open the seal of whoever wrote.
    const unsealed = (text: string) => text.replace(/"authorToken":"[^"]*",|,"authorToken":"[^"]*"/g, '');
    let text = JSON.stringify(Object.fromEntries(stored.map(([key, each]) => [key, unsealed(each)])));
    for (const [id, name] of names) text = text.replaceAll(id, `{{${name}}}`);
    await page.context().setOffline(false);
    await page.goto('/');
    const paid = async () => (await till.booked()).filter((bill) => bill.paid.length > 0).length;
    await expect.poll(paid).toBe(2);
    const kept: KeptDevice = { records: JSON.parse(text), booked: await till.booked() };
    writeFileSync(resolve(KEPT, `${version}.device.json`), `${JSON.stringify(kept, null, 1)}\n`);
  });
}
