import { type SaldoTier, saldoBonus, saldoMaxTopUp } from '@meradin/domain/saldo/saldoTiers';
import type { StoredValue } from '@meradin/wire/customers/storedValue';

export interface TopUpPreview {
  bonus: number;
  balanceAfter: number;
  /** The largest that fits under the limit of a balance. */
  max: number;
  isBelowMinimum: boolean;
  /** The next amount that earns more. */
  next: { from: number; bonus: number } | undefined;
}

/** What an amount would become, by the rules that the server goes by too. */
export function topUpPreview(amount: number, { balance_minor, settings }: StoredValue): TopUpPreview {
  const tiers: SaldoTier[] = settings.bonus_enabled
    ? settings.tiers.map(({ from_minor, percent }) => ({ fromMinor: from_minor, percent }))
    : [];
  const max = saldoMaxTopUp(balance_minor, settings.max_balance_minor, tiers);
  const bonus = saldoBonus(amount, tiers);
  const next = tiers.find(({ fromMinor }) => fromMinor > amount && fromMinor <= max);
  return {
    bonus,
    max,
    balanceAfter: balance_minor + amount + bonus,
    isBelowMinimum: amount < settings.min_topup_minor,
    next: next && { from: next.fromMinor, bonus: saldoBonus(next.fromMinor, tiers) },
  };
}
