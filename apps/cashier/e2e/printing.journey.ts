import { journey } from './harness';

journey(
  'a shop without a printer tries one, and sees receipt and kitchen ticket',
  async ({ page, server }) => {
    const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
    await page.getByLabel('Nomor HP atau email').fill(server.owner.email);
    await page.getByLabel('Kata sandi', { exact: true }).fill(server.owner.password);
    await press('Masuk');
    await press('Hendra Wijaya');
    for (const digit of server.pinOf('Hendra')) await press(digit);
    await press('Buka shift');

    await press('Pengaturan');
    await press('Printer');
    await press('Sambungkan printer');
    await press(/^Pilih Printer simulasi/);
    await press('Ya, sudah benar');
    await press('Simpan');
    await press('Selesai');

    await press('Kasir');
    await press(/^Croissant Mentega, /);
    await press(/^Bayar Rp/);
    await press('Uang pas');
    await press('Terima pembayaran');
    await page.getByText(/^Keluar di printer simulasi: .*Struk 0001/).waitFor();
    await press('Lihat');
    const paper = page.getByRole('dialog', { name: 'Hasil cetak' });
    await paper.getByText('Tiket dapur 0001').waitFor();
    await paper.getByText(/^1 Croissant Mentega +26\.000$/).waitFor();
  },
);
