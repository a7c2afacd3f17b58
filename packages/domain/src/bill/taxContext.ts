/*
 * Turns what an outlet, its tenant and its catalog say about taxes into the context by which a
 * cart is totalled. Rates are read once from the outlet; the returned functions then choose for
 * each line: a time line brings its own tax, an open item carries its own flags, and any other
 * line follows its catalog item. Entertainment rules, where given, go before the ordinary ones of
 * the last two. The functions look items up when they are called, and a line whose item isn't
 * found then counts as an ordinary one.
 */
import type { CashRounding } from '../money/cashRounding.ts';
import { isShopVertical } from '../outlet/vertical.ts';
import type { LineClass } from '../service/lineClass.ts';
import { type BillLineFacts, isTimeLine } from './billLine.ts';
import type { TaxContext } from './cartTotals.ts';
import type { LineTaxRule } from './lineTaxBreakdown.ts';
import {
  type ChargingOutlet,
  isSparedPpn,
  percentBp,
  percentOf,
  ppnOnServiceChargeFor,
} from './outletCharges.ts';
import { type HiburanItem, hiburanRules, type TicketHiburan } from './ticketHiburan.ts';

/** A line with what its taxes hang on. */
export interface TaxedLine extends BillLineFacts {
  /** "" or missing for something that no catalog has. */
  itemId?: string;
  isOpenItem?: boolean;
  openTaxable?: boolean;
  openApplyPpn?: boolean;
  openApplyPb1?: boolean;
  openTaxInclusive?: boolean;
  openCategoryId?: string;
  /** Of a service business. */
  cls?: LineClass;

  taxCodeFixed?: string;
  /** Percent as text. */
  taxRateFixed?: string;
  /** What its session worked out. */
  taxAmountFixed?: number;
  timeTaxInclusive?: boolean;
  serviceOnTime?: boolean;
  timeServiceMinor?: number;
  kuotaPhBp?: number;
}

/** What an item says about its taxes. Missing flags mean yes, but for the luxury tax. */
export interface TaxedItem extends HiburanItem {
  id: string;
  tax_inclusive?: boolean;
  apply_service_charge?: boolean;
  apply_pb1?: boolean;
  apply_ppn_bm?: boolean;
}
export type TaxedItems = ReadonlyMap<string, TaxedItem>;

export interface RoundingTenant {
  cash_rounding_step?: number;
  cash_rounding_direction?: CashRounding['direction'];
}

/** How the business rounds what is paid, where an outlet has no rounding of its own. */
export const tenantCashRounding = (tenant: RoundingTenant | undefined): CashRounding | undefined =>
  tenant?.cash_rounding_step
    ? { step: tenant.cash_rounding_step, direction: tenant.cash_rounding_direction ?? 'nearest' }
    : undefined;

