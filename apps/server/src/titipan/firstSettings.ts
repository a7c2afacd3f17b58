import { isDeepStrictEqual } from 'node:util';
import type { BusinessTypeSlug } from '@meradin/domain/outlet/businessType';
import { isLeftInPieces } from '@meradin/domain/titipan/leftInPieces';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import type { Db } from '../core/store/store.ts';
import { titipanSettings } from './titipanSettings.ts';

const VEHICLES: TitipanSettings = { nota_prefix: 'SRV', ref_field: 'plate' };
/** Washes have the usual ones, with bags. */
const WASHES: TitipanSettings = {};
/** Two of three pairs may be fetched first, which takes a count. */
const PIECES: TitipanSettings = { nota_prefix: 'TTP' };
/** A cat is no bag. */
const THINGS: TitipanSettings = { nota_prefix: 'TTP', counts_bags: false };
const FIRST_SETTINGS: Partial<Record<BusinessTypeSlug, TitipanSettings>> = {
  laundry_kiloan: WASHES,
  laundry_satuan: WASHES,
  bengkel_motor: VEHICLES,
  bengkel_mobil: VEHICLES,
  cuci_kendaraan: { ...VEHICLES, nota_prefix: 'CCI' },
  penitipan_hewan: {
    nota_prefix: 'TTP',
    counts_bags: false,
    ref_field: 'custom',
    ref_field_label: 'Nama hewan',
  },
  servis_hp: { nota_prefix: 'SRV', ref_field: 'serial', counts_bags: false },
};

/** A workshop tells motorcycles apart by their plates, and has no bags. What an owner has chosen stays. */
export function beginTitipan(db: Db, { id, business_type, vertical }: Outlet, { isNew = true } = {}): void {
  const known = isLeftInPieces(business_type) ? PIECES : FIRST_SETTINGS[business_type as BusinessTypeSlug];
  const settings = known ?? (business_type && vertical === 'service' ? THINGS : WASHES);
  const begun = db.find(titipanSettings, id);
  if (begun) {
    // Shoes were named by mistake, and nothing was chosen since. Phones aren't counted.
    if (isNew && isDeepStrictEqual(begun.settings, PIECES)) {
      db.update(titipanSettings, id, { settings: { ...settings, ...PIECES } });
    }
  } else if (Object.keys(settings).length > 0) {
    // Whoever has sold there until today goes on as they are used to.
    const opens: TitipanSettings = isNew ? {} : { till_opens_on: 'direct' };
    db.insert(titipanSettings, { id, settings: { ...settings, ...opens } });
  }
}
