import type { MoneyMinor } from '../money/amounts.ts';

export interface Preset {
  kind: string;
  value: string | number;
  max_discount_minor?: number | null;
}

/** What a ready-made discount takes off; never more than there is. */
export function computePresetDiscount(preset: Preset, base: MoneyMinor): MoneyMinor {
  const value = Number(preset.value);
  if (!(base > 0 && value > 0 && Number.isFinite(value))) return 0;
  if (preset.kind !== 'percent') return Math.min(Math.floor(value), base);
  if (value > 100) return 0;
  // In hundredths of a percent: 0.1 has no exact form.
  const amount = Math.floor((base * Math.round(value * 100)) / 10_000);
  return Math.min(amount, preset.max_discount_minor || base, base);
}

/** Of what a cashier types: "percent" of the base, or rupiah. */
export function computeManualAmount(mode: string, value: number, base: MoneyMinor): MoneyMinor {
  if (!Number.isFinite(value) || !Number.isFinite(base) || base <= 0 || value <= 0) return 0;
  return computePresetDiscount(
    { kind: mode, value: mode === 'percent' ? Math.min(100, value) : value },
    base,
  );
}
