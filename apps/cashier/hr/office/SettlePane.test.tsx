/*
 * Opens a report whose time is filled in, reads the button, then picks the day before, types a new
 * hour and reads it again. Both labels have to name the day and the time.
 */
import type { ReviewItem } from '@meradin/wire/hr/hours';
import { fireEvent, screen } from '@testing-library/react';
import { test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { SettlePane } from './SettlePane';

test('the button that accepts a report says which day and time it writes down', async () => {
  // Noon UTC is 19.00 at offset 420, so the reported 17.07 has passed. Without fake timers this
  // sets the date alone, and findByRole can still wait.
  vi.setSystemTime('2027-01-01T12:00:00Z');
  const item: ReviewItem = {
    kind: 'report',
    id: 'told',
    employee_id: 'rani',
    name: 'Rani',
    date: '2027-01-01',
    at: '2027-01-01T10:07:00Z',
    punch_kind: 'out',
    in: null,
    out: null,
    note: 'Kemarin pulang jam 16.00',
    photo_url: null,
  };
  const ignore = vi.fn();
  renderInTill(
    <SettlePane
      item={item}
      outletId="tebet"
      offsetMin={420}
      people={[]}
      onSend={ignore}
      onSettledElsewhere={ignore}
      onDone={ignore}
    />,
  );
  await screen.findByRole('button', { name: 'Simpan, Jum 1 Jan 17.07' });
  fireEvent.click(screen.getByRole('button', { name: 'Kam 31 Des' }));
  // The first key replaces the 1707 that was found there, also after a day was picked; 16 then
  // reads as 16.00.
  for (const key of ['1', '6']) fireEvent.click(screen.getByRole('button', { name: key }));
  screen.getByRole('button', { name: 'Simpan, Kam 31 Des 16.00' });
});
