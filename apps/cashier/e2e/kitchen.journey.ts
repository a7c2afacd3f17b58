/*
 * Sets up one device as the kitchen's screen with a simulated printer, then lets a second one send
 * it an order. Both run against the same server, and the order goes round: sent by the till,
 * printed and marked ready on the tablet, then shown as delivered on the till. The tablet has to
 * be set up before the till sends.
 */
import { journey } from './harness';
import { button, comeIn, startWork } from './startWork';

journey(
  'a tablet goes to the kitchen, prints what a till sends, and says when it is ready',
  async (start) => {
    const { page: tablet, server, openTill } = start;
    // Bound to the tablet; what the till does names `till` each time.
    const press = (name: string | RegExp) => button(tablet, name).click();
    await comeIn(tablet, server, 'Maya Anggraini');
    await press('Pengaturan');
    await press('Layar dapur');
    await tablet.getByRole('switch', { name: 'Pakai layar dapur' }).click();
    await tablet.getByText('Tablet dapur', { exact: true }).click();
    await press('Jadikan layar dapur');
    // The button that opened the dialog has the same name, so the search stays inside the dialog.
    await tablet.getByRole('dialog').getByRole('button', { name: 'Jadikan layar dapur' }).click();
    await press('Ya, cetak di sini');
    await press('Sambungkan printer');
    await press(/^Pilih Printer simulasi/);
    await press('Ya, sudah benar');
    await press('Simpan');
    await press('Selesai');
    await press('Tutup');

    const till = await openTill({});
    await startWork(till, server, 'Rani Puspita');
    await till.getByText('Bawa pulang', { exact: true }).first().click();
    await till.getByText('Donat Gula', { exact: true }).first().click();
    await button(till, /^Kirim ke dapur/).click();

    // What is ready needs no ticket any more.
    await press('Menu layar dapur');
    await press('Cetak tiket dapur');
    await press('Lihat hasil cetak');
    await tablet
      .getByText(/^1 x Donat Gula/)
      .first()
      .waitFor();
    // The sheets lie on each other, so the one opened last is closed first.
    for (const sheet of ['Hasil cetak', 'Cetak tiket dapur']) {
      await tablet.getByRole('dialog', { name: sheet }).getByRole('button', { name: 'Tutup' }).click();
    }

    // A board that has just moved takes no tap: another card may lie under the finger.
    await tablet.waitForTimeout(1_000);
    await press(/^Siap /);
    await button(tablet, / diantar$/).waitFor();
    // The tablet's tap has to reach the till through the server, hence the wait for its text.
    await button(till, /^Pesanan/).click();
    await till.getByText('Sudah diantar').first().waitFor();
  },
);
