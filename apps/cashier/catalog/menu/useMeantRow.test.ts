import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useMeantRow } from './useMeantRow';

const rows = (...ids: string[]) => ids.map((id) => ({ id }));

test('a tap means the row that stood there when somebody looked', () => {
  vi.useFakeTimers();
  const first = { list: rows('bolu', 'kopi', 'teh'), asked: '' };
  const { result, rerender } = renderHook(({ list, asked }) => useMeantRow(list, asked), {
    initialProps: first,
  });
  const later = { list: rows('air', 'bolu', 'kopi', 'teh'), asked: '' };
  rerender(later);
  // The finger was on its way to the second row.
  expect(result.current({ id: 'bolu' })).toEqual({ id: 'kopi' });
  act(() => void vi.advanceTimersByTime(1000));
  expect(result.current({ id: 'bolu' })).toEqual({ id: 'bolu' });
  // Whoever searches sees what was found.
  rerender({ list: rows('kopi'), asked: 'ko' });
  expect(result.current({ id: 'kopi' })).toEqual({ id: 'kopi' });
  vi.useRealTimers();
});
