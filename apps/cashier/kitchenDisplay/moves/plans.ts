import { type KitchenLineState, legalPath } from '@meradin/domain/kitchen/lineMoves';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { type BoardRound, isCooking, type PassChip } from '../board/rounds';

export interface MoveStep {
  itemId: string;
  from: KitchenLineState;
  to: KitchenLineState;
}

/** What a tap does: for each line the moves that lead to where the cook wants it. */
export interface MovePlan {
  id: string;
  /** Names the move where it can be taken back. */
  label: string | null;
  chains: MoveStep[][];
  /** When lines were sent to the kitchen, so that they stand where they stood when they come back. */
  origins: ReadonlyMap<string, number>;
}

function chain(itemId: string, from: KitchenLineState, to: KitchenLineState): MoveStep[] {
  const path = legalPath(from, to) ?? [];
  return path.slice(1).map((next, at) => ({ itemId, from: path[at]!, to: next }));
}

/** Null when nothing is left to move. */
function planOf(
  id: string,
  label: string | null,
  lines: readonly Pick<KitchenTicketRow, 'item_id' | 'state'>[],
  to: KitchenLineState,
  originOf: (itemId: string) => number | undefined = () => undefined,
): MovePlan | null {
  const chains = lines.map((line) => chain(line.item_id, line.state, to)).filter(({ length }) => length > 0);
  const origins = new Map<string, number>();
  for (const [first] of chains) {
    const origin = originOf(first!.itemId);
    if (origin !== undefined && Number.isFinite(origin)) origins.set(first!.itemId, origin);
  }
  return chains.length > 0 ? { id, label, chains, origins } : null;
}

/** To the pass. */
export const siapPlan = (round: BoardRound, lines: readonly KitchenTicketRow[], label: string) =>
  planOf(`siap|${round.key}`, label, lines.filter(isCooking), 'ready', () => round.sentAtMs);

export const servePlan = (chip: PassChip, label: string) =>
  planOf(`serve|${chip.key}`, label, chip.readyLines, 'served');

/** Back to the stove. */
export const recallPlan = (chip: PassChip, label: string) =>
  planOf(`recall|${chip.key}`, label, chip.readyLines, 'pending', () => chip.readySinceMs);

/** What was served long ago without a tap. */
export function cleanupPlan(rounds: readonly BoardRound[], label: string) {
  const sentAt = new Map(
    rounds.flatMap((round) => round.allLines.map((row) => [row.item_id, round.sentAtMs])),
  );
  const lines = rounds.flatMap(({ allLines }) => allLines).filter(isCooking);
  const id = `cleanup|${rounds.map(({ key }) => key).join(',')}`;
  return planOf(id, label, lines, 'served', (itemId) => sentAt.get(itemId));
}

/** From the list of what was served back to the pass. */
export const restorePlan = (orderId: string, lines: readonly KitchenTicketRow[]) =>
  planOf(`restore|${orderId}`, null, lines, 'ready');

export function undoPlan(plan: MovePlan): MovePlan | null {
  const chains = plan.chains
    .map((steps) => chain(steps[0]!.itemId, steps.at(-1)!.to, steps[0]!.from))
    .filter(({ length }) => length > 0);
  return chains.length > 0 ? { ...plan, id: `undo|${plan.id}`, chains } : null;
}
