import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { ReadySheet } from './ReadySheet';

function open(readyAt: string, now: string) {
  const onPick = vi.fn();
  renderInTill(
    <ReadySheet
      readyAt={readyAt}
      now={Date.parse(now)}
      offsetMin={420}
      locale="id-ID"
      onPick={onPick}
      onClose={vi.fn()}
    />,
  );
  return onPick;
}

test.each([
  ['today, in the afternoon', '2026-12-24T08:20:00.000Z', 'Hari ini', '2026-12-24T09:00:00.000Z'],
  ['tomorrow', '2026-12-24T08:20:00.000Z', 'Besok', '2026-12-25T00:00:00.000Z'],
  ['today, once that is over', '2026-12-24T15:30:00.000Z', 'Hari ini', '2026-12-26T00:00:00.000Z'],
])('nobody is promised a time that has passed: %s', (_, now, day, promised) => {
  const onPick = open('2026-12-26T00:00:00.000Z', now);
  fireEvent.click(screen.getByRole('button', { name: day }));
  fireEvent.click(screen.getByRole('button', { name: /^Siap / }));
  expect(onPick).toHaveBeenCalledWith(promised);
});

test('a car wash that never closes keeps its promise for tonight when somebody only looks', () => {
  const tonight = '2026-12-24T16:00:00.000Z';
  const onPick = open(tonight, '2026-12-24T15:10:00.000Z');
  fireEvent.click(screen.getByRole('button', { name: /^Siap / }));
  expect(onPick).toHaveBeenCalledWith(tonight);
});
