import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ProfileMenu } from '../../session/account/ProfileMenu';
import { profileMenuFrame } from '../../session/account/profileMenuFrame';
import { profileShiftSince } from '../../session/account/profileShiftSince';
import { renderInTill } from '../../testing/renderInTill';

const button = { x: 1000, y: 10, width: 200, height: 44 };
const tablet = { width: 1280, height: 800 };

test.each([
  ['below its button', button, tablet, { top: 62, right: 80, maxHeight: 722 }],
  ['without a button', null, tablet, { top: 91, right: 15, maxHeight: 693 }],
  ['for a button outside the window', { ...button, x: 1200 }, tablet, { top: 91, right: 15 }],
  ['in a low window', { ...button, y: 250 }, { width: 1280, height: 300 }, { top: 164, maxHeight: 120 }],
  ['in a narrow window', { ...button, x: 0 }, { width: 390, height: 844 }, { right: 66 }],
])('the menu opens %s', (_where, anchor, window, frame) => {
  expect(profileMenuFrame(anchor, window, { top: 24, right: 0 })).toMatchObject(frame);
});

test('a clock that runs behind the server’s shows no shift from the future', () => {
  const openedAt = '2026-03-02T01:00:00Z';
  const since = (minutes: number) =>
    profileShiftSince(openedAt, Date.parse(openedAt) + minutes * 60_000, 'id-ID');
  expect(since(125.9)).toMatchObject({ h: 2, m: 5 });
  expect(since(-3)).toMatchObject({ h: 0, m: 0 });
  expect(profileShiftSince('soon', 0, 'id-ID')).toBeNull();
});

test('the menu offers only what the till can do now, and closes with the choice', () => {
  const [onSignOut, onClose] = [vi.fn(), vi.fn()];
  renderInTill(
    <ProfileMenu
      person={{ name: 'Sari', role: 'Kasir', place: '' }}
      anchor={button}
      actions={{ onSignOut }}
      onClose={onClose}
    />,
  );
  screen.getByText('Kasir');
  expect(screen.queryByText('Perangkat ini')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Keluar dari akun' }));
  expect(onSignOut).toHaveBeenCalledOnce();
  expect(onClose).toHaveBeenCalledOnce();
});
