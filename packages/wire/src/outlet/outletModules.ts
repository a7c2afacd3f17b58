import type { Vertical } from './outlets.ts';

interface OutletModule {
  /** Where it can be switched on. */
  verticals: readonly Vertical[];
  /** What whoever switches it must be allowed to do. */
  capability: 'settings.outlet.manage' | 'settings.tax.edit' | 'marketplace.connect';
  /** It can be used: outlets whose type recommends it get it by themselves, once. */
  released?: true;
}

const module = (...verticals: Vertical[]): OutletModule => ({
  verticals,
  capability: 'settings.outlet.manage',
});

/** Everything that belongs to it has landed. */
const released = (...verticals: Vertical[]) => ({ ...module(...verticals), released: true }) as const;

/** The features that an outlet can have beside selling, by their names in its `modules`. */
export const OUTLET_MODULES = {
  titipan: released('service'),
  booking: released('service'),
  paket_sesi: released('service'),
  jadwal_kelas: released('service'),
  jual_per_kg: released('service'),
  pajak_hiburan: { verticals: ['service'], capability: 'settings.tax.edit', released: true },
  member_bulanan: released('service'),
  antrian: released('service'),
  jual_melebihi_stok: released('fnb', 'retail', 'service'),
  kartu_stempel: released('service'),
  poin_member: module('service'),
  mode_meja: released('fnb'),
  buku_menu: released('fnb', 'retail', 'service'),
  marketplace: { verticals: ['retail'], capability: 'marketplace.connect' },
  pre_order: released('retail'),
  absensi: module('fnb', 'retail', 'service'),
} as const satisfies Record<string, OutletModule>;
export type OutletModuleKey = keyof typeof OUTLET_MODULES;
