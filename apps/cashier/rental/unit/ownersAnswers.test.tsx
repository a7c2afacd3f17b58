/*
 * Runs the owner's questions through the real store and its polling, with the server replaced by a
 * map of approvals. The first test follows three questions to their answers and checks who hears
 * each one. The second checks that the button to ask depends on the server's ways to write, while
 * a question already asked shows regardless.
 */
import type { RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import type { Channel } from '@meradin/wire/session/otp';
import { act, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { pageTimers, setTickSource } from '../../platform/tickSource';
import { SessionContext } from '../../session/SessionContext';
import type { StaffPinSession } from '../../session/types';
import { renderInTill } from '../../testing/renderInTill';
import { AskOwner } from './AskOwner';
import { addQuestion, followQuestion, useOwnersAnswers, useWaitingForOwner } from './ownersAnswers';

/** As the server knows them. */
const asked = new Map<string, RentalApproval>();
vi.mock('../../api/rental/rentalCorrections', async (original) => ({
  ...(await original<object>()),
  // An answered question drops off this list, which is what makes the reader fetch it by its id
  // and tell the answer.
  fetchRentalApprovals: async () => ({
    approvals: [...asked.values()].filter(({ status }) => status === 'pending'),
  }),
  fetchRentalApproval: async (id: string) => asked.get(id),
}));

const sendsBy = vi.hoisted(() => ({ ways: [] as Channel[] }));
vi.mock('../../api/session/me', async (original) => ({
  ...(await original<object>()),
  useSendsBy: () => sendsBy.ways,
}));

function aQuestion(id: string, change: Partial<RentalApproval> = {}): RentalApproval {
  const question: RentalApproval = {
    id,
    kind: 'void',
    status: 'pending',
    outlet_id: 'hall',
    session_id: 'played',
    table_id: 'm4',
    target_id: 'played',
    requested_by: 'joko',
    requested_by_name: 'Joko',
    expires_at: 900,
    reason: '',
    ...change,
  };
  asked.set(id, question);
  return question;
}
/**
 * Puts a new object into the map instead of changing the old one, so the copy in the till's store
 * stays pending until the till reads again.
 */
const answer = (id: string, change: Partial<RentalApproval>) =>
  asked.set(id, { ...asked.get(id)!, ...change });

const joko = { staffId: 'joko', role: 'Kasir', roleKey: 'cashier' } as StaffPinSession;
/**
 * Shows the waiting ids as one text in the order of the store, so a single search checks both who
 * is in the list and the order.
 */
const Till = () => {
  useOwnersAnswers('hall');
  return useWaitingForOwner()
    .map(({ id }) => id)
    .join();
};

// The tick source is shared by the whole module, so the fast one would otherwise reach into the
// next test.
afterEach(() => setTickSource(null));

test('all see what waits for the owner; who asked here hears the answer once, on the page while it is open', async () => {
  // Polls every 5 ms instead of every 3 or 30 seconds. It has to be in place before the render,
  // because the hook starts its timer in an effect.
  setTickSource({ ...pageTimers, setInterval: (callback) => setInterval(callback, 5) });
  aQuestion('elsewhere');
  const session = { staffId: 'rani', role: 'Kasir', roleKey: 'cashier' } as StaffPinSession;
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: async () => {} }}>
      <Till />
    </SessionContext>,
  );
  // This one is known from the server's list alone: Joko asked it, Rani works here, and
  // addQuestion was not called for it. Its answer must therefore stay silent.
  await screen.findByText('elsewhere');
  const onPage = vi.fn();
  act(() => {
    for (const id of ['fine', 'void']) addQuestion(aQuestion(id));
    // Calling the returned function at once leaves the page again, so the answer to this question
    // has to come as a toast.
    followQuestion('fine', onPage)();
    followQuestion('void', onPage);
  });
  await screen.findByText('elsewhere,fine,void');

  answer('elsewhere', { status: 'rejected', reason: 'Bukan saya' });
  answer('void', { status: 'approved' });
  answer('fine', { status: 'rejected', reason: 'Sudah bayar' });
  await screen.findByText('Pemilik menolak: Sudah bayar');
  // Leaves time for several more polls, in which an answer told twice would show up.
  await new Promise((done) => setTimeout(done, 50));
  expect(screen.queryByText(/Pemilik setuju|Bukan saya/)).toBeNull();
  expect(onPage).toHaveBeenCalledExactlyOnceWith({
    isYes: true,
    text: expect.stringMatching(/Pemilik setuju/),
  });
});

test.each<[Channel[], boolean]>([
  [['email'], true],
  [[], false],
])(
  'where the server writes by %j, the owner can be asked: %s; what was asked waits',
  async (ways, canAsk) => {
    sendsBy.ways = ways;
    const session = { id: 'played', table_id: 'm4' } as RentalSession;
    renderInTill(
      <SessionContext value={{ session: joko, signOutForKitchen: async () => {} }}>
        <AskOwner session={session} right="rental.session.void" kind="void" ask={null} />
      </SessionContext>,
    );
    expect(screen.queryByText('Minta izin pemilik') !== null).toBe(canAsk);
    // Goes straight into the shared store without a read, and its session and kind match those
    // given to AskOwner.
    act(() => addQuestion(aQuestion('asked')));
    await screen.findByText('Tarik permintaan');
  },
);
