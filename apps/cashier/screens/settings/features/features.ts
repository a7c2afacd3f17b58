import { OUTLET_MODULES, type OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { ComponentType } from 'react';
import { I, type IconComponent } from '../../../kit/icons/I';
import { FirstNumber } from '../queue/FirstNumber';
import { BookingState } from './BookingState';
import { HiburanState } from './HiburanState';
import { PreorderState } from './PreorderState';

export interface Feature {
  /** Its texts stand under `fitur.mod.` and this. */
  module: OutletModuleKey;
  icon: IconComponent;
  /** The panel of the settings that it leads to. */
  panel?: string;
  /** How it is set now, in a few words. */
  state?: ComponentType<{ outlet: Outlet }>;
  /** Customers may have left, booked or paid something: whoever switches it off hears of that first, in these words. */
  asks?:
    | 'fitur.off.open'
    | 'fitur.off.packages'
    | 'fitur.off.queue'
    | 'fitur.off.bookings'
    | 'fitur.off.members'
    | 'fitur.off.classes'
    | 'fitur.off.stamps';
}

/**
 * What shops and services can have beside selling, one line each. An outlet is offered those that are released
 * (`outletModules.ts` of the wire), first what suits its type.
 */
export const features: readonly Feature[] = [
  { module: 'titipan', icon: I.Bag, panel: 'titipan', asks: 'fitur.off.open' },
  { module: 'jual_per_kg', icon: I.Scale },
  { module: 'antrian', icon: I.ListOrdered, panel: 'queue', state: FirstNumber, asks: 'fitur.off.queue' },
  {
    module: 'booking',
    icon: I.CalendarClock,
    panel: 'booking',
    state: BookingState,
    asks: 'fitur.off.bookings',
  },
  { module: 'paket_sesi', icon: I.Ticket, panel: 'packages', asks: 'fitur.off.packages' },
  { module: 'member_bulanan', icon: I.IdCard, panel: 'members', asks: 'fitur.off.members' },
  { module: 'jadwal_kelas', icon: I.Calendar, panel: 'classes', asks: 'fitur.off.classes' },
  { module: 'kartu_stempel', icon: I.Stamp, panel: 'stamps', asks: 'fitur.off.stamps' },
  { module: 'pre_order', icon: I.Calendar, panel: 'preorder', state: PreorderState, asks: 'fitur.off.open' },
  { module: 'pajak_hiburan', icon: I.Landmark, panel: 'hiburan', state: HiburanState },
  { module: 'jual_melebihi_stok', icon: I.Box },
  { module: 'marketplace', icon: I.Truck, panel: 'marketplace' },
];

export function isOffered({ module }: Feature, { vertical }: Outlet): boolean {
  const { verticals, ...known }: { verticals: readonly string[]; released?: true } = OUTLET_MODULES[module];
  return known.released === true && verticals.includes(vertical);
}

export const offeredFeatures = (outlet: Outlet): Feature[] =>
  features.filter((feature) => isOffered(feature, outlet));
