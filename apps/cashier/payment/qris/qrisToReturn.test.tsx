/*
 * Checks that the banner for QRIS money to give back closes its list when the last row is gone.
 * The mocked server keeps its rows in `server`; the test empties them through the button, adds
 * another and announces it by a stream signal.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { QrisToReturn } from '../../api/payment/qrisToReturn';
import { emitStreamSignal } from '../../api/stream/streamSignals';
import { renderInTill } from '../../testing/renderInTill';
import { QrisToReturnBanner } from './QrisToReturnBanner';

const server = vi.hoisted(() => ({ rows: [] as QrisToReturn[] }));
vi.mock('../../api/payment/qrisToReturn', () => ({
  listQrisToReturn: async () => server.rows,
  noteQrisGivenBack: async (row: QrisToReturn) => {
    // Compares by identity, so the row must be the very object that the list handed out.
    server.rows = server.rows.filter((each) => each !== row);
  },
  // The listener given here is not called, so the second row is announced by the signal for outlet
  // `tebet`, the same id as the pairing above.
  onQrisToReturn: () => () => {},
}));
vi.mock('../../api/outlet/useTillOutlet', () => ({
  useTillPairing: () => ({ outletId: 'tebet' }),
  getTillOutlet: () => undefined,
}));
vi.mock('../../session/permissions/useCan', () => ({ useCapMode: () => 'allow' }));

const owed = (order_number: string): QrisToReturn => ({
  order_id: order_number,
  order_number,
  amount: 40_500,
  charged_at: '2026-12-24T12:00:00Z',
});

test('once all money is back, the next that comes shows a notice and no list over the sale', async () => {
  server.rows = [owed('2783')];
  renderInTill(<QrisToReturnBanner />);
  fireEvent.click(await screen.findByTestId('qris-to-return'));
  fireEvent.click(await screen.findByRole('button', { name: 'Sudah kembali' }));
  await waitFor(() => expect(screen.queryByTestId('qris-to-return')).toBeNull());

  server.rows = [owed('2790')];
  act(() => emitStreamSignal('tebet', { kind: 'qris_to_return_changed' }));
  await screen.findByTestId('qris-to-return');
  expect(screen.queryByText('Pesanan 2790')).toBeNull();
});
