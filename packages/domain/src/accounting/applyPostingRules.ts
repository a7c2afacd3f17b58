/*
 * Turns one event into balanced journal lines. The rules are filtered by event type and condition,
 * then each one left reads its amount from the payload by a dotted path and finds its two accounts
 * by purpose. Nothing is stored between calls, and a rule that applies but can't be posted throws,
 * so the caller gets either the lines of all applying rules or none.
 */
import type { MoneyMinor } from '../money/amounts.ts';

export interface PostingEvent {
  type: string;
  payload: Readonly<Record<string, unknown>>;
}

/** Posts one amount of an event from one account to another. Paths are dotted: "payment.amount". */
export interface PostingRule {
  /**
   * Read here just to name the rule in error messages.
   */
  id: string;
  eventType: string;
  /** The value that each path of the payload must hold; null always applies. */
  condition: Readonly<Record<string, unknown>> | null;
  /**
   * Path to the amount in the payload, which must hold a whole number of minor units, 0 or more.
   */
  amountSource: string;
  debitAccountPurpose: string;
  creditAccountPurpose: string;
}

export interface LedgerAccount {
  id: string;
  /** The account's role in the books, by which the rules find it. */
  systemPurpose: string;
}

export interface JournalLine {
  accountId: string;
  debitAmount: MoneyMinor;
  creditAmount: MoneyMinor;
}

/** The journal lines of an event. Throws when a rule that applies can't be posted. */
export function applyPostingRules(
  event: PostingEvent,
  rules: readonly PostingRule[],
  accounts: readonly LedgerAccount[],
): JournalLine[] {
  // Where several accounts share a purpose, the last in the list replaces the earlier ones, so the
  // order of accounts matters.
  const accountIds = new Map(accounts.map((account) => [account.systemPurpose, account.id]));
  return rules
    .filter((rule) => rule.eventType === event.type && conditionHolds(rule.condition, event.payload))
    .flatMap((rule) => {
      const amount = amountOf(rule, event.payload);
      // Must come before the accounts are looked up: an amount of 0 needs no accounts, and a
      // missing one is then no error.
      if (amount === 0) return [];
      const accountId = (purpose: string) => {
        const id = accountIds.get(purpose);
        if (id === undefined) throw postingError(rule, `no account with systemPurpose "${purpose}"`);
        return id;
      };
      // Both lines carry the same amount, one as debit and one as credit, which keeps each rule's
      // entry in balance.
      return [
        { accountId: accountId(rule.debitAccountPurpose), debitAmount: amount, creditAmount: 0 },
        { accountId: accountId(rule.creditAccountPurpose), debitAmount: 0, creditAmount: amount },
      ];
    });
}

function conditionHolds(condition: PostingRule['condition'], payload: PostingEvent['payload']): boolean {
  // A null or empty condition has no entries, and every() on none is true, so the rule applies.
  return Object.entries(condition ?? {}).every(([path, value]) => {
    const found = valueAt(payload, path);
    // A path that finds nothing fails even if the condition's value is undefined. The comparison
    // is strict: '100000' doesn't match 100000, and objects match by identity alone.
    return found !== undefined && found === value;
  });
}

function amountOf(rule: PostingRule, payload: PostingEvent['payload']): MoneyMinor {
  const { amountSource } = rule;
  const amount = valueAt(payload, amountSource);
  if (typeof amount !== 'number') {
    // typeof null is 'object', which would mislead in the message.
    const found = amount === null ? 'null' : typeof amount;
    throw postingError(rule, `amountSource "${amountSource}" did not resolve to a number (got ${found})`);
  }
  // Also refuses NaN and the infinities, which pass the typeof check above.
  if (!Number.isInteger(amount)) {
    throw postingError(
      rule,
      `amountSource "${amountSource}" resolved to a non-integer (${amount}); domain amounts must be integer minor units`,
    );
  }
  if (amount < 0) {
    throw postingError(rule, `amount ${amount} is negative; reversals must be modeled with separate rules`);
  }
  return amount;
}

function valueAt(payload: PostingEvent['payload'], path: string): unknown {
  return path.split('.').reduce<unknown>((current, name) => {
    const isRecord = typeof current === 'object' && current !== null;
    // Own properties alone count, so a path such as "toString" finds nothing inherited. Once a
    // step yields undefined, the remaining steps do too: "method.net" on a text method ends as
    // undefined instead of throwing.
    return isRecord && Object.hasOwn(current, name) ? (current as Record<string, unknown>)[name] : undefined;
  }, payload);
}

function postingError(rule: PostingRule, reason: string): Error {
  return new Error(`posting rule "${rule.id}": ${reason}`);
}
