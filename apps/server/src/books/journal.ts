import { applyPostingRules, type PostingRule } from '@meradin/domain/accounting/applyPostingRules';
import type { Db } from '../core/store/store.ts';
import type { SalesSpan } from '../reports/soldWithin.ts';
import { accounts, type Purpose } from './accounts.ts';
import { type Happened, sources } from './sources.ts';

/** An amount on its way from one account to another. */
export interface Posting {
  day: string;
  outlet_id: string;
  source: string;
  description: string;
  amount: number;
  /** Ids of accounts. */
  debit: string;
  credit: string;
}

type Way = readonly [amount: string, debit: string, credit: string];

/** Both ways: what turns out below zero goes back where it came from. */
const rulesOf = (type: string, ways: readonly Way[]): PostingRule[] =>
  ways.flatMap(([amount, debit, credit]) => {
    const rule = (way: string, debitAccountPurpose: string, creditAccountPurpose: string): PostingRule => ({
      id: `${type} ${amount} ${way}`,
      eventType: type,
      condition: null,
      amountSource: `${way}.${amount}`,
      debitAccountPurpose,
      creditAccountPurpose,
    });
    return [rule('forth', debit, credit), rule('back', credit, debit)];
  });

/**
 * All that happened within the span, worked out of the records of the business themselves. Whoever asks for one account
 * only gets all of its postings, and perhaps others: after some years, reading everything takes seconds.
 */
export function postings(db: Db, span: SalesSpan, about?: Purpose): Posting[] {
  return sources.flatMap(({ type, read, rules }) => {
    if (about && rules && !rules.some(([, ...way]) => way.includes(about))) return [];
    const known = rulesOf(type, rules ?? []);
    return read(db, span).flatMap((happened) => {
      const { way, type: own = type } = happened;
      return posted(own, happened, way ? rulesOf(own, [['amount', ...way]]) : known);
    });
  });
}

function posted(
  source: string,
  { day, outlet_id, description, amounts }: Happened,
  rules: PostingRule[],
): Posting[] {
  const forth: Record<string, number> = {};
  const back: Record<string, number> = {};
  for (const { amountSource } of rules) {
    const name = amountSource.slice(amountSource.indexOf('.') + 1);
    const amount = amounts[name] ?? 0;
    forth[name] = Math.max(0, amount);
    back[name] = Math.max(0, -amount);
  }
  const lines = applyPostingRules({ type: source, payload: { forth, back } }, rules, accounts);
  const found: Posting[] = [];
  // Each rule gives a debit, and the credit that belongs to it.
  for (let at = 0; at < lines.length; at += 2) {
    const [debit, credit] = [lines[at]!, lines[at + 1]!];
    if (debit.accountId === credit.accountId) continue;
    found.push({
      day,
      outlet_id,
      source,
      description: description ?? '',
      amount: debit.debitAmount,
      debit: debit.accountId,
      credit: credit.accountId,
    });
  }
  return found;
}
