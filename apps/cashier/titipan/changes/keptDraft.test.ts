/*
 * Follows one draft through a change of hands at the till: it is hidden from the next person,
 * comes back for its writer, doesn't show at another order, and is gone once forgotten.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { passForms } from '../../platform/createStore';
import { NO_CHANGES } from './draft';
import { forgetDraft, useDraft } from './keptDraft';

test('a half-written estimate waits for whoever wrote it, at its own order', () => {
  // Mounts the hook afresh, as reopening the sheet would.
  const open = (of: string) => renderHook(() => useDraft(of, () => NO_CHANGES)).result;
  const pass = (to: string | null) => act(() => passForms(to));
  pass('rina');
  const typed = { ...NO_CHANGES, prices: { line: 75_000 } };
  const sheet = open('order');
  act(() => sheet.current[1](typed));
  pass(null);
  pass('budi');
  expect(open('order').current[0]).toEqual(NO_CHANGES);
  pass('rina');
  expect([open('order').current[0], open('another').current[0]]).toEqual([typed, NO_CHANGES]);
  act(forgetDraft);
  expect(open('order').current[0]).toEqual(NO_CHANGES);
});
