import type { RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import { act, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { pageTimers, setTickSource } from '../../platform/tickSource';
import { renderInTill } from '../../testing/renderInTill';
import { followQuestion, useOwnersAnswers } from './ownersAnswers';

const answers = new Map<string, Partial<RentalApproval>>();
const asked = vi.fn();
vi.mock('../../api/rental/rentalCorrections', async (original) => ({
  ...(await original<object>()),
  fetchRentalApproval: async (id: string) => {
    asked(id);
    return answers.get(id);
  },
}));

const Till = () => {
  useOwnersAnswers();
  return null;
};
const session = { outlet_id: 'hall', table_id: 'm4' };

afterEach(() => setTickSource(null));

test('whoever has left the page hears what the owner says, once, but a page that is open again tells it itself', async () => {
  setTickSource({ ...pageTimers, setInterval: (callback) => setInterval(callback, 5) });
  for (const id of ['fine', 'void']) answers.set(id, { status: 'pending' });
  const onLeftPage = vi.fn();
  renderInTill(<Till />);
  act(() => {
    for (const id of ['fine', 'void']) followQuestion({ id, session }, onLeftPage)();
  });
  await vi.waitFor(() => expect(asked).toHaveBeenCalledWith('void'));
  const onPage = vi.fn();
  act(() => void followQuestion({ id: 'void', session }, onPage));
  answers.set('void', { status: 'approved' });
  answers.set('fine', { status: 'rejected', reason: 'Sudah bayar' });
  await screen.findByText('Pemilik menolak: Sudah bayar');
  expect(screen.queryByText(/Pemilik setuju/)).toBeNull();
  expect(onPage).toHaveBeenCalledExactlyOnceWith({
    isYes: true,
    text: expect.stringMatching(/Pemilik setuju/),
  });
  expect(onLeftPage).not.toHaveBeenCalled();
  const times = asked.mock.calls.length;
  await new Promise((done) => setTimeout(done, 50));
  expect(asked).toHaveBeenCalledTimes(times);
});
