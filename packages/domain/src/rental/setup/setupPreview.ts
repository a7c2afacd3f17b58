import { rentalApplyOps } from '../changes/applyOps.ts';
import type { RentalConfig, RentalOutlet } from '../config.ts';
import type { RentalSetupDraft } from './setupDraft.ts';
import { joinedKelasId, rentalSetupPlan } from './setupPlan.ts';
import type { RentalSetupFacts } from './setupTax.ts';

const previewId = (drawn: number) => `setup-preview-${drawn}`;

/** The configuration that a draft would make of an outlet, with the categories and classes that it joins. */
export function rentalSetupPreviewConfig(
  draft: RentalSetupDraft,
  outlet: RentalOutlet,
  pricesIncludeTax: boolean,
  facts: RentalSetupFacts | null,
  current?: (RentalConfig & { paid_price_available?: boolean }) | null,
): RentalConfig {
  let drawn = 0;
  const { ops, tables } = rentalSetupPlan(
    { ...draft, outletId: outlet.id },
    () => previewId(++drawn),
    facts,
    { paidPriceAvailable: current?.paid_price_available !== false },
  );
  const joined = new Set(draft.kinds.map(({ existing }) => existing?.categoryId));
  const before: RentalConfig = {
    feature_enabled: true,
    tenant_prices_include_tax: pricesIncludeTax,
    categories: current?.categories.filter(({ id }) => joined.has(id)) ?? [],
    kelas: current?.kelas.filter(({ category_id }) => joined.has(category_id)) ?? [],
    units: [],
    outlets: [{ ...outlet, hours: [], tax: [] }],
    packages: [],
    kuota_products: [],
    holidays: [],
  };
  return rentalApplyOps(
    before,
    ops,
    tables.map((table) => ({ ...table, outlet_id: outlet.id })),
  );
}

/** The id that a draft's class has in the preview; the empty text for a class the draft doesn't have. */
export function rentalSetupPreviewKelasId(
  draft: Pick<RentalSetupDraft, 'kinds' | 'kelas'>,
  kelasKey: string,
): string {
  const kelas = draft.kelas.find(({ key }) => key === kelasKey);
  if (!kelas) return '';
  const joined = joinedKelasId(draft, kelas);
  if (joined) return joined;
  // As the plan draws them: an id for each new kind, then one for each new class.
  const newKinds = draft.kinds.filter(({ existing }) => !existing);
  const newKelas = draft.kelas.filter((each) => joinedKelasId(draft, each) === null);
  return previewId(newKinds.length + newKelas.indexOf(kelas) + 1);
}
