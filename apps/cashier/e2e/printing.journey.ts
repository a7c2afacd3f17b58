import { journey } from './harness';
import { button, comeIn } from './startWork';

journey(
  'a shop without a printer tries one, and sees receipt and kitchen ticket',
  async ({ page, server }) => {
    const press = (name: string | RegExp) => button(page, name).click();
    await comeIn(page, server, 'Hendra Wijaya');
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
    // An owner comes in without counting the drawer: it comes before the first payment.
    await page.getByText('200.000', { exact: true }).click();
    await press('Buka shift');
    await press('Uang pas');
    await press('Terima pembayaran');
    await press('Pesanan baru');

    // The till says it for some seconds only. Here all that came out hangs for as long as it takes to look.
    await press('Pengaturan');
    await press('Lihat hasil cetak');
    const paper = page.getByRole('dialog', { name: 'Hasil cetak' });
    // A server that takes its time leaves the device's own number on the paper.
    await paper.getByText(/^Tiket dapur (OFFLINE-)?0001$/).waitFor();
    await paper.getByText(/^Struk (OFFLINE-)?0001$/).waitFor();
    await paper.getByText(/^1 Croissant Mentega +26\.000$/).waitFor();
  },
);