/** `outlet` as `outletForOrder` gives it; without items, every line counts as an ordinary one. */
export function makeTaxContext(
  itemsById: TaxedItems | null,
  outlet: ChargingOutlet | undefined,
  tenant?: RoundingTenant,
  hiburan?: TicketHiburan | null,
): TaxContext<TaxedLine> {
  const rules = outletRules(outlet);
  const serviceBp = percentBp(outlet?.default_service_charge_pct);
  const itemOf = (line: TaxedLine) => (line.itemId ? itemsById?.get(line.itemId) : undefined);

  const rulesOf = (line: TaxedLine): readonly LineTaxRule[] | undefined => {
    if (line.isOpenItem) return openItemRules(rules, line, outlet);
    // Undefined says that the outlet has declared no rate at all; an empty list says that it has,
    // but that none applies to this line.
    if (!declaresTaxes(outlet)) return undefined;
    const item = itemOf(line);
    const found = item ? filterRulesByItemFlags(rules, item) : rules;
    // A line without a catalog item counts as bearing PB1, so it loses PPN too where the outlet
    // spares it. The item's flag decides, not the rate: PPN stays away even after `outletForOrder`
    // has set PB1 to 0.
    return isSparedPpn(outlet, item?.apply_pb1 !== false) ? withoutPpn(found) : found;
  };

  const entertains = (tax: TicketHiburan, line: TaxedLine, found: readonly LineTaxRule[] | undefined) => {
    // An open item is judged by its own category and class; `item` stays undefined for it, even if
    // its id is in the catalog.
    const open = line.isOpenItem ? { category: line.openCategoryId, class: line.cls } : undefined;
    const work = { item: open ? undefined : itemOf(line), itemOf: (id: string) => itemsById?.get(id), open };
    return hiburanRules(tax, work, found);
  };

  return {
    rulesForLine: (line) => {
      if (isTimeLine(line)) return fixedRule(line);
      const found = rulesOf(line);
      // Only null or undefined falls back to the ordinary rules: an empty list from `entertains`
      // stands and means no tax.
      return (hiburan && entertains(hiburan, line, found)) ?? found;
    },
    inclusiveForLine: (line) => {
      if (isTimeLine(line)) return line.timeTaxInclusive === true;
      if (line.isOpenItem) return line.openTaxInclusive === true;
      // Catalog prices hold their taxes unless the item says otherwise, and so does the price of
      // an unknown item; an open item needs an explicit true.
      return itemOf(line)?.tax_inclusive ?? true;
    },
    ...(serviceBp > 0 && {
      serviceChargeOpts: {
        rateBp: serviceBp,
        appliesToLine: (line) => {
          // The order counts: a fine is ruled out before the flag for time is looked at, and a
          // line with `kuotaPhBp`, even one of 0, before its item is asked.
          if (line.rentalFine) return false;
          if (isTimeLine(line)) return line.serviceOnTime === true;
          if (typeof line.kuotaPhBp === 'number') return false;
          return itemOf(line)?.apply_service_charge ?? true;
        },
        fixedServiceForLine: (line) => (isTimeLine(line) ? line.timeServiceMinor : undefined),
        ...(percentOf(outlet?.ppn_rate) > 0 &&
          ppnOnServiceChargeFor(outlet) && { ppnOnService: true as const }),
        ...(hiburan?.config.on_service_charge && { hiburanOnService: true as const }),
      },
    }),
    stackingMode: outlet?.tax_stacking_mode === 'stacked' ? 'stacked' : 'parallel',
    cashRounding: tenantCashRounding(tenant),
    outletRounding: outlet?.rounding_strategy,
  };
}

function outletRules(outlet: ChargingOutlet | undefined): LineTaxRule[] {
  const rates = [
    ['PPN', outlet?.ppn_rate],
    ['PB1', outlet?.pb1_rate],
    ['PPN_BM', outlet?.ppn_bm_rate],
  ] as const;
  // "11" becomes 0.11. Rates of 0 drop out here, so only `declaresTaxes` can still tell a declared
  // "0" from a missing rate.
  return rates
    .map(([tax_code, rate]) => ({ tax_code, rate: percentOf(rate) / 100 }))
    .filter(({ rate }) => rate > 0);
}

/** A rate of "0" is declared too. */
const declaresTaxes = (outlet: ChargingOutlet | undefined): boolean =>
  [outlet?.ppn_rate, outlet?.pb1_rate, outlet?.ppn_bm_rate].some((rate) => rate !== undefined);

/** Played time brings the tax that its session was priced with. */
const fixedRule = ({ taxCodeFixed, taxRateFixed }: TaxedLine): LineTaxRule[] =>
  taxCodeFixed && taxRateFixed ? [{ tax_code: taxCodeFixed, rate: percentOf(taxRateFixed) / 100 }] : [];

/** PB1 is a tax on meals: what a shop sells without a catalog item never bears it. */
function openItemRules(rules: readonly LineTaxRule[], line: TaxedLine, outlet: ChargingOutlet | undefined) {
  const isMeal = !isShopVertical(outlet?.vertical);
  // The flag for a single tax goes before `openTaxable`, even when it is false. PPN_BM has no
  // entry, so an open item doesn't bear it.
  const bears: Record<string, boolean> = {
    PPN: line.openApplyPpn ?? line.openTaxable ?? false,
    PB1: isMeal && (line.openApplyPb1 ?? line.openTaxable ?? false),
  };
  const found = rules.filter(({ tax_code }) => bears[tax_code]);
  return isSparedPpn(outlet, bears.PB1 === true) ? withoutPpn(found) : found;
}

const withoutPpn = (rules: readonly LineTaxRule[]) => rules.filter(({ tax_code }) => tax_code !== 'PPN');

export const filterRulesByItemFlags = (rules: readonly LineTaxRule[], item: TaxedItem): LineTaxRule[] =>
  rules.filter(({ tax_code }) => {
    if (tax_code === 'PPN') return item.apply_ppn !== false;
    if (tax_code === 'PB1') return item.apply_pb1 !== false;
    // A code that is none of the three passes; PPN_BM needs an explicit true.
    return tax_code !== 'PPN_BM' || item.apply_ppn_bm === true;
  });
