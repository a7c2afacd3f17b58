import {
  type HiburanCategory,
  type HiburanRate,
  hiburanLineCodes,
  resolveHiburan,
  resolvePaketHiburan,
} from '../money/hiburan.ts';
import { hiburanOn } from '../outlet/serviceFeatures.ts';
import { type ClassedItem, lineClassOf } from '../service/lineClass.ts';
import type { LineTaxRule } from './lineTaxBreakdown.ts';

/** How an outlet taxes what entertains its guests, such as a massage or an hour at the gym. */
export interface HiburanConfig {
  /** Rises with each change; 0 while nobody has set anything. */
  version: number;
  /** Basis points by category; those below it without a rate of their own follow. */
  rates: Readonly<Record<string, number>>;
  include_goods: boolean;
  ppn_on_hiburan_lines: boolean;
  on_service_charge: boolean;
  on_paket_sale: boolean;
}

interface HiburanOutlet {
  modules?: readonly string[] | undefined;
  hiburan_config?: HiburanConfig | null | undefined;
}

/** Null while the feature is off or nothing was set. */
export function activeHiburanConfig<Outlet extends HiburanOutlet>(
  outlet: Outlet | null | undefined,
): NonNullable<Outlet['hiburan_config']> | null {
  const config = outlet?.hiburan_config;
  return config && config.version > 0 && hiburanOn(outlet) ? config : null;
}

/** Of catalog and server alike. */
interface Category {
  id: string;
  parent_id?: string | null | undefined;
  archived_at?: string | null | undefined;
}

/** By what lines are taxed as entertainment. */
export interface TicketHiburan {
  config: HiburanConfig;
  categories: ReadonlyMap<string, HiburanCategory>;
}

/** `categories` is only asked where the outlet collects the tax. */
export function ticketHiburan(
  outlet: HiburanOutlet | null | undefined,
  categories: () => Iterable<Category>,
): TicketHiburan | null {
  const config = activeHiburanConfig(outlet);
  if (!config) return null;
  const known = [...categories()].map(({ id, parent_id, archived_at }): [string, HiburanCategory] => [
    id,
    { parentId: parent_id ?? '', archived: Boolean(archived_at) },
  ]);
  return { config, categories: new Map(known) };
}

export interface HiburanItem extends Partial<ClassedItem> {
  category_id?: string | undefined;
  apply_ppn?: boolean | undefined;
  paket?: { contents: readonly { item_id: string }[] } | undefined;
}

interface TaxedWork {
  item: HiburanItem | undefined;
  itemOf: (id: string) => HiburanItem | undefined;
  /** Of something that no catalog has. */
  open?: { category?: string | undefined; class?: string | undefined } | undefined;
}

/** The rate of a line, whether or not its class is taxed. */
function rateOf({ config, categories }: TicketHiburan, { item, itemOf, open }: TaxedWork): HiburanRate {
  const rateIn = (category = '') => resolveHiburan(category, categories, config.rates);
  const own = rateIn(item ? item.category_id : open?.category);
  return item?.paket
    ? resolvePaketHiburan(
        own,
        item.paket.contents.map(({ item_id }) => rateIn(itemOf(item_id)?.category_id)),
      )
    : own;
}

/** Whether a package bears no tax though some of its services do: it needs a category with a rate of its own. */
export function isPartlyTaxed(tax: TicketHiburan, { item, itemOf }: TaxedWork): boolean {
  if (!item?.paket || !tax.config.on_paket_sale || rateOf(tax, { item, itemOf }).set) return false;
  return item.paket.contents.some(({ item_id }) => rateOf(tax, { item: itemOf(item_id), itemOf }).bp > 0);
}

/** The taxes of a line where its outlet collects entertainment tax; undefined for what entertains nobody. */
export function hiburanRules(
  tax: TicketHiburan,
  work: TaxedWork,
  rules: readonly LineTaxRule[] = [],
): LineTaxRule[] | undefined {
  const { config } = tax;
  const { item, open } = work;
  const lineClass = item ? lineClassOf({ kind: '', ...item }) : (open?.class ?? 'service');
  // A month at the gym entertains like a day there.
  const revenueClass = lineClass === 'member' ? 'service' : lineClass;
  if (revenueClass === 'paket' && !config.on_paket_sale) return undefined;
  const rate = rateOf(tax, work);
  if (!rate.set) return undefined;
  const ppn = rules.find(({ tax_code }) => tax_code === 'PPN');
  const codes = hiburanLineCodes({
    paketUse: false,
    paketAddOnMinor: 0,
    applyPpn: ppn !== undefined,
    pkp: true,
    ppnBp: Math.round((ppn?.rate ?? 0) * 10_000),
    hiburanSet: rate.set,
    hiburanBp: rate.bp,
    revenueClass,
    includeGoods: config.include_goods,
    ppnOnHiburanLines: config.ppn_on_hiburan_lines,
  });
  const others = rules.filter(({ tax_code }) => tax_code !== 'PPN' && tax_code !== 'PB1');
  return [...others, ...codes.map(({ code, bp }) => ({ tax_code: code, rate: bp / 10_000 }))];
}
