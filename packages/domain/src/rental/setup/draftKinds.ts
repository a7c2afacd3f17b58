import { isPriced } from '../clock/priceWindow.ts';
import type { RentalPriceWindow } from '../types.ts';
import { rentalFitWindows } from './fitWindows.ts';
import { rentalFirstSale, rentalSuggestedPackagePrice } from './packagePrice.ts';
import { openingHoursOf, type RentalSetupDraft } from './setupDraft.ts';
import { type RentalTemplatePackage, rentalTemplate } from './templates.ts';
import { rentalUnitNames, unitPrefixOf } from './unitNames.ts';

/** Adds a kind to the draft with its regular class, rules and packages as its template has them. */
export function addKind(draft: RentalSetupDraft, kind: string, taken: readonly string[] = []): void {
  const { defaultCount, category, kelas } = rentalTemplate(kind);
  draft.kinds.push({ kind, count: defaultCount, openTable: 'table' });
  addKelas(draft, kind, kelas[0].key, defaultCount, taken);
  const { rounding_minutes, minimum_minutes, warning_minutes } = category;
  draft.rules[kind] = { rounding_minutes, minimum_minutes, warning_minutes: warning_minutes ?? 0 };
}

/**
 * Adds one class of a kind's template with that many new units, and the packages sold for it. `taken` are the names of
 * the outlet's tables.
 */
export function addKelas(
  draft: RentalSetupDraft,
  kind: string,
  templateKey: string,
  count: number,
  taken: readonly string[] = [],
): void {
  const { kelas } = rentalTemplate(kind);
  const template = kelas.find((each) => each.key === templateKey);
  if (!template) return;
  const { name, windows, follows } = template;
  const key = keyIn(kind, templateKey);
  const known = [...taken, ...draft.kelas.flatMap((each) => each.unitNames)];
  const unitNames = rentalUnitNames(unitPrefixOf(kind, templateKey), count, known);
  draft.kelas.push({ key, kind, name, count, unitNames, existingTableIds: [] });
  draft.windows[key] = rentalFitWindows(windows, openingHoursOf(draft), draft.dayCutoffMin);
  draft.follows[key] = follows ? { key: keyIn(kind, follows.key), offset: follows.offset } : null;
  addPackagesFor(draft, kind, key);
}

/** Adds the template's packages for a class that the draft doesn't have yet, switched off. */
export function addPackagesFor(draft: RentalSetupDraft, kind: string, kelasKey: string): void {
  const windows = effectiveWindows(draft, kelasKey);
  for (const template of rentalTemplate(kind).packages) {
    const key = keyIn(kind, template.key);
    const isKnown = draft.packages.some((each) => each.key === key);
    if (keyIn(kind, template.kelasKey) !== kelasKey || isKnown) continue;
    draft.packages.push(packageOf(template, key, kelasKey, windows));
  }
}

function packageOf(
  { itemNames, ...template }: RentalTemplatePackage,
  key: string,
  kelasKey: string,
  windows: readonly RentalPriceWindow[],
) {
  const prices = rentalSuggestedPackagePrice(template, windows);
  return {
    ...template,
    ...prices,
    key,
    kelasKey,
    on: false,
    itemVariantIds: [],
    missingItems: [...itemNames],
  };
}

/** Packages are offered at a tenth off, so their prices follow those of the hours, whatever changed them. */
export function refitPackages(draft: RentalSetupDraft): void {
  draft.packages = draft.packages.map((sold) => {
    const kind = kindOf(sold.key);
    const template = rentalTemplate(kind).packages.find(({ key }) => keyIn(kind, key) === sold.key);
    if (!template) return sold;
    const windows = effectiveWindows(draft, sold.kelasKey);
    const prices = rentalSuggestedPackagePrice(template, windows);
    return { ...sold, ...prices, salesStartMin: rentalFirstSale(windows, template) };
  });
}

export function removeKind(draft: RentalSetupDraft, kind: string): void {
  const keeps = ([key]: [string, unknown]) => kindOf(key) !== kind;
  draft.kinds = draft.kinds.filter((each) => each.kind !== kind);
  draft.kelas = draft.kelas.filter((each) => each.kind !== kind);
  draft.windows = Object.fromEntries(Object.entries(draft.windows).filter(keeps));
  draft.follows = Object.fromEntries(Object.entries(draft.follows).filter(keeps));
  draft.packages = draft.packages.filter((each) => kindOf(each.key) !== kind);
  delete draft.rules[kind];
  delete draft.tax.ratesBp[kind];
}

/** The windows that price a class: its own, or those of the class it follows at its own level. */
export function effectiveWindows(
  { windows, follows }: Pick<RentalSetupDraft, 'windows' | 'follows'>,
  kelasKey: string,
): RentalPriceWindow[] {
  const leader = follows[kelasKey];
  if (!leader) return windows[kelasKey] ?? [];
  return (windows[leader.key] ?? []).map((window) =>
    isPriced(window)
      ? {
          ...window,
          price_per_hour: window.price_per_hour + leader.offset,
          member_price_per_hour: null,
          price_manual: false,
          member_manual: false,
        }
      : window,
  );
}

function keyIn(kind: string, templateKey: string): string {
  return `${kind}:${templateKey}`;
}

function kindOf(key: string): string {
  return key.slice(0, key.indexOf(':'));
}
