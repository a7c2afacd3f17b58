/*
 * Checks the plans that taps turn into, and the controller that sends them to a fake server with
 * answers listed beforehand. Its clock moves only when the controller sleeps, so minutes of
 * retries pass at once and times compare exactly.
 */
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { expect, test, vi } from 'vitest';
import { ApiError } from '../../api/http/apiError';
import { groupRounds, passChips } from '../board/rounds';
import { aRow, NOW } from '../board/rows.fixture';
import { createMoveController } from './moveController';
import { cleanupPlan, recallPlan, servePlan, siapPlan, undoPlan } from './plans';

const soto = aRow({ item_id: 'soto' });
const sate = aRow({ item_id: 'sate', state: 'preparing' });
const [round] = groupRounds([soto, sate], '');
const stepsOf = (plan: { chains: { from: string; to: string }[][] } | null) =>
  plan?.chains.map((steps) => steps.map(({ from, to }) => `${from}>${to}`).join(' '));

test('each tap has its steps, and the way back', () => {
  const siap = siapPlan(round!, round!.lines, 'x')!;
  expect(stepsOf(siap)).toEqual(['pending>ready', 'preparing>ready']);
  // The way back from ready to pending leads through preparing, so soto's single step takes two to
  // undo.
  expect(stepsOf(undoPlan(siap))).toEqual(['ready>preparing preparing>pending', 'ready>preparing']);
  expect(stepsOf(cleanupPlan([round!], 'x'))).toEqual([
    'pending>ready ready>served',
    'preparing>ready ready>served',
  ]);
  const [chip] = passChips([{ ...soto, state: 'ready' }], '');
  expect(stepsOf(servePlan(chip!, 'x'))).toEqual(['ready>served']);
  expect(stepsOf(recallPlan(chip!, 'x'))).toEqual(['ready>preparing preparing>pending']);
});

const lost = () => new ApiError('api /x: Failed to fetch');
const refused = (status: number, error: string) => new ApiError(`api /x: ${status}`, status, { error });

/**
 * Each send uses up one answer: an error is thrown, while null or an exhausted list means success.
 * With `open` null, the refetch fails.
 */
function aController(answers: (Error | null)[], open: readonly KitchenTicketRow[] | null = []) {
  let now = NOW;
  const advance = vi.fn(async (_step: object) => {
    const answer = answers.shift();
    if (answer) throw answer;
  });
  const moves = createMoveController({
    advance,
    refetch: async () => open ?? Promise.reject(lost()),
    now: () => now,
    serverNow: () => now,
    sleep: async (ms) => {
      now += ms;
    },
    onChange: () => {},
  });
  return { moves, advance };
}

// Waits of 1, 2, 4, 8 and then 15 seconds reach the 300-second limit after 23 retries, so 24 of
// the 60 lost answers are used. Where the refetch finds no open lines, soto counts as served,
// which is not the ready that was wanted.
test.each<[string, (Error | null)[], readonly KitchenTicketRow[] | null, string]>([
  ['an answer that got lost', [lost(), null], [], 'success'],
  ['no answer for minutes', Array.from({ length: 60 }, lost), [], 'failed'],
  ['a refusal', [refused(422, 'x')], [], 'failed'],
  ['another screen that did the same', [refused(409, 'x')], [{ ...soto, state: 'ready' }], 'success'],
  ['another screen that did something else', [refused(409, 'x')], [], 'changedElsewhere'],
  ['a conflict that nobody explains', [refused(409, 'x')], null, 'waiting'],
])('after %s', async (_name, answers, open, result) => {
  const { moves } = aController(answers, open);
  expect(await moves.start(siapPlan(round!, [soto], 'x')!)!.done).toMatchObject({ result });
  // A move that failed or was contradicted is dropped, so the row's own pending state shows again.
  const isShown = moves.show([soto], [])[0]!.state === 'ready';
  expect(isShown).toBe(result === 'success' || result === 'waiting');
});

test('what was tapped shows until an answer knows it, and is undone once', async () => {
  const { moves, advance } = aController([]);
  const plan = siapPlan(round!, [soto], 'x')!;
  const started = moves.start(plan)!;
  expect(moves.start(plan)).toBeNull();
  expect(moves.show([soto], [])[0]!.state).toBe('ready');
  // Both calls come while the first move is under way. They share one undo, which waits for that
  // move, hence three sends and not five.
  const back = [moves.runUndo(started.undo!), moves.runUndo(started.undo!)];
  expect(moves.show([soto], [])[0]!.state).toBe('pending');
  await Promise.all(back);
  expect(advance.mock.calls.map(([step]) => (step as { to: string }).to)).toEqual([
    'ready',
    'preparing',
    'pending',
  ]);
  expect(moves.isOwn('soto')).toBe(true);
  // Nothing slept, so the undo ended at NOW and this answer counts as knowing it. Otherwise its
  // pending target would still cover the preparing row.
  moves.observe([soto], NOW);
  expect(moves.show([{ ...soto, state: 'preparing' }], [])[0]!.state).toBe('preparing');
});
