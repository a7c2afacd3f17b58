import type { KitchenLineState } from '@meradin/domain/kitchen/lineMoves';
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { UNDO_MS } from '../board/boardModel';
import { type MovePlan, type MoveStep, undoPlan } from './plans';
import { type ChainResult, runChains } from './runPlan';

const RETRY_FOR_MS = 300_000;
const RETRY_DELAYS = [1000, 2000, 4000, 8000, 15_000];
/** So long the board takes what becomes of a line for its own doing. */
const OWN_MS = 600_000;

export interface Outcome {
  /** "waiting": done here, and what the server has will show at the next answer. */
  result: 'success' | 'waiting' | 'changedElsewhere' | 'failed';
  code: string | null;
}

export interface UndoOffer {
  label: string;
  plan: MovePlan;
  expiresAt: number;
}

/** Where a line goes. The board shows it there until an answer of the server knows it, too. */
interface Move {
  target: KitchenLineState;
  startedAt: number;
  /** Null while it is on its way, and no other may begin. */
  doneAt: number | null;
  done: Promise<unknown>;
}

interface Surroundings {
  advance: (step: MoveStep) => Promise<void>;
  /** The open lines as the server has them. */
  refetch: () => Promise<readonly KitchenTicketRow[]>;
  serverNow: () => number;
  onChange: () => void;
  now?: () => number;
  sleep?: (ms: number) => Promise<void>;
}

export type MoveController = ReturnType<typeof createMoveController>;

/** Moves lines on the server and shows at once what will become of them. */
export function createMoveController(about: Surroundings) {
  const now = about.now ?? Date.now;
  const sleep = about.sleep ?? ((ms) => new Promise<void>((done) => setTimeout(done, ms)));
  const moves = new Map<string, Move>();
  const isUnderWay = (id: string) => moves.get(id)?.doneAt === null;
  const own = new Map<string, number>();
  const origins = new Map<string, number>();
  const undone = new Map<UndoOffer, Promise<Outcome>>();

  async function withRetry(chains: MovePlan['chains']): Promise<ChainResult[]> {
    const startedAt = now();
    const results = await runChains(chains, about.advance);
    for (let attempt = 0; ; attempt++) {
      const lost = results.flatMap(({ outcome }, at) => (outcome === 'network' ? [at] : []));
      if (lost.length === 0) return results;
      if (now() - startedAt >= RETRY_FOR_MS) {
        for (const at of lost) results[at] = { ...results[at]!, outcome: 'failed' };
        return results;
      }
      await sleep(RETRY_DELAYS[Math.min(attempt, RETRY_DELAYS.length - 1)]!);
      const rest = lost.map((at) => chains[at]!.slice(results[at]!.at));
      const again = await runChains(rest, about.advance);
      for (const [i, at] of lost.entries()) {
        results[at] = { ...again[i]!, at: results[at]!.at + again[i]!.at };
      }
    }
  }

  async function reconcile({ chains }: MovePlan, results: ChainResult[]): Promise<Outcome['result']> {
    if (results.some(({ outcome }) => outcome === 'failed')) return 'failed';
    const refused = chains.filter((_, at) => results[at]!.outcome === 'conflict');
    if (refused.length === 0) return 'success';
    const rows = await about.refetch().catch(() => null);
    if (!rows) return 'waiting';
    // Another screen may have done the same: that is no conflict.
    const stateOf = new Map(rows.map((row) => [row.item_id, row.state]));
    const isThere = (steps: MoveStep[]) => (stateOf.get(steps[0]!.itemId) ?? 'served') === steps.at(-1)!.to;
    return refused.every(isThere) ? 'success' : 'changedElsewhere';
  }

  const idsOf = ({ chains }: MovePlan) => chains.map((steps) => steps[0]!.itemId);
  const pendingOn = async (ids: readonly string[]) => {
    await Promise.all(ids.map((id) => moves.get(id)?.done));
  };

  function launch(plan: MovePlan, after: Promise<unknown>): Promise<Outcome> {
    const startedAt = about.serverNow();
    const work = async (): Promise<Outcome> => {
      await after;
      const results = await withRetry(plan.chains);
      const result = await reconcile(plan, results);
      const isDone = result === 'success' || result === 'waiting';
      for (const [id, move] of begun) {
        if (isDone) own.set(id, now());
        else own.delete(id);
        // It is being taken back already.
        if (moves.get(id) !== move) continue;
        if (isDone) move.doneAt = now();
        else moves.delete(id);
      }
      about.onChange();
      return { result, code: results.find(({ code }) => code)?.code ?? null };
    };
    const done = work();
    const begun = plan.chains.map((steps): [string, Move] => [
      steps[0]!.itemId,
      { target: steps.at(-1)!.to, startedAt, doneAt: null, done },
    ]);
    for (const [id, move] of begun) {
      moves.set(id, move);
      own.set(id, now());
    }
    for (const [id, sentAt] of plan.origins) if (!origins.has(id)) origins.set(id, sentAt);
    about.onChange();
    return done;
  }

  return {
    /** Null when another move holds one of the lines. */
    start(plan: MovePlan): { undo: UndoOffer | null; done: Promise<Outcome> } | null {
      if (idsOf(plan).some(isUnderWay)) return null;
      const done = launch(plan, Promise.resolve());
      const back = plan.label === null ? null : undoPlan(plan);
      return { undo: back && { label: plan.label!, plan: back, expiresAt: now() + UNDO_MS }, done };
    },

    /** Shows at once, and is sent when the move that it takes back has ended. A second call gives the same outcome. */
    runUndo(offer: UndoOffer): Promise<Outcome> {
      const running = undone.get(offer) ?? launch(offer.plan, pendingOn(idsOf(offer.plan)));
      undone.set(offer, running);
      return running;
    },

    isInFlight: isUnderWay,
    async whenIdle(ids: readonly string[]) {
      while (ids.some(isUnderWay)) await pendingOn(ids);
    },
    isOwn: (itemId: string) => now() - (own.get(itemId) ?? Number.NEGATIVE_INFINITY) < OWN_MS,
    origins: origins as ReadonlyMap<string, number>,

    /** The server's rows as the cook should see them. `extra` are lines that the server lists among the served. */
    show(rows: readonly KitchenTicketRow[], extra: readonly KitchenTicketRow[]): KitchenTicketRow[] {
      const known = new Set(rows.map(({ item_id }) => item_id));
      const restored = extra.filter(({ item_id }) => !known.has(item_id) && moves.has(item_id));
      return [...rows, ...restored].flatMap((row) => {
        const move = moves.get(row.item_id);
        if (!move || move.target === row.state) return [row];
        if (move.target === 'served') return [];
        // The pass counts from the tap.
        return [{ ...row, state: move.target, state_changed_at: new Date(move.startedAt).toISOString() }];
      });
    },

    /** An answer knows the moves that had ended before it was asked for. */
    observe(rows: readonly KitchenTicketRow[], askedAt: number): void {
      for (const [id, { doneAt }] of moves) if (doneAt !== null && doneAt <= askedAt) moves.delete(id);
      const open = new Set(rows.map(({ item_id }) => item_id));
      for (const id of origins.keys()) if (!open.has(id) && !isUnderWay(id)) origins.delete(id);
      for (const [id, at] of own) if (now() - at >= OWN_MS) own.delete(id);
    },
  };
}
