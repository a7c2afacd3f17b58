/*
 * Works out what the deal of an outlet is on a given day, what a change has to write, and what is
 * planned. Settings are versions that each hold the whole deal, while rates are single rows for a
 * person, a service or both; the domain functions find the one in force on a day. Planned changes
 * are found by comparing a day with the one before it, and calling off builds on that. All of it
 * is computed from the commission passed in, which is left unchanged. Days are YYYY-MM-DD texts,
 * so comparing and sorting them as text follows the calendar.
 */
import {
  type CommissionKind,
  commissionRateAt,
  commissionSettingsAt,
} from '@meradin/domain/commission/commissionRules';
import { addDays } from '@meradin/domain/schedule/businessDay';
import type {
  CommissionRate,
  CommissionSettings,
  OutletCommission,
  SaveCommissionRates,
  SaveCommissionSettings,
} from '@meradin/wire/service/commission';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { percentOfBp } from '../../kit/format/percent';

export interface Rate {
  kind: CommissionKind;
  /**
   * Hundredths of a percent for percent, a whole amount for fixed, 0 for none.
   */
  value: number;
}

export const rateText = ({ kind, value }: Rate): string =>
  kind === 'percent' ? percentOfBp(value) : kind === 'fixed' ? fmtIDR(value) : '–';

type Dated = Pick<CommissionSettings, 'effective_from' | 'seq'>;

/** A change lasts until somebody has planned the next one. */
export const nextAfter = (versions: readonly Dated[], day: string): string | null =>
  versions
    .map(({ effective_from }) => effective_from)
    .filter((from) => from > day)
    .sort()[0] ?? null;

/**
 * Both ids have to match exactly: null finds the rows for all, not the rows of everybody.
 */
export const ratesOf = (
  { history }: OutletCommission,
  staffId: string | null,
  itemId: string | null,
): CommissionRate[] =>
  history.rates.filter(({ staff_id, item_id }) => staff_id === staffId && item_id === itemId);

/**
 * What a caller may change. The four fields left out are the ones that belong to the act of
 * saving, and changedRules fills three of them in.
 */
export type RulesChange = Partial<
  Omit<SaveCommissionSettings, 'client_event_id' | 'effective_from' | 'based_on_id' | 'confirm_backdate'>
>;

/** Nothing is agreed before the first version. */
function rulesOn({ history }: OutletCommission, day: string) {
  // Where no version is in force yet, each field gets its fallback. materials_deducted is left out
  // instead of being set to undefined, so the result doesn't claim a rule that the version lacks.
  const rules = commissionSettingsAt(history.settings, day);
  return {
    base: rules?.base ?? 'before_discount',
    default_kind: rules?.default_kind ?? null,
    default_value: rules?.default_value ?? 0,
    asisten_kind: rules?.asisten_kind ?? 'none',
    asisten_value: rules?.asisten_value ?? 0,
    asisten_source: rules?.asisten_source ?? 'shop',
    goods_kind: rules?.goods_kind ?? 'none',
    goods_value: rules?.goods_value ?? 0,
    ...(rules?.materials_deducted !== undefined && { materials_deducted: rules.materials_deducted }),
  } satisfies RulesChange;
}

/** The rules that were in force that day, with what changes of them. */
export function changedRules(
  commission: OutletCommission,
  from: string,
  change: RulesChange,
): SaveCommissionSettings {
  const { history, today } = commission;
  // The newest by seq, not by the day it begins: a version planned for April is still the last one
  // written. It tells which state the change was based on. The copy keeps sort from reordering the
  // history.
  const newest = [...history.settings].sort((one, other) => one.seq - other.seq).at(-1);
  // The order matters: the change comes last, so it wins over the rules that were in force.
  return {
    based_on_id: newest?.id ?? null,
    effective_from: from,
    confirm_backdate: from < today,
    ...rulesOn(commission, from),
    ...change,
  };
}

/**
 * Several versions may begin on the same day, and the set counts that day once. Today itself isn't
 * ahead.
 */
const daysAhead = (versions: readonly Dated[], today: string): string[] =>
  [...new Set(versions.map(({ effective_from }) => effective_from))].filter((day) => day > today).sort();

/** What changes of these rules on days to come, and how they are before. */
export function plannedRules<Field extends keyof RulesChange>(
  commission: OutletCommission,
  fields: readonly Field[],
): { from: string; rules: RulesChange; before: Pick<RulesChange, Field> }[] {
  // A version that repeats these fields is no change of them. If goods are set to 500 from April
  // and a version of May alters the services alone, the goods fields yield April and not May.
  return daysAhead(commission.history.settings, commission.today).flatMap((from) => {
    const rules: RulesChange = rulesOn(commission, from);
    const earlier: RulesChange = rulesOn(commission, addDays(from, -1));
    // A field left out is read as its NO_RULE value on both sides, or a missing materials_deducted
    // would differ from false.
    const before = Object.fromEntries(fields.map((field) => [field, earlier[field] ?? NO_RULE[field]]));
    const isSame = fields.every((field) => (rules[field] ?? NO_RULE[field]) === before[field]);
    return isSame ? [] : { from, rules, before: before as Pick<RulesChange, Field> };
  });
}
/**
 * Read when plannedRules runs, not while the module loads, so it may stand below that function.
 */
const NO_RULE: RulesChange = { default_kind: null, materials_deducted: false };

/**
 * Each version holds the whole deal: a change of some rules has to be written into all that follow, until the day on
 * which these very rules change by themselves.
 */
