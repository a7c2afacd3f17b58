import type { MoneyMinor } from '../money/amounts.ts';

/** What an outlet says about deposits. */
export interface DepositSettings {
  dp_default_kind?: 'pct' | 'fixed' | 'none';
  /** Basis points, or rupiah. */
  dp_default_value?: number;
  min_deposit_bp?: number | null;
  cashier_may_change_dp?: boolean;
}

export interface DepositPolicy {
  /** Deposits are proposed in multiples of it. */
  step: MoneyMinor;
  cashierMayChange: boolean;
  /** The least share of the total, in basis points. */
  minBp: number;
  proposed: { kind: 'pct' | 'fixed' | 'none'; value: number };
}

/** Nobody looks for coins to pay ahead. */
const LEAST_STEP = 1_000;

export function depositPolicy(
  settings: DepositSettings | null | undefined,
  cashStep: MoneyMinor = 0,
): DepositPolicy {
  const { dp_default_kind: kind, dp_default_value: value = 0 } = settings ?? {};
  return {
    step: Math.max(LEAST_STEP, cashStep),
    cashierMayChange: settings?.cashier_may_change_dp !== false,
    minBp: Math.max(0, settings?.min_deposit_bp ?? 0),
    proposed: kind ? { kind, value } : { kind: 'pct', value: 5_000 },
  };
}

const shareOf = (total: MoneyMinor, bp: number) => Math.ceil((total * bp) / 10_000);
const upTo = (amount: MoneyMinor, step: MoneyMinor) => Math.ceil(amount / step) * step;

/** The least that has to be paid ahead, where anything is. */
export const minDeposit = (total: MoneyMinor, { minBp }: DepositPolicy): MoneyMinor =>
  Math.min(Math.max(0, total), shareOf(Math.max(0, total), minBp));

/** What the till proposes. */
export function proposedDeposit(total: MoneyMinor, policy: DepositPolicy): MoneyMinor {
  const { kind, value } = policy.proposed;
  const wished = kind === 'none' ? 0 : kind === 'fixed' ? value : shareOf(total, value);
  const least = Math.max(wished, minDeposit(total, policy));
  return Math.max(0, Math.min(total, upTo(least, policy.step)));
}

/** A deposit that was typed, kept between the least and the total: the ticket may have changed since. */
export const fittingDeposit = (
  typed: MoneyMinor | null,
  total: MoneyMinor,
  policy: DepositPolicy,
): MoneyMinor =>
  typed === null || !policy.cashierMayChange
    ? proposedDeposit(total, policy)
    : Math.min(total, Math.max(typed, minDeposit(total, policy)));

/** Of an order that was to bring a deposit: how much of that is still missing. */
export function depositMissing(
  order: { payTiming: string; total: MoneyMinor; paid: MoneyMinor },
  policy: DepositPolicy,
): MoneyMinor {
  const { payTiming, total, paid } = order;
  if (payTiming !== 'deposit' || total <= 0) return 0;
  const wanted = paid > 0 ? minDeposit(total, policy) : proposedDeposit(total, policy);
  return Math.max(0, wanted - paid);
}

export interface DepositChoice {
  key: '25' | '50' | '75' | 'full';
  amount: MoneyMinor;
  /** It is something, and not too little. */
  ok: boolean;
}

/** Round amounts to choose from. */
export function depositChoices(of: { max: MoneyMinor; min: MoneyMinor; step: MoneyMinor }): DepositChoice[] {
  const { max, min, step } = of;
  const choice = (key: DepositChoice['key'], amount: MoneyMinor) => ({
    key,
    amount,
    ok: amount > 0 && amount >= min,
  });
  const shares = (['25', '50', '75'] as const).map((key) =>
    choice(key, Math.min(max, upTo((max * Number(key)) / 100, Math.max(1, step)))),
  );
  return [...shares, choice('full', max)];
}
