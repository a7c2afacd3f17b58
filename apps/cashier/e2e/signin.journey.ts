import { journey } from './harness';

journey('an owner signs in with a password', async ({ page, server }) => {
  await page.getByLabel('Nomor HP atau email').fill(server.owner.email);
  await page.getByLabel('Kata sandi', { exact: true }).fill(server.owner.password);
  await page.keyboard.press('Enter');
  await page.getByText('Siapa yang bertugas?').waitFor();
  await page.getByText('Rani Puspita').waitFor();
});
