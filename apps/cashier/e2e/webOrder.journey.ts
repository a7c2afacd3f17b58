import { expect } from 'vitest';
import { journey } from './harness';
import type { LocalServer } from './openServer';
import { button, startWork } from './startWork';

/** At whatever hour this runs. Answers where guests order. */
async function openAllDay({ url, owner: { email, password } }: LocalServer): Promise<string> {
  const headers: Record<string, string> = { 'Content-Type': 'application/json' };
  const ask = async (method: string, path: string, body?: object) => {
    const answer = await fetch(url + path, { method, headers, body: body && JSON.stringify(body) });
    return answer.json().catch(() => undefined);
  };
  headers.Authorization = `Bearer ${(await ask('POST', '/v1/auth/login', { email, password })).token}`;
  headers['X-Tenant-ID'] = (await ask('GET', '/v1/me/access')).tenants[0].id;
  const [{ id }] = (await ask('GET', '/v1/outlets')).outlets;
  await ask('PATCH', `/v1/outlets/${id}`, { opens_at: '', closes_at: '' });
  return `/pesan/${id}`;
}

journey('a guest orders from home, and the kitchen gets it once the café has agreed', async (start) => {
  const { page: till, server, openTill } = start;
  const press = (name: string | RegExp) => button(till, name).click();
  const address = await openAllDay(server);
  await startWork(till, server, 'Rani Puspita');
  await press('Pengaturan');
  await press('Printer');
  await press('Sambungkan printer');
  await press(/^Pilih Printer simulasi/);
  await press('Ya, sudah benar');
  await press('Simpan');
  await press('Selesai');

  const guest = await openTill({ size: 'phone' });
  await guest.goto(address);
  await button(guest, /^Croissant Mentega/).click();
  // Two presses add one, and leave the guest on the page.
  await button(guest, 'Tambah').dblclick();
  await button(guest, /^1\s*Pesanan Anda/).click();
  // Elsewhere than the last press, which it would else be taken for a second time.
  await button(guest, 'Lanjut').click({ position: { x: 24, y: 24 } });
  await guest.getByLabel('Nama').fill('Yulia');
  await guest.getByLabel(/^Nomor WhatsApp/).fill('0812 1111 0001');
  await button(guest, /^Kirim pesanan/).click();
  await guest.getByText('Menunggu jawaban').first().waitFor();

  await press('Kasir');
  await press(/^1 pesanan web/);
  await press('Terima, Yulia');
  await guest.getByText(/^Nomor 0001, siap sekitar/).waitFor();
  // An order of many dishes is longer than a phone.
  await guest.setViewportSize({ width: 360, height: 300 });
  await button(guest, 'Kembali ke menu').click();
  // The till says for some seconds only that something came out.
  await till.getByRole('dialog', { name: 'Permintaan web' }).getByRole('button', { name: 'Tutup' }).click();
  await press('Pengaturan');
  await press('Lihat hasil cetak');
  const ticket = till.getByRole('dialog', { name: 'Hasil cetak' });
  await ticket.getByText('Take-away').waitFor();
  expect(await ticket.getByText(/^1 x Croissant Mentega/).count()).toBe(1);

  await ticket.getByRole('button', { name: 'Tutup' }).click();
  await press(/^Pesanan berjalan/);
  await press(/^Lihat .*Yulia/);
  await press(/^Buka di kasir/);
  await press('Batalkan Croissant Mentega');
  await press('Stok habis');
  await press('Batalkan');
  await button(till, 'Tutup bon kosong').waitFor();
  await guest.reload();
  await guest.getByRole('heading', { name: 'Sudah dibatalkan' }).waitFor();
  // They have read it: it doesn't open again by itself.
  await guest.reload();
  await guest.getByRole('link', { name: 'EN' }).click();
  await button(guest, /^Cancelled/).waitFor();
  expect(await guest.getByRole('heading', { name: 'Cancelled' }).count()).toBe(0);
  await guest.getByRole('link', { name: 'ID' }).click();
  // They are called, and take something else.
  await press(/^Donat Gula/);
  await press(/^Kirim ke dapur/);
  await till.getByText('Ketuk menu untuk memulai pesanan').waitFor();
  await guest.reload();
  await guest.getByText(/^Nomor 0001.*\n1 × Donat Gula/).waitFor();
});

journey('a guest who orders by keys alone keeps their place', async (start) => {
  const { page: till, server, openTill } = start;
  const address = await openAllDay(server);
  await startWork(till, server, 'Rani Puspita');
  await till.getByText('Semua terkirim').waitFor();
  const page = await openTill({});
  await page.goto(address);
  const focused = page.locator(':focus');
  const dish = button(page, /^Es Kopi Susu Aren/);
  await dish.focus();
  await page.keyboard.press('Enter');
  const choices = page.getByRole('dialog').getByRole('checkbox');
  await choices.first().focus();
  await page.keyboard.press('Space');
  expect(await choices.first().and(focused).isChecked()).toBe(true);
  // Once around: what lies behind the sheet is no stop.
  for (let stop = 0; stop < 40; stop++) {
    await page.keyboard.press('Tab');
    expect(await page.locator('main :focus, header :focus, #bar :focus').count()).toBe(0);
  }
  await page.keyboard.press('Escape');
  await dish.and(focused).waitFor();

  for (const name of [/^Es Matcha Latte/, /^Es Teh Lemon/]) {
    await button(page, name).click();
    await button(page, 'Tambah').click();
  }
  await button(page, /^2\s*Pesanan Anda/).click();
  // A key that is held down takes back one dish, not the next one as well.
  const less = page.getByRole('button', { name: 'Kurangi', exact: true });
  await less.first().focus();
  for (let time = 0; time < 3; time++) await page.keyboard.press('Enter');
  expect(await less.count()).toBe(1);
});
