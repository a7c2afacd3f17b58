/*
 * Renders the form for taking a punch away and presses its button three times, each time with a
 * rejected request. The first rejection leaves the outcome open, the later ones are marked as not
 * sent. Between the second and third press it clicks a text of the form, and then expects that the
 * later requests carry just what the first one did.
 */
import type { PunchRecord } from '@meradin/wire/hr/hours';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { postCorrection } from '../../api/hr/office';
import { ApiError } from '../../api/http/apiError';
import { markNotSent } from '../../api/http/errors';
import { renderInTill } from '../../testing/renderInTill';
import { PunchForm } from './PunchForm';

// Vitest lifts this above the imports, so the form gets the same mock that the test steers and
// counts.
vi.mock('../../api/hr/office', () => ({ postCorrection: vi.fn() }));

const punch: PunchRecord = {
  id: 'came',
  kind: 'in',
  at: '2026-12-24T01:00:00Z',
  date: '2026-12-24',
  outlet_id: 'tebet',
  by: 'face',
  queued: false,
  photo_url: null,
  corrected_by: null,
  reason: null,
  is_void: false,
};

test('after a lost answer only the very same can go out again, also once the connection is gone', async () => {
  // The Once value serves the first press; the plain one answers every press after it.
  vi.mocked(postCorrection)
    .mockRejectedValueOnce(new TypeError('Failed to fetch'))
    .mockRejectedValue(markNotSent(new ApiError('offline')));
  renderInTill(
    <PunchForm
      punch={punch}
      isVoid={true}
      outletId={'tebet'}
      offsetMin={420}
      date={'2026-12-24'}
      ends={[{ kind: 'in', other: null, otherId: null }]}
      employee={{ id: 'rani', name: 'Rani', sessions: [], punches: [] }}
      onCancel={vi.fn()}
      onDone={vi.fn()}
    />,
  );
  const remove = await screen.findByRole('button', { name: 'Hapus' });
  // The mock isn't cleared between presses, so the count is the running total: 1, 2, 3.
  const press = async (times: number) => {
    fireEvent.click(remove);
    await waitFor(() => expect(postCorrection).toHaveBeenCalledTimes(times));
    await screen.findByRole('alert');
  };
  await press(1);
  await press(2);
  fireEvent.click(screen.getByText('Salah tekan'));
  await press(3);
  const [first, ...others] = vi.mocked(postCorrection).mock.calls;
  // Compares deeply, client_event_id included, so a new id fails here just as a changed reason
  // does.
  expect(others).toEqual([first, first]);
});
