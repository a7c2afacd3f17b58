import { addAmounts } from '@meradin/domain/money/amounts';
import type {
  BalanceSheet,
  BooksLine,
  CASH_CAPTIONS,
  CashFlow,
  Ledger,
  LedgerLine,
  ProfitAndLoss,
  TrialBalance,
} from '@meradin/wire/books/books';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { goodsSold } from '../reports/soldGoods.ts';
import { EVER, type SalesSpan } from '../reports/soldWithin.ts';
import { type Account, accountById, accounts, isCostOfGoods, MONEY, type Purpose } from './accounts.ts';
import { postings } from './journal.ts';
import type { Posting } from './postings.ts';

export const sinceEver = (outlets: readonly Outlet[], to: string): SalesSpan => ({ outlets, from: EVER, to });

/** What these days have brought onto one account. */
export const balanceOn = (db: Db, span: SalesSpan, account: Purpose): number =>
  balancesOf(postings(db, span, account)).get(account) ?? 0;

type Balances = ReadonlyMap<Purpose, number>;

/** What is on each account: debits less credits. */
function balancesOf(all: readonly Posting[]): Balances {
  const sums = new Map<Purpose, number>();
  const add = (of: Purpose, amount: number) => sums.set(of, (sums.get(of) ?? 0) + amount);
  for (const { debit, credit, amount } of all) {
    add(debit, amount);
    add(credit, -amount);
  }
  return sums;
}

/** Debts, capital and income stand on the other side of the books, and read as what they are. */
const isCreditSide = ({ type }: Pick<Account, 'type'>) => type !== 'asset' && type !== 'expense';

function linesOf(balances: Balances, wanted: (account: Account) => boolean): BooksLine[] {
  return accounts.filter(wanted).flatMap((account) => {
    const { systemPurpose, id, code, name_localized } = account;
    const balance = balances.get(systemPurpose) ?? 0;
    if (balance === 0) return [];
    const name = name_localized['id-ID'] ?? code;
    return { account_id: id, code, name, name_localized, amount: isCreditSide(account) ? -balance : balance };
  });
}

const sumOf = (lines: readonly BooksLine[]) => addAmounts(lines.map(({ amount }) => amount));

export function profitAndLoss(db: Db, span: SalesSpan): ProfitAndLoss {
  const balances = balancesOf(postings(db, span));
  const revenue = linesOf(balances, ({ type }) => type === 'revenue');
  const cogs = linesOf(balances, isCostOfGoods);
  const expenses = linesOf(balances, (account) => account.type === 'expense' && !isCostOfGoods(account));
  const gross_profit = sumOf(revenue) - sumOf(cogs);
  const { costs } = goodsSold(db, span);
  return {
    from: span.from,
    to: span.to,
    revenue,
    revenue_total: sumOf(revenue),
    cogs,
    cogs_total: sumOf(cogs),
    gross_profit,
    expenses,
    expenses_total: sumOf(expenses),
    net_income: gross_profit - sumOf(expenses),
    uncosted: {
      count: costs.uncosted_menu_count + costs.partial_menu_count,
      revenue_minor: costs.uncosted_revenue_minor,
    },
  };
}

export function balanceSheet(db: Db, outlets: readonly Outlet[], as_of: string): BalanceSheet {
  const balances = balancesOf(postings(db, sinceEver(outlets, as_of)));
  const ofType = (wanted: Account['type']) => linesOf(balances, ({ type }) => type === wanted);
  const [assets, liabilities, equity] = [ofType('asset'), ofType('liability'), ofType('equity')];
  const net_income = sumOf(ofType('revenue')) - sumOf(ofType('expense'));
  return {
    as_of,
    assets,
    assets_total: sumOf(assets),
    liabilities,
    liabilities_total: sumOf(liabilities),
    equity,
    net_income,
    equity_total: sumOf(equity) + net_income,
  };
}

