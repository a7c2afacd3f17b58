import { act } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { WriteOptions } from '../../api/http/request';
import { renderInTill } from '../../testing/renderInTill';
import { useApproved } from './useApproved';

vi.mock('../../session/approval/askManager', () => ({ askManager: async () => ({ token: 'maya' }) }));
vi.mock('../../session/permissions/useCan', async (original) => ({
  ...(await original<object>()),
  useRights: () => () => true,
}));

let approved: ReturnType<typeof useApproved>;
const Till = () => {
  approved = useApproved();
  return null;
};

test.each([
  [
    'a right that the owner has taken away since needs a manager',
    'manager_override_required',
    [undefined, 'maya'],
  ],
  ['what can’t be done stays undone', 'order_not_open', [undefined]],
])('%s', async (_what, error, approvals) => {
  renderInTill(<Till />);
  const sent: WriteOptions['approval'][] = [];
  const send = async ({ approval }: WriteOptions) => {
    sent.push(approval);
    if (!approval) throw { body: { error } };
  };
  await act(() => approved('rental.session.correct', 'M1', send).catch(() => false));
  expect(sent).toEqual(approvals);
});
