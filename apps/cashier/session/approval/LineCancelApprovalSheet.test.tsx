/*
 * Drives LineCancelApprovalSheet against a test server, once with one's own PIN and once with a
 * manager's. Each case sets the cashier role to that kind of approval, signs a person in, and
 * types a wrong PIN before the right one. The refusal's text differs between the two, and the
 * grant must name the right person and line.
 */
import { randomUUID } from 'node:crypto';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { patchRolePermissions } from '../permissions/rolePermissions';
import { anAccount, openShop } from '../shop.fixture';
import { signInWith } from '../signInWith';
import { enterAsOwner, lockStaff } from '../staffSession';
import { LineCancelApprovalSheet } from './LineCancelApprovalSheet';

const server = await startTillServer();
afterEach(lockStaff);

function enter(pin: string) {
  for (const digit of pin) fireEvent.click(screen.getByRole('button', { name: digit }));
  fireEvent.click(screen.getByRole('button', { name: 'Ya, batalkan' }));
}

test.each(['self_pin', 'approval'] as const)('a cancel that takes "%s"', async (kind) => {
  const { shop, person } = await openShop(server);
  enterAsOwner(anAccount(shop));
  // Changed while the owner is in; the till is locked afterwards so that the person can enter with
  // a PIN.
  await patchRolePermissions([{ role: 'cashier', capability: 'sales.line.cancel', mode: kind }]);
  await lockStaff();
  const { user: maya } = await shop.staff('manager', { display_name: 'Maya' });
  await signInWith(person, '1234');
  const onApproved = vi.fn();
  const orderItemId = randomUUID();
  renderInTill(
    <LineCancelApprovalSheet
      open
      kind={kind}
      capability="sales.line.cancel"
      itemName="Es Teh"
      reason="Salah ketik"
      outletId={shop.outlet.id}
      orderItemId={orderItemId}
      actor={{ userId: person.id, name: person.name }}
      approvers={[{ userId: maya.id, name: 'Maya', role: 'manager' }]}
      line={{ usesKds: false, started: false }}
      onCancel={vi.fn()}
      onApproved={onApproved}
    />,
  );
  const isOwn = kind === 'self_pin';
  // Maya must be missing for one's own PIN and on offer for an approval.
  expect(screen.queryByRole('radio', { name: 'Maya' }) === null).toBe(isOwn);
  enter('9999');
  // Waits for the refusal, because the keys are off while an exchange is still running.
  await screen.findByText(isOwn ? 'PIN salah. Coba lagi.' : /PIN salah, atau/);
  enter('1234');
  await waitFor(() => expect(onApproved).toHaveBeenCalledOnce());
  // The pattern accepts a token of any content as long as it isn't empty.
  expect(onApproved.mock.lastCall?.[0]).toMatchObject({
    userId: isOwn ? person.id : maya.id,
    orderItemId,
    token: expect.stringMatching(/./),
    expiresAt: expect.any(String),
  });
});
