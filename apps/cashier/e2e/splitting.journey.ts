import { journey } from './harness';
import { button, startWork } from './startWork';

journey('two guests pay for what they had, and the till dies between them', async ({ page, server }) => {
  await startWork(page, server, 'Rani Puspita');
  for (const item of ['Croissant Mentega', 'Croissant Mentega', 'Donat Gula']) {
    await button(page, new RegExp(`^${item}, `)).click();
  }
  await page.getByTestId('order-split').click();
  await button(page, 'Meja 5').click();

  const sheet = page.getByTestId('split-sheet');
  await page.getByText('Per item').click();
  await page.getByRole('checkbox', { name: /^Croissant Mentega/ }).click();
  await sheet.getByRole('button', { name: /^Bayar Rp/ }).click();
  await button(page, 'Uang pas').click();
  await button(page, 'Terima pembayaran').click();
  await page.getByRole('heading', { name: 'Lunas' }).waitFor();

  await page.reload();
  await button(page, /^Belum dibayar/).click();
  await button(page, /^Meja 5, /).click();
  await page.getByText(/^Tamu lain sudah bayar/).waitFor();
  await page.getByTestId('order-split').click();
  await page.getByText('Tamu 2 bayar yang mana?').waitFor();
  await sheet.getByRole('button', { name: /^Bayar sisanya Rp/ }).click();
  await button(page, 'Uang pas').click();
  await button(page, 'Terima pembayaran').click();
  await page.getByRole('heading', { name: 'Lunas' }).waitFor();
  await button(page, 'Lihat struk').click();
  const receipt = page.getByRole('dialog', { name: /^Struk/ });
  await receipt.getByText('Croissant Mentega').waitFor();
  await receipt.getByText('Donat Gula').waitFor();
});
