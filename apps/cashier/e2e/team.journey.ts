import type { Page } from 'playwright-core';
import { journey } from './harness';
import type { LocalServer } from './openServer';
import { button, comeIn, enterPin, signIn } from './startWork';

/** What the newest message brings someone to. */
async function linkInInbox(page: Page, { inbox }: LocalServer): Promise<string> {
  const messages = await (await page.request.get(inbox)).text();
  return /<article>.*?href="([^"]+)/s.exec(messages)?.[1] ?? '';
}

const choosePassword = async (page: Page, server: LocalServer, password: string) => {
  await page.goto(await linkInInbox(page, server));
  await page.getByLabel('Kata sandi baru').fill(password);
  await page.getByRole('button', { name: 'Simpan' }).click();
  await page.getByText('Sekarang Anda bisa masuk').waitFor();
};

journey('a new manager gets a link by email, chooses a password and signs in', async ({ page, server }) => {
  await comeIn(page, server, 'Hendra Wijaya');
  await button(page, 'Pengaturan').click();
  await button(page, 'Tim').click();
  await button(page, 'Tambah orang').click();
  const sheet = page.getByRole('dialog');
  await sheet.getByRole('textbox', { name: 'Nama' }).fill('Ratna Dewi');
  await sheet.getByRole('button', { name: 'Manajer' }).click();
  await sheet.getByRole('textbox', { name: 'Nomor HP atau email' }).fill('ratna@kopi.test');
  await sheet.getByRole('button', { name: 'Lanjut ke PIN' }).click();
  await sheet.getByRole('button', { name: 'Simpan' }).click();
  const pin = (await sheet.getByRole('img', { name: /^\d( \d)+$/ }).getAttribute('aria-label'))!.replaceAll(
    ' ',
    '',
  );
  await sheet.getByRole('button', { name: 'Kirim link masuk' }).click();
  await sheet.getByText('Link terkirim').waitFor();

  const phone = await page.context().browser()!.newPage({ baseURL: server.url, locale: 'id-ID' });
  phone.setDefaultTimeout(60_000);
  await choosePassword(phone, server, 'ratna suka kopi');
  await phone.goto('/');
  await signIn(phone, { email: 'ratna@kopi.test', password: 'ratna suka kopi' });
  await phone.getByRole('button', { name: 'Ratna Dewi' }).click();
  await enterPin(phone, pin);
  await phone.getByRole('button', { name: /^Croissant Mentega, / }).waitFor();
});
