import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { Text } from '../text/Text';
import { noteTouch } from './calm';
import { Notice } from './Notice';
import { OneNotice } from './OneNotice';

test('a phone shows the most urgent notice, and the others when asked', () => {
  const above = (...says: string[]) => (
    <OneNotice>
      {['kitchen', 'web', 'money'].map((about) =>
        says.includes(about) ? (
          <Notice key={about}>
            <Text>{about}</Text>
          </Notice>
        ) : null,
      )}
    </OneNotice>
  );
  const shown = () => ['kitchen', 'web', 'money'].filter((about) => screen.queryByText(about));
  const { rerender } = renderInTill(above('money'));
  expect(shown()).toEqual(['money']);
  rerender(above('web', 'money'));
  expect(shown()).toEqual(['web']);
  fireEvent.click(screen.getByRole('button', { name: '1 pemberitahuan lagi' }));
  expect(shown()).toEqual(['web', 'money']);
  rerender(above('money'));
  rerender(above('kitchen', 'money'));
  expect(shown()).toEqual(['kitchen']);
});

test('a notice moves no tile away from under a finger', () => {
  vi.useFakeTimers();
  noteTouch();
  renderInTill(
    <Notice>
      <Text>money</Text>
    </Notice>,
  );
  const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));
  wait(2_000);
  noteTouch();
  wait(2_000);
  expect(screen.queryByText('money')).toBeNull();
  wait(1_000);
  screen.getByText('money');
  vi.useRealTimers();
});
