import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { openLaundry } from '../../../server/src/titipan/laundry.fixture';
import { titipanSettings } from '../../../server/src/titipan/titipanSettings';
import { pairSelfFromSession } from '../../api/device/pairing';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { useStore } from '../../platform/createStore';
import { startPaperPrinter } from '../../printer/paperPrinter.fixture';
import { DEFAULT_STATION, type PrinterDevice } from '../../printer/printerDevice';
import { getPrintJobs } from '../../printer/queue';
import { setPrinterForStation } from '../../printer/registry';
import { setSession } from '../../session/merchantSession';
import { anAccount } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SavedPane } from './SavedPane';
import { savedDropOff } from './saveDropOff';

vi.mock('../../platform/printer/printerLink', async () => {
  const { nodeLinks } = await import('../../printer/paperPrinter.fixture');
  return { printerLinks: nodeLinks };
});

const server = await startTillServer();

async function openTill(printer: PrinterDevice) {
  const laundry = await openLaundry(server);
  await setSession(anAccount(laundry));
  await pairSelfFromSession(laundry.outlet.id);
  await refreshOutletsCache();
  setPrinterForStation(DEFAULT_STATION, printer);
  onTestFinished(() => setPrinterForStation(DEFAULT_STATION, null));
  return laundry;
}

function Saved() {
  const saved = useStore(savedDropOff);
  return saved && <SavedPane saved={saved} />;
}

test('a till that was locked asks again only for a payment that is still open, and prints nothing twice', async () => {
  const laundry = await openTill({ id: 'log', name: 'Kasir', transport: 'log' });
  savedDropOff.set({ row: await laundry.takeIn(), due: 15_000 });
  const notas = () => getPrintJobs().filter(({ kind }) => kind === 'titipan_nota').length;
  const close = () => screen.findByRole('button', { name: 'Tutup pembayaran' });

  let till = renderInTill(<Saved />);
  await close();
  till.unmount();
  till = renderInTill(<Saved />);
  fireEvent.click(await close());
  await screen.findByText('Nota sedang dicetak');
  expect(notas()).toBe(1);
  till.unmount();
  renderInTill(<Saved />);
  await expect(screen.findByText('Nota sedang dicetak', {}, { timeout: 300 })).rejects.toThrow();
  expect(screen.queryByRole('button', { name: 'Tutup pembayaran' })).toBeNull();
  expect(notas()).toBe(1);
});

test('a nota that found no paper isn’t said to be printing', async () => {
  const printer = await startPaperPrinter();
  onTestFinished(() => printer.stop());
  printer.faults.noPaper = true;
  const laundry = await openTill(printer.device);
  const row = await laundry.takeIn();
  savedDropOff.set({ row, due: 0 });
  renderInTill(<Saved />);
  await screen.findByText(`Gagal mencetak Nota ${row.nota_number}`);
  printer.faults.noPaper = false;
  fireEvent.click(screen.getByRole('button', { name: 'Cetak ulang' }));
  await screen.findByText('Nota sedang dicetak');
});

test('what a customer gives after all comes onto a new nota, and the bags keep their labels', async () => {
  const laundry = await openTill({ id: 'log', name: 'Kasir', transport: 'log' });
  laundry.db.insert(titipanSettings, {
    id: laundry.outlet.id,
    settings: { print_bag_labels: true } as never,
  });
  const row = await laundry.takeIn();
  const before = getPrintJobs().length;
  const slips = () => getPrintJobs().slice(before);
  savedDropOff.set({ row, due: 36_400 });
  renderInTill(<Saved />);
  const press = async (name: string) => {
    const sheet = screen.queryByRole('dialog');
    fireEvent.click(await (sheet ? within(sheet) : screen).findByRole('button', { name }));
  };
  await press('Tutup pembayaran');
  await screen.findByText('Tersimpan, belum dibayar');
  await waitFor(() => expect(slips()).toHaveLength(4));
  await press('Terima pembayaran');
  for (const key of ['2', '0', '000']) await press(key);
  await press('Lanjut Rp 20.000');
  await press('Uang pas');
  await press('Terima pembayaran');
  await press('Selesai');
  await screen.findByText('Tersimpan');
  await waitFor(() =>
    expect(
      slips()
        .map(({ kind }) => kind)
        .slice(4),
    ).toEqual(['titipan_nota']),
  );
  expect(savedDropOff.get()?.printed?.paid).toBe(20_000);
  expect((await laundry.row(row.order_id)).paid_minor).toBe(20_000);
});
