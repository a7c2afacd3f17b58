import type { RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import { act, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { pageTimers, setTickSource } from '../../platform/tickSource';
import { renderInTill } from '../../testing/renderInTill';
import { leaveQuestion, takeUpQuestion, useOwnersAnswers } from './ownersAnswers';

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

test('whoever has left the page hears what the owner says, once, but not of a question that is open again', async () => {
  setTickSource({ ...pageTimers, setInterval: (callback) => setInterval(callback, 5) });
  for (const id of ['fine', 'void']) answers.set(id, { status: 'pending' });
  renderInTill(<Till />);
  act(() => {
    leaveQuestion({ id: 'fine', session });
    leaveQuestion({ id: 'void', session });
  });
  await vi.waitFor(() => expect(asked).toHaveBeenCalledWith('void'));
  act(() => takeUpQuestion('void'));
  answers.set('void', { status: 'approved' });
  answers.set('fine', { status: 'rejected', reason: 'Sudah bayar' });
  await screen.findByText('Pemilik menolak: Sudah bayar');
  expect(screen.queryByText(/Pemilik setuju/)).toBeNull();
  const times = asked.mock.calls.length;
  await new Promise((done) => setTimeout(done, 50));
  expect(asked).toHaveBeenCalledTimes(times);
});
