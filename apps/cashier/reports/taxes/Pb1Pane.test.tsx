/*
 * Runs the PB1 pane against a real till server with two sales in November 2025. It follows the
 * owner from the sum on the screen to the exported file and on to the sales of one day. The sales
 * lie two days apart, so that the day between them shows how the pane treats a day without any.
 */
import { aLine, aSale, openTill } from '@meradin/server/testing/bills';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { getView } from '../../shell/currentView';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { chooseReportMonth } from '../frame/openReport';
import { Pb1Pane } from './Pb1Pane';

const server = await startTillServer();

test('an owner reads the tax of last month, takes it along, and finds the sales of a day', async () => {
  const { shop } = await openShop(server);
  const till = await openTill(shop);
  const sell = async (open_name: string, unit_price_minor: number, day: string) => {
    // A tenth of the price, given to the line and to the bill alike so that the two agree.
    const tax = unit_price_minor / 10;
    const line = aLine({
      open_name,
      unit_price_minor,
      line_tax_total: tax,
      line_taxes_by_code: { PB1: tax },
    });
    const charged = { tax_total: tax, taxes_by_code: { PB1: tax } };
    const sale = aSale(shop.outlet.id, { lines: [line], queued: true, ...charged });
    const { order_id } = (await till.outbox.post('/v1/sales', sale)).body;
    // Noon in Jakarta and 14:00 in the east of Indonesia, so the date is the same in each of its
    // time zones.
    const closed_at = `${day}T05:00:00.000Z`;
    // Written straight into the stored order, so the sale falls on the wanted day whenever the
    // test runs.
    shop.db.update(orders, order_id, { closed_at, received_at: closed_at });
  };
  await sell('Kopi', 100_000, '2025-11-03');
  await sell('Roti', 50_000, '2025-11-05');
  const session = enterAsOwner(anAccount(shop));
  chooseReportMonth({ preset: 'custom', from: '2025-11-01', to: '2025-11-30' });
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <Pb1Pane />
    </SessionContext>,
  );
  // 10,000 on the coffee and 5,000 on the bread.
  expect((await screen.findByTestId('report-sum')).textContent).toContain('15.000');
  // The closed day is 4 November, which `everyDay` has filled in.
  expect(screen.getByText('Tutup')).toBeTruthy();

  const files: Blob[] = [];
  // Catches the exported file, whose content is read further down.
  vi.spyOn(URL, 'createObjectURL').mockImplementation((file) => {
    files.push(file as Blob);
    return 'blob:file';
  });
  fireEvent.click(screen.getByTestId('report-export'));
  await vi.waitFor(() => expect(files).toHaveLength(1));
  // The heading is cut off. 4 November is missing on purpose: the file takes the days of the
  // report and not the filled ones.
  expect((await files[0]!.text()).split('\r\n').slice(1)).toEqual([
    '2025-11-03,1,100000,0,0,0,0,100000,10000',
    '2025-11-05,1,50000,0,0,0,0,50000,5000',
    'Total,2,150000,0,0,0,0,150000,15000',
  ]);

  fireEvent.click(screen.getByText(/^Sen, 3 Nov/));
  fireEvent.click(await screen.findByText('Lihat penjualannya'));
  expect(getView()).toBe('penjualan');
});
