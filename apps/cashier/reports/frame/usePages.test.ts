/*
 * Drives usePages with a fetch whose promises are settled by hand, so the test decides when a page
 * arrives. The resolvers land in answers in the order of the calls: 0 and 1 belong to the first
 * list, 2 and 3 to the walk through the whole second one.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { type Page, usePages } from './usePages';

test('what was on its way for an earlier list never joins a new one', async () => {
  const answers: ((page: Page<number>) => void)[] = [];
  const fetch = vi.fn(() => new Promise<Page<number>>((answer) => answers.push(answer)));
  const first: Page<number> = { rows: [1], next: 'a' };
  const { result, rerender } = renderHook(({ page }) => usePages(page, fetch), {
    initialProps: { page: first },
  });
  act(() => result.current.more());
  // The act before has rendered the hook with isLoading set, so this call returns before it
  // fetches.
  act(() => result.current.more());
  expect(fetch).toHaveBeenCalledOnce();
  await act(async () => answers[0]!({ rows: [2], next: 'b' }));
  expect(result.current.rows).toEqual([1, 2]);

  act(() => result.current.more());
  rerender({ page: { rows: [7], next: 'c' } });
  await act(async () => answers[1]!({ rows: [3], next: undefined }));
  expect(result.current).toMatchObject({ rows: [7], next: 'c', isLoading: false });

  // A file has them all, whoever has scrolled how far.
  const all = result.current.all();
  answers[2]!({ rows: [8], next: 'd' });
  await vi.waitFor(() => expect(answers).toHaveLength(4));
  answers[3]!({ rows: [9], next: undefined });
  expect(await all).toEqual([7, 8, 9]);
});
