/*
 * Reads a setup draft without changing it, to decide whether a wizard step may be left and to
 * condense the draft into the figures of the review. The gate turns the first fault that `blockOf`
 * finds into a reason, or lets the step pass. Gate and summary share `unitsOf` and `ratesOf`, so
 * they agree on what counts as a unit and as a filled-in rate. Both also pass over classes that
 * follow another one, since those have no prices of their own to check or count.
 */
import { comparableTable } from '../../text/comparableTable.ts';
import { rentalPriceGaps } from '../clock/priceGaps.ts';
import { openingHoursOf, type RentalSetupDraft, type RentalSetupKelas } from './setupDraft.ts';
import { rentalTemplate } from './templates.ts';

export type RentalSetupBlock =
  'no_outlet' | 'no_kind' | 'no_unit' | 'duplicate_unit' | 'price_gap' | 'tax_unconfirmed';

/** Whether the wizard's step has what the next ones need. `taken` are the names of the outlet's tables. */
export function rentalSetupCanContinue(
  draft: RentalSetupDraft,
  step: number,
  dayCutoffMin = draft.dayCutoffMin ?? 0,
  taken: readonly string[] = [],
): { ok: true } | { ok: false; reason: RentalSetupBlock } {
  const reason = blockOf(draft, step, dayCutoffMin, taken);
  return reason === null ? { ok: true } : { ok: false, reason };
}

/**
 * Looks at the given step alone and not at earlier ones, so a caller that jumps ahead has to ask
 * for each step. Steps without a rule here give null and never block.
 */
function blockOf(
  draft: RentalSetupDraft,
  step: number,
  dayCutoffMin: number,
  taken: readonly string[],
): RentalSetupBlock | null {
  if (step === 1) {
    if (!draft.outletId) return 'no_outlet';
    return draft.kinds.length === 0 ? 'no_kind' : null;
  }
  if (step === 2) {
    const names = draft.kelas.flatMap((kelas) => kelas.unitNames.map(comparableTable));
    if (!draft.kelas.some((kelas) => unitsOf(kelas) > 0)) return 'no_unit';
    const all = new Set([...names, ...taken.map(comparableTable)]);
    // The set shrinks below the sum when a new name repeats another new one or a taken one: new
    // "a" with taken "a" gives 1 < 1 + 1. Taken names are counted without their own repeats, so
    // new "a" with taken "b", "b" gives 2 < 1 + 1, which is false and no clash.
    return all.size < names.length + new Set(taken.map(comparableTable)).size ? 'duplicate_unit' : null;
  }
  if (step === 4) return hasPriceGap(draft, dayCutoffMin) ? 'price_gap' : null;
  if (step === 6) {
    const { collect, bapendaChecked } = draft.tax;
    // `ratesOf` drops kinds without a rate, so equal lengths mean that every kind has one. A rate
    // of 0 counts as filled in.
    const isComplete = bapendaChecked && ratesOf(draft).length === draft.kinds.length;
    return collect && !isComplete ? 'tax_unconfirmed' : null;
  }
  return null;
}

function hasPriceGap(draft: RentalSetupDraft, dayCutoffMin: number): boolean {
  const hours = openingHoursOf(draft);
  return draft.kelas.some(({ key, kind }) => {
    // The midnight rule comes from the category of each kind, so two classes with equal windows
    // may be judged differently.
    const mode = rentalTemplate(kind).category.midnight_mode;
    const windows = draft.windows[key] ?? [];
    return !draft.follows[key] && rentalPriceGaps(windows, hours, dayCutoffMin, mode).length > 0;
  });
}

export interface RentalSetupSummary {
  units: number;
  unitsText: string[];
  windows: number;
  packagesOn: number;
  taxBp: number | null;
  rules: string;
}

/** The figures of the review step. */
export function rentalSetupSummary(draft: RentalSetupDraft): RentalSetupSummary {
  const leaders = draft.kelas.filter(({ key }) => !draft.follows[key]);
  // Without tax collection the list stays empty and `taxBp` becomes null, even if rates were typed
  // in earlier. The length check there also keeps `Math.max` from returning -Infinity for no
  // rates.
  const rates = draft.tax.collect ? ratesOf(draft) : [];
  return {
    units: draft.kelas.reduce((sum, kelas) => sum + unitsOf(kelas), 0),
    unitsText: draft.kelas
      .filter((kelas) => unitsOf(kelas) > 0)
      .map((kelas) => `${kelas.name} ${unitsOf(kelas)}`),
    windows: leaders.reduce((sum, { key }) => sum + (draft.windows[key]?.length ?? 0), 0),
    packagesOn: draft.packages.filter((each) => each.on).length,
    taxBp: rates.length > 0 ? Math.max(...rates) : null,
    rules: draft.kinds.map(({ kind }) => rulesText(draft, kind)).join(' · '),
  };
}

/**
 * Rounding, minimum and warning minutes in that order, such as "15/60/5". A kind without rules
 * gives an empty text but keeps its place between the separators.
 */
function rulesText({ rules }: RentalSetupDraft, kind: string): string {
  const ofKind = rules[kind];
  if (!ofKind) return '';
  return [ofKind.rounding_minutes, ofKind.minimum_minutes, ofKind.warning_minutes].join('/');
}

/**
 * Counts the new names and the linked tables themselves, not the class's `count`, which covers
 * only the named units.
 */
function unitsOf({ unitNames, existingTableIds }: RentalSetupKelas): number {
  return unitNames.length + existingTableIds.length;
}

/** The tax rates of the chosen kinds, as far as they are filled in. */
function ratesOf({ kinds, tax }: RentalSetupDraft): number[] {
  return kinds.map(({ kind }) => tax.ratesBp[kind]).filter((rate) => typeof rate === 'number');
}

/** The owner's name for a kind, else the caller's translation, else the template's. */
export function rentalKindName(
  { kinds }: Pick<RentalSetupDraft, 'kinds'>,
  kind: string,
  fallback?: string,
): string {
  // `||` rather than `??`, so that an owner's name or a translation left empty falls through to
  // the next choice.
  return kinds.find((each) => each.kind === kind)?.label?.name || fallback || rentalTemplate(kind).name;
}
