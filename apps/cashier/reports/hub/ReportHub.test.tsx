/*
 * Types into the search box of a rendered ReportHub, presses Enter and checks which ids reach
 * onOpen. The search runs over translated texts, so the words typed here depend on how the reports
 * are worded in Indonesian.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { ReportHub } from './ReportHub';

const reports = [
  { id: 'salesReport', group: 'sales' },
  { id: 'pb1', group: 'tax' },
  { id: 'taxPayable', group: 'tax' },
  { id: 'pengeluaran', group: 'cash' },
] as const;

test('Enter opens the first report that answers what was typed, and nothing when none does', async () => {
  const onOpen = vi.fn();
  renderInTill(<ReportHub reports={reports} onOpen={onOpen} />);
  const search = await screen.findByLabelText(/^Cari/);
  const type = (text: string) => {
    fireEvent.change(search, { target: { value: text } });
    fireEvent.keyDown(search, { key: 'Enter' });
  };
  // An empty query finds all reports, so without the check for typed text Enter would open
  // salesReport.
  type('');
  type('gajah');
  screen.getByText('Tidak ada laporan seperti itu.');
  expect(onOpen).not.toHaveBeenCalled();
  // Both words have to occur, in whatever case. pb1 comes earlier in the same group, so it must
  // lack one of them.
  type('disetor PAJAK');
  expect(onOpen.mock.calls).toEqual([['taxPayable']]);
});

test.each(['biaya', 'listrik', 'gaji'])(
  'whoever looks for “%s” finds what the business has spent',
  async (word) => {
    const onOpen = vi.fn();
    renderInTill(<ReportHub reports={reports} onOpen={onOpen} />);
    const search = await screen.findByLabelText(/^Cari/);
    fireEvent.change(search, { target: { value: word } });
    fireEvent.keyDown(search, { key: 'Enter' });
    expect(onOpen.mock.calls).toEqual([['pengeluaran']]);
  },
);
