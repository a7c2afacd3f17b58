/*
 * Presses the sheet's keys, radios and confirm button as a person would and watches two mocks: the
 * exchange of the PIN, and the step that follows an approval. `openSheet` draws the sheet and
 * hands back the mocks with a way to redraw it, while the small helpers below find its buttons by
 * their accessible names. The tests cover who is picked, when digits are dropped or kept, and
 * which refusals keep `onAccepted` from being called.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { DisplayError } from '../../api/http/apiError';
import { renderInTill } from '../../testing/renderInTill';
import { SessionContext } from '../SessionContext';
import type { StaffPinSession } from '../types';
import { ManagerPinSheet, type ManagerPinSheetProps } from './ManagerPinSheet';
import type { ManagerChoice } from './useManagers';

const maya: ManagerChoice = { userId: 'maya', name: 'Maya Anggraini', role: 'Manajer' };
const hendra: ManagerChoice = { userId: 'hendra', name: 'Hendra Wijaya', role: 'Pemilik' };

/**
 * Props given here win over the defaults. A test that passes its own `exchange` or `onAccepted`
 * has to assert on that one, since the returned mock is then not in use.
 */
function openSheet(props: Partial<ManagerPinSheetProps> = {}) {
  const exchange = vi.fn(async (userId: string) => ({ userId, token: 'token', offlineAuthored: false }));
  const onAccepted = vi.fn();
  // `more` comes last, so a redraw can replace what the test opened with. Redraws don't add up:
  // each starts again from `props`. Hendra is the person at the till, which decides who is picked
  // at first.
  const draw = (more: Partial<ManagerPinSheetProps> = {}) => (
    <SessionContext value={{ session: { staffId: 'hendra' } as StaffPinSession, signOutForKitchen: vi.fn() }}>
      <ManagerPinSheet
        open
        outletId=""
        managers={[maya, hendra]}
        onCancel={vi.fn()}
        exchange={exchange}
        onAccepted={onAccepted}
        {...props}
        {...more}
      />
    </SessionContext>
  );
  const { rerender } = renderInTill(draw());
  return { exchange, onAccepted, update: (more: Partial<ManagerPinSheetProps>) => rerender(draw(more)) };
}

const type = (digits: string) => {
  for (const digit of digits) fireEvent.click(screen.getByRole('button', { name: digit }));
};
/**
 * Looked up anew at each call, so an assertion after a redraw sees the button as it is then.
 */
const confirm = () => screen.getByRole('button', { name: 'Setujui' });
/**
 * Read from `aria-disabled`, the state that assistive technology is told.
 */
const isOff = (button: HTMLElement) => button.getAttribute('aria-disabled') === 'true';

test('a manager at the till is picked already; another starts with an empty PIN', async () => {
  const { exchange, onAccepted } = openSheet();
  // These two digits go to Hendra. Picking Maya drops them, so "34" makes two digits and the
  // button stays off; had they been kept, "1234" would be complete.
  type('12');
  fireEvent.click(screen.getByRole('radio', { name: maya.name }));
  type('34');
  expect(isOff(confirm())).toBe(true);
  fireEvent.click(screen.getByRole('radio', { name: hendra.name }));
  // The fifth digit is ignored: the exchange gets "1234".
  type('12345');
  fireEvent.click(confirm());
  await waitFor(() => expect(onAccepted).toHaveBeenCalledOnce());
  expect(exchange).toHaveBeenCalledWith('hendra', '1234');
});

test('a list that comes late picks somebody, and never replaces a pick', () => {
  const { update } = openSheet({ managers: [] });
  expect(screen.getByText(/Belum ada manajer/)).toBeTruthy();
  // Maya isn't the person at the till, but she is the one there is to pick. When Hendra joins the
  // list, even ahead of her, the pick stays, or a PIN half typed would go to somebody else.
  update({ managers: [maya] });
  const isPicked = (name: string) => screen.getByRole('radio', { name }).getAttribute('aria-checked');
  expect(isPicked(maya.name)).toBe('true');
  update({ managers: [hendra, maya] });
  expect(isPicked(maya.name)).toBe('true');
});

test('what was approved may still fail: the sheet says why and asks for the PIN again', async () => {
  // Rejects the first call; the second returns undefined, which the sheet takes for success.
  const onAccepted = vi.fn().mockRejectedValueOnce(new DisplayError('Bonnya sudah ditutup.'));
  openSheet({ onAccepted });
  type('1234');
  fireEvent.click(confirm());
  expect(await screen.findByText('Bonnya sudah ditutup.')).toBeTruthy();
  // Off again because the failure emptied the PIN, so four new digits are needed.
  expect(isOff(confirm())).toBe(true);
  type('1234');
  fireEvent.click(confirm());
  await waitFor(() => expect(onAccepted).toHaveBeenCalledTimes(2));
});

test('Enter right after the last digit counts that digit, and a missing reason is asked for', async () => {
  const { exchange } = openSheet({
    reasonRequired: true,
    reasonChips: [{ id: 'late', label: 'Terlalu lama' }],
  });
  const press = (key: string) => fireEvent.keyDown(document.body, { key });
  for (const key of ['1', '2', '3']) {
    press(key);
    // As fast as a hand: quicker keys come from a scanner.
    await new Promise((done) => setTimeout(done, 60));
  }
  // No pause between the last digit and Enter. Being asked for the reason, not for more digits,
  // shows that the 4 was counted.
  press('4');
  press('Enter');
  expect(await screen.findByText('Pilih alasannya dulu.')).toBeTruthy();
  expect(exchange).not.toHaveBeenCalled();
  // The digits outlive the missing reason: picking one is enough, with nothing typed again.
  fireEvent.click(screen.getByRole('button', { name: 'Terlalu lama' }));
  fireEvent.click(confirm());
  await waitFor(() => expect(exchange).toHaveBeenCalledOnce());
});

test('where only the server may approve, the word of the device is refused', async () => {
  const { onAccepted } = openSheet({
    offlineRefusal: 'Butuh internet.',
    // `offlineAuthored` marks an approval given by the device. The exchange succeeds here, so the
    // refusal comes from the sheet, before `onAccepted`.
    exchange: async (userId) => ({ userId, token: '', offlineAuthored: true }),
  });
  type('1234');
  fireEvent.click(confirm());
  expect(await screen.findByText('Butuh internet.')).toBeTruthy();
  expect(onAccepted).not.toHaveBeenCalled();
});
