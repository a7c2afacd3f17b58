/*
 * Makes the server fail one PATCH and checks that the hook ends up showing what the server holds,
 * and that each change settles as saved or failed accordingly. The server and its database are
 * shared by the cases, while each opens a shop of its own.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { startTillServer } from '../../testing/startTillServer';
import { fetchBookingSettings, patchBookingSettings } from '../booking/bookingSettings';
import { useRuleRecord } from './useRuleRecord';

const server = await startTillServer();

// In the last case the first 35 is found saved when the rules are read again, but 45 was typed
// last and must stay on show. The second 35 is a change of its own, though its value is the same.
test.each([
  ['whose answer got lost', { dropAnswer: true }, [35], 35, 'saved'],
  ['that the server couldn’t save', { status: 503 }, [35], undefined, 'failed'],
  ['that was changed again before its answer got lost', { dropAnswer: true }, [35, 40, 35, 45], 45, 'saved'],
] as const)('a rule %s is shown as the server has it', async (_what, fault, typed, expected, ended) => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['booking'] });
  enterAsOwner(anAccount(shop));
  const { id } = shop.outlet;
  const { result } = renderHook(() => useRuleRecord(id, fetchBookingSettings, patchBookingSettings));
  const shown = () => {
    const { rules } = result.current;
    return rules === null || rules === 'failed' ? rules : rules.free_cancel_hours;
  };
  await waitFor(() => expect(shown()).toBeTypeOf('number'));
  const before = shown();
  server.fail(/booking-settings/, fault, { method: 'PATCH', times: 1 });
  // All changes are made before any answer is in, so they queue up behind the one that fails.
  const ends = await act(() =>
    Promise.all(
      typed.map((free_cancel_hours) =>
        result.current.change({ free_cancel_hours }).then(
          () => 'saved',
          () => 'failed',
        ),
      ),
    ),
  );
  expect(ends).toEqual(typed.map(() => ended));
  expect(shown()).toBe(expected ?? before);
  expect((await fetchBookingSettings(id)).free_cancel_hours).toBe(shown());
});
