/*
 * Runs the till's code against a test server and changes rows directly in its database, so the
 * till learns of a change only through its next request. The first test follows a closed business
 * from the refusal to the reopening; the others follow who stays signed in when the team or its
 * outlets change. Failures of the requests themselves are swallowed, because what counts is what
 * the refusal does to the session or the panel.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { tenants, users } from '../../../server/src/core/identity';
import { outlets } from '../../../server/src/outlet/outlets';
import { apiFetch } from '../../api/http/client';
import { getToken } from '../../api/http/tokens';
import { aSale } from '../../api/outbox/outbox.fixture';
import { enqueue } from '../../api/outbox/queue/queue';
import { enterPhase } from '../../shell/boot/rootState';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SessionEnd } from '../gate/SessionEnd';
import { openShop } from '../shop.fixture';
import { signInWith } from '../signInWith';
import { getStaffSession } from '../staffSession';
import { ClosedBusinessPanel, ClosingWatch } from './ClosedBusinessPanel';

const server = await startTillServer();

/** What a till does all the time. */
const anyRequest = () => act(() => apiFetch('/v1/users').catch(() => undefined));

test('a closed business covers the till, counts what is unsent, and goes on once it is open again', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  await enqueue(aSale('sale-1'));
  await enqueue(aSale('sale-2'));
  renderInTill(
    <>
      <ClosingWatch />
      <ClosedBusinessPanel />
    </>,
  );
  // The panel shows only in this phase. Without it, the missing dialog below would prove nothing
  // about the business being open.
  act(() => enterPhase('in'));
  await anyRequest();
  expect(screen.queryByRole('dialog')).toBeNull();

  shop.db.update(tenants, shop.tenantId, { suspended_at: new Date().toISOString() });
  // The refusal of an ordinary request is enough to bring up the panel; nobody has to ask whether
  // the business is closed.
  await anyRequest();
  await screen.findByText('2 catatan belum terkirim');
  act(() => screen.getByRole('button', { name: 'Cek lagi' }).click());
  await screen.findByText('Masih ditutup.');

  shop.db.update(tenants, shop.tenantId, { suspended_at: null });
  // The tap asks at once. The watch's own look comes only every 15 seconds, longer than waitFor
  // waits by default.
  act(() => screen.getByRole('button', { name: 'Cek lagi' }).click());
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('whoever was taken off the team is out at the next request, and a colleague stays in', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  renderInTill(<SessionEnd />);
  // The colleague goes first as a counter-check: somebody else's removal must not end Sari's
  // session.
  const colleague = await shop.staff('waiter');
  shop.db.update(users, colleague.user.id, { archived_at: new Date().toISOString() });
  await anyRequest();
  expect(getStaffSession()?.staffName).toBe('Sari');

  shop.db.update(users, person.id, { archived_at: new Date().toISOString() });
  await anyRequest();
  // The token has to go along with the staff session, or requests could still be sent in her name.
  expect([getStaffSession(), getToken()]).toEqual([null, null]);
  await screen.findByText(/Sari sudah dinonaktifkan/);
});

test('whoever works at another outlet from now on is let go here, and not stopped at the payment', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  renderInTill(<SessionEnd />);
  const depok = shop.db.insert(outlets, { name: 'Depok', vertical: 'fnb' }).id;
  const read = (id: string) => act(() => apiFetch(`/v1/tables?outlet_id=${id}`).catch(() => undefined));
  // There she had never worked.
  shop.db.update(users, person.id, { outlet_ids: [shop.outlet.id] });
  // She is assigned to the first outlet only, so asking about Depok concerns a place where she
  // doesn't work. That must not sign her out of the till where she does.
  await read(depok);
  expect(getStaffSession()?.staffName).toBe('Sari');

  // Now the assignment is the other way round, and the request for this till's own outlet ends the
  // session.
  shop.db.update(users, person.id, { outlet_ids: [depok] });
  await read(shop.outlet.id);
  expect(getStaffSession()).toBeNull();
  await screen.findByText(/^Sari sekarang bekerja di outlet lain/);
});
