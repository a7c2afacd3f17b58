import { expect } from 'vitest';
import { journey } from './harness';
import { button, comeIn, startWork } from './startWork';

journey('a guest orders from home, and the kitchen gets it once the café has agreed', async (start) => {
  const { page: owner, server, openTill } = start;
  const press = (name: string | RegExp) => button(owner, name).click();
  // Somebody has to be there to answer.
  await startWork(await openTill({}), server, 'Rani Puspita');
  await comeIn(owner, server, 'Hendra Wijaya');
  await press('Pengaturan');
  await owner.getByRole('switch', { name: 'Buka 24 jam' }).click();
  await press('Simpan perubahan');
  await press('Printer');
  await press('Sambungkan printer');
  await press(/^Pilih Printer simulasi/);
  await press('Ya, sudah benar');
  await press('Simpan');
  await press('Selesai');
  await press('Pesanan web');
  const address = await owner.getByText(/\/pesan\//).textContent();

  const guest = await openTill({ size: 'phone' });
  await guest.goto(address!);
  await button(guest, /^Croissant Mentega/).click();
  await button(guest, 'Tambah').click();
  await button(guest, /^1\s*Pesanan Anda/).click();
  await button(guest, 'Lanjut').click();
  await guest.getByLabel('Nama').fill('Yulia');
  await guest.getByLabel(/^Nomor WhatsApp/).fill('0812 1111 0001');
  await button(guest, /^Kirim pesanan/).click();
  await guest.getByText('Menunggu jawaban').first().waitFor();

  await press(/^1 pesanan web/);
  await press('Terima, Yulia');
  await guest.getByText(/^Nomor 0001, siap sekitar/).waitFor();
  await owner.getByText(/^Keluar di printer simulasi: .*0001/).waitFor();
  await press('Lihat');
  const ticket = owner.getByRole('dialog', { name: 'Hasil cetak' });
  await ticket.getByText('Take-away').waitFor();
  expect(await ticket.getByText(/^1 x Croissant Mentega/).count()).toBe(1);
});
