import Type, { type Static } from 'typebox';
import { Names } from '../catalog/items.ts';
import { IdOf, Money, OneOf } from '../fields.ts';
import { Day } from '../stock/inventory.ts';

export const ACCOUNT_TYPES = ['asset', 'liability', 'equity', 'revenue', 'expense'] as const;
export type AccountType = (typeof ACCOUNT_TYPES)[number];

/** Accounts go by their codes: they are the same for every business. */
export const BooksAccount = Type.Object({
  id: Type.String(),
  code: Type.String(),
  type: OneOf(ACCOUNT_TYPES),
  name_localized: Names,
});
export type BooksAccount = Static<typeof BooksAccount>;
export const BooksAccounts = Type.Object({ accounts: Type.Array(BooksAccount) });

export const BooksLine = Type.Object({
  account_id: Type.String({ names: null }),
  code: Type.String(),
  name: Type.String(),
  name_localized: Names,
  amount: Money,
});
export type BooksLine = Static<typeof BooksLine>;
const Lines = Type.Array(BooksLine);

export const BooksQuery = Type.Object({
  from: Day,
  to: Day,
  /** Every outlet when missing. */
  outlet_id: Type.Optional(IdOf('outlets')),
});
export const AsOfQuery = Type.Object({ as_of: Day });
export const LedgerQuery = Type.Object({
  account_id: Type.String({ maxLength: 10, names: null }),
  ...BooksQuery.properties,
});

export const ProfitAndLoss = Type.Object({
  from: Day,
  to: Day,
  revenue: Lines,
  revenue_total: Money,
  cogs: Lines,
  cogs_total: Money,
  gross_profit: Money,
  expenses: Lines,
  expenses_total: Money,
  net_income: Money,
  /** Goods that were sold, and of which nobody knows what they cost. */
  uncosted: Type.Object({ count: Type.Integer(), revenue_minor: Money }),
});
export type ProfitAndLoss = Static<typeof ProfitAndLoss>;

export const BalanceSheet = Type.Object({
  as_of: Day,
  assets: Lines,
  assets_total: Money,
  liabilities: Lines,
  liabilities_total: Money,
  equity: Lines,
  /** Of all days so far; it belongs to the owner. */
  net_income: Money,
  equity_total: Money,
});
export type BalanceSheet = Static<typeof BalanceSheet>;

export const CASH_CAPTIONS = [
  'customers',
  'suppliers',
  'expenses',
  'staff',
  'differences',
  'owner',
  'others',
] as const;

/** Money that came in, above zero, and went out. */
export const CashFlow = Type.Object({
  from: Day,
  to: Day,
  opening_minor: Money,
  activities: Type.Array(
    Type.Object({
      activity: OneOf(['operating', 'financing']),
      lines: Type.Array(
        Type.Object({ caption: OneOf(CASH_CAPTIONS), code: Type.String(), amount_minor: Money }),
      ),
      total: Money,
    }),
  ),
  closing_minor: Money,
});
export type CashFlow = Static<typeof CashFlow>;

export const TrialBalance = Type.Object({
  as_of: Day,
  accounts: Type.Array(Type.Object({ ...BooksAccount.properties, debit: Money, credit: Money })),
  debit_total: Money,
  credit_total: Money,
});
export type TrialBalance = Static<typeof TrialBalance>;

export const LedgerLine = Type.Object({
  entry_date: Day,
  description: Type.String(),
  source_type: Type.String(),
  debit: Money,
  credit: Money,
  running_balance: Money,
});
export type LedgerLine = Static<typeof LedgerLine>;

export const Ledger = Type.Object({
  account_id: Type.String({ names: null }),
  code: Type.String(),
  from: Day,
  to: Day,
  opening_balance: Money,
  lines: Type.Array(LedgerLine),
  period_debit: Money,
  period_credit: Money,
  closing_balance: Money,
});
export type Ledger = Static<typeof Ledger>;
