/*
 * Sorts promotions into candidates, which passed the gate, and reasons, which tell why the others
 * didn't. The ids selected on the bill are then looked up among the candidates, so a refused
 * promotion can't be selected.
 */
import { gate } from './gate.ts';
import type { Bill, BillLine } from './readBill.ts';
import type { EnginePromotion, PromoReasonCode } from './types.ts';

/** A promotion that may apply, with the lines that it may discount. */
export interface Candidate {
  promotion: EnginePromotion;
  lines: BillLine[];
}

export type Candidates = Map<string, Candidate>;

/** The first record of an id counts. */
export function promotionsById(promotions: readonly EnginePromotion[]): Map<string, EnginePromotion> {
  const first = new Map<string, EnginePromotion>();
  for (const promotion of promotions) if (!first.has(promotion.id)) first.set(promotion.id, promotion);
  return first;
}

export function gateAll(
  promotions: Iterable<EnginePromotion>,
  bill: Bill,
): { candidates: Candidates; reasons: Map<string, PromoReasonCode> } {
  const candidates: Candidates = new Map();
  const reasons = new Map<string, PromoReasonCode>();
  for (const promotion of promotions) {
    const lines = gate(promotion, bill);
    // The gate answers with a text when it refuses and with the lines otherwise, so the type alone
    // tells the two apart.
    if (typeof lines === 'string') reasons.set(promotion.id, lines);
    else candidates.set(promotion.id, { promotion, lines });
  }
  return { candidates, reasons };
}

export function selectedOf(ids: readonly string[], candidates: Candidates): Candidate[] {
  // A repeated id keeps its first place and an id without a candidate drops out; the order of
  // choice stays, which later decides between promotions.
  return [...new Set(ids)].flatMap((id) => candidates.get(id) ?? []);
}
