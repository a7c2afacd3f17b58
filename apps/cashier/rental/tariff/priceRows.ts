import type { RentalPriceWindow } from '@meradin/domain/rental/types';

/** What one hour costs in one class, or for members. */
export interface PriceCell {
  /** Null: nothing to show there. */
  amount: number | null;
  /** What it costs until the change is saved. */
  was?: number;
  /** Typed, not worked out from another price. */
  isOwn: boolean;
}

export interface PriceColumn {
  key: string;
  label: string;
  /** How it differs from the column that it follows. */
  offset?: number | null;
}

export interface PriceRow {
  name: string;
  when: string;
  /** In the order of the columns; null for a time marked as closed. */
  cells: PriceCell[] | null;
}

/** The tariffs of a class in the order of their making, each with its windows. */
export function tariffsOf(windows: readonly RentalPriceWindow[]): [name: string, RentalPriceWindow[]][] {
  const tariffs = new Map<string, RentalPriceWindow[]>();
  for (const window of windows) {
    if (!window.is_holiday_eve) tariffs.set(window.name, [...(tariffs.get(window.name) ?? []), window]);
  }
  return [...tariffs];
}
