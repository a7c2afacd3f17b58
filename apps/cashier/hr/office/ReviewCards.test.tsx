/*
 * Gives the list two items that share an id and differ in kind, and checks that they open under
 * different keys and that one of them alone looks open.
 */
import type { ReviewItem } from '@meradin/wire/hr/hours';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { ReviewCards } from './ReviewCards';

test('two questions about one punch are answered one by one', async () => {
  const item = (kind: ReviewItem['kind']): ReviewItem => ({
    kind,
    id: 'came',
    employee_id: 'rani',
    name: 'Rani',
    date: '2026-12-24',
    at: '2026-12-24T01:00:00Z',
    punch_kind: 'in',
    in: null,
    out: null,
    note: null,
    photo_url: null,
  });
  const onOpen = vi.fn();
  // Both have the id came, so the kind is all that tells their keys apart.
  const items = [item('forgot_out'), item('time_gap_review')];
  renderInTill(<ReviewCards items={items} openKey="forgot_out came" offsetMin={420} onOpen={onOpen} />);
  const [first, second] = [
    await screen.findByTestId('review-forgot_out'),
    screen.getByTestId('review-time_gap_review'),
  ];
  fireEvent.click(second);
  fireEvent.click(first);
  // Two presses with equal keys would leave one entry in the set.
  expect(new Set(onOpen.mock.calls.flat()).size).toBe(2);
  // Takes whichever of the two attributes is there; if neither were, both sides would be null and
  // the check would fail.
  expect(first.getAttribute('aria-pressed') ?? first.getAttribute('aria-selected')).not.toBe(
    second.getAttribute('aria-pressed') ?? second.getAttribute('aria-selected'),
  );
});
