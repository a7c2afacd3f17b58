import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openView } from '../../shell/currentView';
import { renderInTill } from '../../testing/renderInTill';
import { Text } from '../text/Text';
import { noteOpening, noteTouch } from './calm';
import { Notice } from './Notice';
import { NoticeRoom } from './NoticeRoom';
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

test('what stands above the views moves only with a new view, or once nobody taps there', () => {
  vi.useFakeTimers();
  const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));
  const touch = () => act(noteTouch);
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue({ height: 56 } as DOMRect);
  const above = (isNews: boolean, isHere = true) => (
    <NoticeRoom isHere={isHere}>
      {isNews && (
        <Notice>
          <Text>money</Text>
        </Notice>
      )}
    </NoticeRoom>
  );
  noteOpening();
  const { container, rerender } = renderInTill(above(false));
  wait(200);
  touch();
  rerender(above(true));
  const room = () => (container.querySelector('[style*="height: 56px"]') ? 56 : 'its own');

  wait(2_000);
  touch();
  wait(2_000);
  expect(screen.queryByText('money')).toBeNull();
  wait(1_000);
  screen.getByText('money');
  expect(room()).toBe('its own');

  // Another device has settled it.
  touch();
  rerender(above(false));
  wait(2_900);
  expect(room()).toBe(56);
  wait(200);
  expect(room()).toBe('its own');

  touch();
  rerender(above(true));
  expect(screen.queryByText('money')).toBeNull();
  act(() => openView('stok'));
  screen.getByText('money');
  expect(room()).toBe('its own');
  wait(200);
  rerender(above(false));
  expect(room()).toBe(56);
  act(() => openView('kasir'));
  expect(room()).toBe('its own');

  // The keyboard takes its room, and gives it back with what stood there.
  rerender(above(true));
  wait(200);
  touch();
  rerender(above(true, false));
  expect([room(), screen.queryByText('money')]).toEqual(['its own', null]);
  rerender(above(true));
  screen.getByText('money');
  expect(room()).toBe('its own');
});

test('words that may need more room wait for it, and so does the next notice of a phone', () => {
  vi.useFakeTimers();
  const above = (web?: string) => (
    <OneNotice>
      {web && (
        <Notice>
          <Text>{web}</Text>
        </Notice>
      )}
      <Notice>
        <Text>money</Text>
      </Notice>
    </OneNotice>
  );
  const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));
  noteOpening();
  const { rerender } = renderInTill(above('1 order'));
  wait(200);
  act(noteTouch);
  rerender(above('1 order · 2 bookings'));
  screen.getByText('1 order');
  wait(3_000);
  screen.getByText('1 order · 2 bookings');

  act(noteTouch);
  rerender(above());
  expect([screen.queryByText(/order/), screen.queryByText('money')]).toEqual([null, null]);
  wait(3_000);
  screen.getByText('money');
});
