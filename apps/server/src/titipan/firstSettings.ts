import type { BusinessTypeSlug } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import type { Db } from '../core/store/store.ts';
import { titipanSettings } from './titipanSettings.ts';

const VEHICLES: TitipanSettings = { nota_prefix: 'SRV', ref_field: 'plate' };
const FIRST_SETTINGS: Partial<Record<BusinessTypeSlug, TitipanSettings>> = {
  bengkel_motor: VEHICLES,
  bengkel_mobil: VEHICLES,
  servis_hp: { nota_prefix: 'SRV', ref_field: 'serial' },
};

/** A workshop tells motorcycles apart by their plates, and has no bags. What an owner has chosen stays. */
export function beginTitipan(db: Db, { id, business_type }: Outlet): void {
  const settings = FIRST_SETTINGS[business_type as BusinessTypeSlug];
  if (settings && !db.find(titipanSettings, id)) db.insert(titipanSettings, { id, settings });
}