export function daysOfChange(
  commission: OutletCommission,
  from: string,
  fields: readonly (keyof RulesChange)[],
): { days: string[]; until: string | null } {
  // Passing from as today makes the search start at the chosen day, even if that lies in the past.
  const until = plannedRules({ ...commission, today: from }, fields)[0]?.from ?? null;
  // With versions of April (goods) and May (services), a change of services from 2026-03-10 gives
  // the days 2026-03-10 and 2026-04-01 and ends at 2026-05-01. If April were skipped, its version
  // would bring the old services rule back.
  const later = daysAhead(commission.history.settings, from).filter((day) => !until || day < until);
  return { days: [from, ...later], until };
}

/** The same of a rate of one person or service. */
export function plannedRates(
  { history: { rates }, today }: OutletCommission,
  staffId: string | null,
  itemId: string | null,
): { from: string; rate: Rate; before: Rate }[] {
  // Having no row and having a row of kind none come to the same, so a step from one to the other
  // isn't told as a change.
  const on = (day: string): Rate => {
    const { kind, value } = commissionRateAt(rates, staffId, itemId, day) ?? { kind: 'none', value: 0 };
    return { kind, value };
  };
  return daysAhead(rates, today).flatMap((from) => {
    const [before, rate] = [on(addDays(from, -1)), on(from)];
    return before.kind === rate.kind && before.value === rate.value ? [] : { from, rate, before };
  });
}

/** What it takes to call a planned rate off: whoever was to keep their own besides it needs no rule for that. */
export function calledOff(
  commission: OutletCommission,
  staffId: string | null,
  itemId: string | null,
  from: string,
): SaveCommissionRates['rates'] {
  const { rates } = commission.history;
  // Gives the rate of the day before for this scope, or nothing if its rate doesn't change on that
  // very day.
  const beforeOf = (staff: string | null) =>
    plannedRates(commission, staff, itemId)
      .filter((planned) => planned.from === from)
      .map(({ before }) => ({ staff_id: staff, item_id: itemId, ...before }));
  // A person's row for the service counts as kept when it begins on the same day and equals their
  // general rate then. A different value was meant for its own sake and stays.
  const kept = rates.filter((rate) => {
    const own = commissionRateAt(rates, rate.staff_id, null, from);
    const isOwn = own?.kind === rate.kind && own.value === rate.value;
    return rate.staff_id && rate.item_id === itemId && rate.effective_from === from && isOwn;
  });
  // Others are drawn in just when the rate for everybody is called off. The set keeps a person
  // with several such rows from being listed twice.
  const people = new Set([staffId, ...(staffId ? [] : kept.map(({ staff_id }) => staff_id))]);
  return [...people].flatMap(beforeOf);
}

/** Whose own rate a new one for a service would take the place of. */
export function ratesBeaten<Person extends { id: string }>(
  commission: OutletCommission,
  people: readonly Person[],
  itemId: string,
  from: string,
  next: Rate,
): (Rate & { person: Person })[] {
  const rateOf = (staffId: string | null, item: string | null) => {
    // A rate of kind none counts as having no rate of one's own.
    const rate = commissionRateAt(commission.history.rates, staffId, item, from);
    return rate?.kind === 'none' ? null : rate;
  };
  // It has taken their place before.
  if (rateOf(null, itemId)) return [];
  return people.flatMap((person) => {
    const own = rateOf(person.id, null);
    const isSame = own?.kind === next.kind && own.value === next.value;
    // Left out is whoever has no rate of their own, has the same one as the new, or has one for
    // this very service. With a new 2000, an own 5000 is listed and an own 2000 isn't.
    if (!own || isSame || rateOf(person.id, itemId)) return [];
    return { person, kind: own.kind, value: own.value };
  });
}

/** "Layanan 40%, barang 10%" */
export function dealInShort(rules: CommissionSettings | null, t: Translate): string {
  if (!rules) return t('deal.none');
  const parts = [
    rules.default_kind &&
      t('deal.short.servicesTpl', {
        rate: rateText({ kind: rules.default_kind, value: rules.default_value }),
      }),
    rules.goods_kind !== 'none' &&
      t('deal.short.goodsTpl', { rate: rateText({ kind: rules.goods_kind, value: rules.goods_value }) }),
  ].filter(Boolean);
  // There are rules, but none for services or goods, which is told differently from having no
  // rules at all.
  return parts.length > 0 ? parts.join(', ') : t('deal.short.own');
}

/** What the outlet has agreed with its people, as one would say it. */
export function dealSentence(rules: CommissionSettings | null, ownRates: number, t: Translate): string {
  const of = (kind: CommissionKind, value: number) => rateText({ kind, value });
  // Parts that don't apply come out falsy and are dropped before joining. Without rules the
  // sentence still says that services earn nothing set, and adds the number of own rates if there
  // are some. Materials are mentioned for a percentage alone.
  return [
    rules?.default_kind
      ? t('deal.say.servicesTpl', { rate: of(rules.default_kind, rules.default_value) })
      : t('deal.say.noServices'),
    rules?.default_kind === 'percent' && rules.materials_deducted && t('deal.say.lessMaterials'),
    rules &&
      rules.goods_kind !== 'none' &&
      t('deal.say.goodsTpl', { rate: of(rules.goods_kind, rules.goods_value) }),
    rules &&
      rules.asisten_kind !== 'none' &&
      t(rules.asisten_source === 'utama' ? 'deal.say.helperFromMainTpl' : 'deal.say.helperTpl', {
        rate: of(rules.asisten_kind, rules.asisten_value),
      }),
    ownRates > 0 && t('deal.say.ownTpl', { n: ownRates }),
  ]
    .filter(Boolean)
    .join(' ');
}
