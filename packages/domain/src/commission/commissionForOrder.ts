/*
 * Works out who earns what on an order. The settings in force and the discounted prices are found
 * once for the whole order; then each unit that can earn gets its base, which is split evenly over
 * the performers, and each performer's share is paid by that person's own rule. Assistants come
 * last, because what they receive may have to be taken out of the performers' finished amounts.
 */
import { addAmounts } from '../money/amounts.ts';
import { largestRemainder } from '../money/largestRemainder.ts';
import { mulDivHalfUp } from '../money/mulDiv.ts';
import { commissionBase, partPrices } from './commissionBase.ts';
import { type CommissionOrderInput, type CommissionUnit, UNIT_MICRO } from './commissionOrder.ts';
import {
  type CommissionKind,
  type CommissionResolution,
  type CommissionSettingsRow,
  commissionResolve,
  commissionSettingsAt,
  pays,
} from './commissionRules.ts';

/** What one person earns on one unit. */
export interface CommissionLine {
  unit_id: string;
  staff_id: string;
  /** "berdua" is one of several who performed a service together, "produk" sold goods. */
  role: 'utama' | 'berdua' | 'produk' | 'asisten';
  /**
   * A performer's share of the unit's base, but the whole base for an assistant, so adding it up
   * over all lines counts it more than once.
   */
  base: number;
  amount: number;
  source: CommissionResolution['source'] | 'asisten';
  /**
   * Split over the performers and 0 for assistants, so the lines of a unit with performers add up
   * to its materials.
   */
  materials: number;
  materials_estimated: number;
}

/** Every person's commission on an order, by unit, performers before assistants. */
export function commissionForOrder(order: CommissionOrderInput): CommissionLine[] {
  // Null when no settings have started by that day. Rates can still pay for services then, but
  // goods and assistants earn nothing.
  const settings = commissionSettingsAt(order.settings, order.business_date);
  // Priced before any unit is skipped, since units that earn nothing still bear their share of the
  // order's discount.
  const prices = partPrices(order, settings?.base === 'after_discount');
  return order.units.flatMap((unit, index) => {
    if (!unit.earns || unit.remaining_micro <= 0) return [];
    // Checked before any rate is looked up, so goods earn nothing under such settings even if a
    // rate names them.
    if (unit.class === 'goods' && !pays(settings?.goods_kind)) return [];
    return unitLines(order, settings, unit, prices[index]!);
  });
}

function unitLines(
  order: CommissionOrderInput,
  settings: CommissionSettingsRow | null,
  unit: CommissionUnit,
  prices: readonly number[],
): CommissionLine[] {
  const isGoods = unit.class === 'goods';
  const deductMaterials = !isGoods && settings?.materials_deducted === true;
  const { base, materials, materialsEstimated } = commissionBase(unit, prices, deductMaterials);

  // May be empty; then no line is made and nothing is divided by zero.
  const performers = unit.people.filter((person) => person.kind !== 'asisten');
  const many = performers.length;
  const lines = performers.map(({ staff_id }, index): CommissionLine => {
    const share = evenShare(base, index, many);
    const rule = ruleFor(order, settings, unit, staff_id);
    return {
      unit_id: unit.id,
      staff_id,
      role: isGoods ? 'produk' : many > 1 ? 'berdua' : 'utama',
      base: share,
      amount: earned(rule, share, unit.remaining_micro, many),
      source: rule.source,
      materials: evenShare(materials, index, many),
      materials_estimated: evenShare(materialsEstimated, index, many),
    };
  });
  // On a `named_only` unit, assistants are paid only if at least one performer has a rate naming
  // the item. Without this, the general assistant rule would pay on a package that nobody earns
  // on.
  const isNamed = !unit.named_only || lines.some(({ source }) => source !== 'none');
  return isGoods || settings === null || !isNamed ? lines : withAssistants(lines, settings, unit, base);
}

function ruleFor(
  order: CommissionOrderInput,
  settings: CommissionSettingsRow | null,
  { item_id, class: kind, named_only }: CommissionUnit,
  staffId: string,
): CommissionResolution {
  const date = order.business_date;
  const rule = commissionResolve(order.rates, settings, staffId, item_id, kind === 'goods', date);
  const isNamed = rule.source === 'pair' || rule.source === 'item';
  // Dropping the general rules afterwards is enough, because commissionResolve tries the rates
  // naming the item before any other.
  return named_only && !isNamed ? { kind: null, value: 0, source: 'none' } : rule;
}

function withAssistants(
  performers: CommissionLine[],
  settings: CommissionSettingsRow,
  unit: CommissionUnit,
  base: number,
): CommissionLine[] {
  const rule = { kind: settings.asisten_kind, value: settings.asisten_value };
  if (!pays(rule.kind)) return performers;
  const assistants = unit.people
    .filter((person) => person.kind === 'asisten')
    .map(
      ({ staff_id }): CommissionLine => ({
        unit_id: unit.id,
        staff_id,
        role: 'asisten',
        base,
        amount: earned(rule, base, unit.remaining_micro, 1),
        source: 'asisten',
        materials: 0,
        materials_estimated: 0,
      }),
    );
  if (settings.asisten_source !== 'utama') return [...performers, ...assistants];

  // Out of the performers' own: assistants never get more than the performers earned.
  const wanted = assistants.map((line) => line.amount);
  const available = performers.map((line) => line.amount);
  // Both splits below share out this same sum, so the unit's total stays as it was. If two
  // performers earned 7,500 each and an assistant wants 5,000, each hands over 2,500. If the
  // performers have less than is wanted, the assistants divide that in proportion to their wishes.
  const given = Math.min(addAmounts(wanted), addAmounts(available));
  const received = largestRemainder(given, wanted);
  const handedOver = largestRemainder(given, available);
  return [
    ...performers.map((line, index) => ({ ...line, amount: line.amount - handedOver[index]! })),
    ...assistants.map((line, index) => ({ ...line, amount: received[index]! })),
  ];
}

/** A fixed rule pays for each unit sold, whatever its price, and is shared by those who performed it. */
function earned(
  { kind, value }: { kind: CommissionKind | null; value: number },
  base: number,
  remainingMicro: number,
  people: number,
): number {
  // The value is in basis points, so 1,000 on 150,000 gives 15,000.
  if (kind === 'percent') return Math.max(0, mulDivHalfUp(base, value, 10_000));
  // A value of 20,000 on 1.5 remaining units for two people is 20,000 × 1,500,000 / 2,000,000, or
  // 15,000 each.
  if (kind === 'fixed') return Math.max(0, mulDivHalfUp(value, remainingMicro, UNIT_MICRO * people));
  return 0;
}

/** The first people get the rupiah that don't divide. */
function evenShare(total: number, index: number, people: number): number {
  // 100,001 for two leaves a rest of 1: index 0 gets 50,001 and index 1 gets 50,000.
  const rest = total % people;
  return (total - rest) / people + (index < rest ? 1 : 0);
}
