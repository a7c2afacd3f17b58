import type { Page } from 'playwright-core';
import { journey } from './harness';
import type { LocalServer } from './openServer';

/** The newest code in the message inbox, where whoever runs the server finds it. */
async function readCode(page: Page, server: LocalServer): Promise<string> {
  const inbox = await (await page.request.get(server.inbox)).text();
  return /<article>.*?<p>\D*(\d{6})/.exec(inbox)?.[1] ?? '';
}

journey('an owner signs in with a password', async ({ page, server }) => {
  await page.getByLabel('Nomor HP atau email').fill(server.owner.email);
  await page.getByLabel('Kata sandi', { exact: true }).fill(server.owner.password);
  await page.keyboard.press('Enter');
  await page.getByText('Siapa yang bertugas?').waitFor();
  await page.getByText('Rani Puspita').waitFor();
});

journey(
  'a new owner signs up on a phone',
  async ({ page, server }) => {
    await page.getByRole('button', { name: 'Daftar usaha' }).tap();
    await page.getByRole('radio', { name: 'Kedai kopi' }).tap();
    await page.getByRole('button', { name: 'Lanjut' }).tap();
    await page.getByLabel('Nama usaha').fill('Warung Melati');
    await page.getByLabel('Nama Anda').fill('Melati');
    await page.getByLabel('Nomor HP atau email').fill('0812 3456 7890');
    await page.getByLabel('Buat kata sandi').fill('melati wangi');
    await page.getByRole('checkbox', { name: /^Saya setuju/ }).tap();
    await page.getByRole('button', { name: 'Kirim kode' }).tap();
    await page.getByText('Kode 6 angka dikirim').waitFor();
    // The phone's back button corrects the number, and doesn't leave.
    await page.goBack();
    await page.getByLabel('Nomor HP atau email').fill('0812 3456 7891');
    await page.getByRole('button', { name: 'Kirim kode' }).tap();
    await page.getByText('7891').waitFor();
    await page.getByLabel('Kode 6 angka').fill(await readCode(page, server));
    await page.getByText('PIN').first().waitFor();
  },
  { size: 'phone' },
);
