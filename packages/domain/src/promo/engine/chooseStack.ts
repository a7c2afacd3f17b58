/*
 * Settles the contest between promotions that can be combined and those that can't. Stacks are
 * reckoned separately for the rest together and for each exclusive promotion alone, compared by
 * gross, and the losers get a reason written into the winning stack.
 */
import type { Candidate } from './candidates.ts';
import { byCreation, type Stack, stackGross, stackOf } from './stackOf.ts';
import type { PromoReasonCode } from './types.ts';

/**
 * The best answer to a selection. A promotion that can't be combined stands against all the others
 * together, and wins only when it gives more.
 */
export function chooseStack(selected: readonly Candidate[], force: boolean): Stack {
  const exclusive = selected.filter(({ promotion }) => promotion.isExclusive);
  if (force || selected.length < 2 || exclusive.length === 0) return stackOf(selected, force);

  const rest = selected.filter(({ promotion }) => !promotion.isExclusive);
  const together = stackOf(rest, false);
  const alone = exclusive.map((candidate) => {
    const stack = stackOf([candidate], false);
    return { candidate, stack, gross: stackGross(stack) };
  });
  // At least one exclusive promotion is left after the early return, so the first entry exists.
  // Gains of 6.000 and 7.000 put the second ahead; equal gains fall to byCreation.
  const best = alone.sort((a, b) => b.gross - a.gross || byCreation(a.candidate, b.candidate))[0]!;

  // Equal gains keep the rest: 5.000 against 5.000 refuses the exclusive one, 5.001 lets it win.
  return rest.length === 0 || best.gross > stackGross(together)
    ? refusing(
        best.stack,
        selected.filter((candidate) => candidate !== best.candidate),
        'exclusive_alone_better',
      )
    : refusing(together, exclusive, 'exclusive_rest_better');
}

function refusing(stack: Stack, losers: readonly Candidate[], reason: PromoReasonCode): Stack {
  for (const { promotion } of losers) stack.reasons.set(promotion.id, reason);
  return stack;
}
