/*
 * Reads and changes the hiburan tax settings that are kept in the outlet's own row. A change has
 * to name the version it was based on; it is then merged into what is stored, counted as the next
 * version and noted in the audit. Rates are stored as a map by category, with the confirmations in
 * a second map beside it, while callers send and get one list. `ratesOf` and `taxOf` translate
 * between the two.
 */
import {
  HIBURAN_MAX_BP,
  type HiburanConfig,
  type HiburanRate,
  HiburanTax,
  HiburanTaxChange,
} from '@meradin/wire/outlet/hiburanTax';
import { categories } from '../catalog/categories.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { noteSetting } from './noteSetting.ts';
import { outlets } from './outlets.ts';

const PATH = '/v1/outlets/:outlet_id/hiburan-tax';
const who = { can: 'settings.tax.edit' } as const;

export const hiburanTaxRoutes = resource('hiburan_tax', (route) => {
  route.get(PATH, { who, answer: HiburanTax }, ({ db, params }) =>
    taxOf(db.get(outlets, params.outlet_id).hiburan_config),
  );

  route.patch(
    PATH,
    { who, body: HiburanTaxChange, answer: HiburanTax, tells: 'settings_changed' },
    (call) => {
      const { db, params, body, now } = call;
      const before = db.get(outlets, params.outlet_id);
      // An outlet without settings counts as version 0, so its first change must expect 0 and is
      // stored as 1.
      const { version: known = 0, ...settings } = before.hiburan_config ?? NOTHING_SET;
      const { expected_version, rates, declined, npwpd, ...change } = body;
      // This comes before any write, so that a change based on older settings can't overwrite
      // newer ones. The refusal carries the settings as they are now.
      if (expected_version !== known)
        refuse(409, 'hiburan_settings_changed', { settings: taxOf(before.hiburan_config) });
      // The order of the spreads matters, as later ones win. Fields that the body leaves out keep
      // their stored value, and an `npwpd` of nothing but spaces becomes null. `rates` replaces
      // the whole list: a category that is missing from it loses both its rate and its
      // confirmation. Without `rates`, both maps stay as they were.
      const after = db.update(outlets, before.id, {
        hiburan_config: {
          ...settings,
          ...change,
          ...(npwpd !== undefined && { npwpd: npwpd?.trim() || null }),
          ...(rates && ratesOf(db, rates, settings)),
          version: known + 1,
        },
        ...(declined !== undefined && { pbjt_declined_at: declined ? now : null }),
      });
      noteSetting(call, 'taxes_changed', {
        before: valuesOf(before),
        after: valuesOf(after),
        fields: ['hiburan_config', 'pbjt_declined_at'],
        outlet_id: before.id,
      });
      return taxOf(after.hiburan_config);
    },
  );
});

const NOTHING_SET: Omit<HiburanConfig, 'version'> & { version?: number } = {
  rates: {},
  include_goods: false,
  ppn_on_hiburan_lines: false,
  on_service_charge: true,
  on_paket_sale: true,
  receipt_label: 'Pajak Hiburan',
  npwpd: null,
};

/**
 * A category without an entry in `confirmed_at` is listed with null, and an outlet without
 * settings gets the defaults with no rates.
 */
function taxOf(config: HiburanConfig | null): HiburanTax {
  const { rates, confirmed_at = {}, version = 0, ...settings } = config ?? NOTHING_SET;
  return {
    ...settings,
    version,
    rates: Object.entries(rates).map(([category_id, rate_bp]) => ({
      category_id,
      rate_bp,
      bapenda_confirmed_at: confirmed_at[category_id] ?? null,
    })),
  };
}

/** What the region confirmed was the old rate: another one has to be confirmed anew. */
function ratesOf(db: Db, rates: readonly HiburanRate[], before: Pick<HiburanConfig, 'rates'>) {
  const known = new Set(db.list(categories).map(({ id }) => id));
  // Both ends of the range are allowed: 0 and `HIBURAN_MAX_BP` itself pass. One wrong entry
  // refuses the whole list.
  const wrong = rates.filter(
    ({ category_id, rate_bp }) => !known.has(category_id) || rate_bp < 0 || rate_bp > HIBURAN_MAX_BP,
  );
  if (wrong.length > 0)
    refuse(422, 'hiburan_rate_invalid', { fields: wrong.map((rate) => rate.category_id) });
  // A category that had no rate yet counts as the same, so its first confirmation is kept. With
  // 4_000 stored, 3_500 is another rate and its confirmation is dropped; sending 3_500 again with
  // a time then keeps it.
  const isSame = ({ category_id, rate_bp }: HiburanRate) =>
    [undefined, rate_bp].includes(before.rates[category_id]);
  return {
    rates: Object.fromEntries(rates.map(({ category_id, rate_bp }) => [category_id, rate_bp])),
    confirmed_at: Object.fromEntries(
      rates.flatMap((rate) =>
        rate.bapenda_confirmed_at && isSame(rate) ? [[rate.category_id, rate.bapenda_confirmed_at]] : [],
      ),
    ),
  };
}

const valuesOf = ({
  hiburan_config: config,
  pbjt_declined_at,
}: {
  hiburan_config: HiburanConfig | null;
  pbjt_declined_at: string | null;
}) => {
  // What bills hang on: neither the count of changes nor who has looked at a rate.
  const { confirmed_at: _confirmed, ...charged } = config ?? {};
  // `noteSetting` compares these values as JSON. With the version fixed at 1 on both sides, a
  // change that only confirms a rate leaves no event.
  return { hiburan_config: config && { ...charged, version: 1 }, pbjt_declined_at };
};