export function trialBalance(db: Db, outlets: readonly Outlet[], as_of: string): TrialBalance {
  const balances = balancesOf(postings(db, sinceEver(outlets, as_of)));
  const rows = accounts.flatMap(({ systemPurpose, ...account }) => {
    const balance = balances.get(systemPurpose) ?? 0;
    return balance === 0 ? [] : { ...account, debit: Math.max(0, balance), credit: Math.max(0, -balance) };
  });
  return {
    as_of,
    accounts: rows,
    debit_total: addAmounts(rows.map(({ debit }) => debit)),
    credit_total: addAmounts(rows.map(({ credit }) => credit)),
  };
}

type Caption = (typeof CASH_CAPTIONS)[number];

/** What the other account says of where money came from or went. */
const CAPTIONS: Partial<Record<Purpose, Caption>> = {
  deposits: 'customers',
  debts: 'customers',
  balances: 'customers',
  toReturn: 'customers',
  suppliers: 'suppliers',
  purchases: 'suppliers',
  advances: 'staff',
  gaji: 'staff',
  differences: 'differences',
  capital: 'owner',
};

const isMoney = (account: Purpose) => MONEY.includes(account);

export function cashFlow(db: Db, { outlets, from, to }: SalesSpan): CashFlow {
  const all = postings(db, sinceEver(outlets, to));
  const before = balancesOf(all.filter(({ day }) => day < from));
  const opening_minor = addAmounts(
    [...before].flatMap(([account, amount]) => (isMoney(account) ? amount : [])),
  );
  const moved = new Map<Purpose, number>();
  for (const { day, debit, credit, amount } of all) {
    // From the drawer to the safe nothing comes in.
    if (day < from || isMoney(debit) === isMoney(credit)) continue;
    const [other, signed] = isMoney(debit) ? [credit, amount] : [debit, -amount];
    moved.set(other, (moved.get(other) ?? 0) + signed);
  }
  const lines = accounts.flatMap(({ code, type, systemPurpose }) => {
    const amount_minor = moved.get(systemPurpose) ?? 0;
    const caption = CAPTIONS[systemPurpose] ?? (type === 'expense' ? 'expenses' : 'others');
    return amount_minor === 0 ? [] : { caption, code, amount_minor };
  });
  const activities = (['operating', 'financing'] as const).map((activity) => {
    const own = lines.filter(({ caption }) => (caption === 'owner') === (activity === 'financing'));
    return { activity, lines: own, total: addAmounts(own.map(({ amount_minor }) => amount_minor)) };
  });
  const closing_minor = opening_minor + addAmounts(activities.map(({ total }) => total));
  return { from, to, opening_minor, activities, closing_minor };
}

/** Every change of one account, beginning with what was on it. */
export function ledgerOf(db: Db, { outlets, from, to }: SalesSpan, accountId: string): Ledger {
  const account = accountById.get(accountId) ?? refuse(404, 'not_found');
  const sign = isCreditSide(account) ? -1 : 1;
  const { systemPurpose } = account;
  const own = postings(db, sinceEver(outlets, to), systemPurpose)
    .filter(({ debit, credit }) => debit === systemPurpose || credit === systemPurpose)
    .sort((a, b) => (a.day < b.day ? -1 : a.day > b.day ? 1 : 0));
  const signed = ({ debit, amount }: Posting) => sign * (debit === systemPurpose ? amount : -amount);
  // Profits and costs begin anew with each period.
  const isLasting = account.type !== 'revenue' && account.type !== 'expense';
  const earlier = own.filter(({ day }) => day < from);
  const opening_balance = isLasting ? addAmounts(earlier.map(signed)) : 0;
  let running_balance = opening_balance;
  const lines = own.slice(earlier.length).map((posting): LedgerLine => {
    const { day, description, source, debit, amount } = posting;
    running_balance += signed(posting);
    const isDebit = debit === systemPurpose;
    return {
      entry_date: day,
      description,
      source_type: source,
      running_balance,
      debit: isDebit ? amount : 0,
      credit: isDebit ? 0 : amount,
    };
  });
  return {
    account_id: account.id,
    code: account.code,
    from,
    to,
    opening_balance,
    lines,
    period_debit: addAmounts(lines.map(({ debit }) => debit)),
    period_credit: addAmounts(lines.map(({ credit }) => credit)),
    closing_balance: running_balance,
  };
}
