import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { afterEach, expect, test, vi } from 'vitest';
import { aRow } from './board/rows.fixture';
import { kitchenBoardOf } from './kitchenBoard';

const { play, answer } = vi.hoisted(() => ({
  play: vi.fn(async () => {}),
  answer: { tickets: [] as KitchenTicketRow[], voided: [] },
}));
vi.mock('../shell/newOrderChime', () => ({ playNewOrderSound: play }));
vi.mock('../api/kitchen/kitchenBoard', () => ({
  fetchKitchenBoardPoll: async () => ({ ...answer }),
  fetchKitchenDeviceMe: async () => null,
}));

afterEach(() => vi.useRealTimers());

test('a cook hears once that an order goes to another table', async () => {
  vi.useFakeTimers();
  const row = aRow({ item_id: 'bakso', table_code: '1' });
  answer.tickets = [row];
  const stop = kitchenBoardOf({ deviceId: 'd', outletId: 'o' }).watch();
  await vi.advanceTimersByTimeAsync(4000);
  play.mockClear();
  answer.tickets = [{ ...row, table_code: '5' }];
  await vi.advanceTimersByTimeAsync(4000);
  expect(play).toHaveBeenCalledOnce();
  await vi.advanceTimersByTimeAsync(15_000);
  expect(play).toHaveBeenCalledOnce();
  stop();
});
