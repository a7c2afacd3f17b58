import type { AttendanceToday } from '@meradin/wire/hr/attendance';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { tillFetch } from '../device/tillFetch';
import { loadAttendanceToday, noteKept, useAttendanceToday } from './today';

vi.mock('../device/tillFetch', () => ({ tillFetch: vi.fn() }));
vi.mock('../device/pairing', () => ({ getPairing: () => ({ outletId: 'senja' }) }));
vi.mock('../outlet/useTillOutlet', () => ({
  getTillOutlet: (): Partial<Outlet> => ({ utc_offset_min: 420, day_end_cutoff_time: '04:00' }),
}));

test('who is at work stays so past midnight without a connection, and goes home from there', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const at = (jakarta: string) => vi.setSystemTime(new Date(`${jakarta}+07:00`));
  const body: AttendanceToday = {
    employees: [],
    in: [
      { id: 'rani', name: 'Rani', at: '2026-12-28T09:00:00Z' },
      { id: 'dimas', name: 'Dimas', at: '2026-12-28T09:05:00Z' },
    ],
    left: [{ id: 'sari', name: 'Sari', in_at: null, out_at: '2026-12-28T10:00:00Z' }],
    has_breaks: false,
  };
  vi.mocked(tillFetch).mockResolvedValue({ kind: 'ok', status: 200, body });
  at('2026-12-28T18:00:00');
  await loadAttendanceToday();
  const now = () => {
    const { current } = renderHook(useAttendanceToday).result;
    return [current?.in, current?.left].map((list) => list?.map(({ id }) => id));
  };

  at('2026-12-29T00:06:00');
  expect(now()).toEqual([['rani', 'dimas'], ['sari']]);
  noteKept({ id: 'rani', name: 'Rani' }, { kind: 'out', at: new Date().toISOString() });
  expect(now()).toEqual([['dimas'], ['rani', 'sari']]);
  at('2026-12-29T10:00:00');
  // Dimas forgot to say that he left.
  expect(now()).toEqual([[], []]);
});
