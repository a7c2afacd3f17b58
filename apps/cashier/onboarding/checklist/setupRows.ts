import { outletGroup } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';

/** What a new business needs before and after its first sale, in the order in which it matters. */
export const SETUP_ROWS = [
  ...(['rental', 'menu', 'pajak', 'qris', 'printer', 'stok', 'petugas', 'komisi'] as const),
  ...(['pbjt', 'logo', 'brand', 'halal', 'tamu'] as const),
];
export type SetupRowId = (typeof SETUP_ROWS)[number];

/** The settings panel that does it; the others open something of their own. */
export const PANEL_OF: Partial<Record<SetupRowId, string>> = {
  rental: 'rental',
  qris: 'payments',
  printer: 'printer',
  petugas: 'petugas',
  komisi: 'petugas',
  pbjt: 'tax',
  tamu: 'guest',
  logo: 'receipt',
  brand: 'receipt',
};

/** Whoever sells without them misses nothing. Not all who rent out sell food, too. */
export const isOptional = (id: SetupRowId, outlet: Outlet): boolean =>
  !['rental', 'menu', 'stok', 'pbjt'].includes(id) || (id === 'menu' && outletGroup(outlet) === 'hiburan');

/** Which rows an outlet has: by its kind, and by what is usual for its type. */
export function setupRowsOf(outlet: Outlet, { paysHiburan = false, hasItems = true } = {}): SetupRowId[] {
  const { vertical } = outlet;
  const isHall = outletGroup(outlet) === 'hiburan';
  const only: Partial<Record<SetupRowId, boolean>> = {
    rental: isHall,
    stok: vertical === 'retail',
    petugas: vertical === 'service',
    komisi: vertical === 'service',
    pbjt: vertical === 'service' && paysHiburan,
    halal: vertical === 'fnb' && (hasItems || !isHall),
  };
  return SETUP_ROWS.filter((id) => only[id] ?? true);
}
