import { pickLocalized, pickName } from '@meradin/domain/catalog/localizedName';
import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import {
  type OptionQuantities,
  type OptionSelection,
  selectedModifierIds,
  selectedModifierQuantities,
  selectionPriceDelta,
} from '@meradin/domain/options/selection';
import { lineClassOf } from '@meradin/domain/service/lineClass';
import { piecesText } from '@meradin/domain/stock/dualUnit';
import type { CatalogItem, ItemVariant, ModifierGroup } from '@meradin/wire/catalog/items';
import { variantLabel } from '../catalog/variantLabel';
import type { CartLine, NewCartLine } from '../order/cartLine';
import { countedOption } from '../order/countedOption';
import { resolveChannelBasePrice } from '../order/itemPrice';
import { pricingOrderType } from '../order/orderType';
import type { LineApproval } from '../order/serviceLine';
import { getTillKind } from '../order/tillKind';
import { weighedUnitOf } from '../order/weighedUnitOf';
import { isPerKg, weighedWork } from '../order/weighedWork';
import type { Cart } from './cart';

/** What a guest wants of an item. */
export interface ItemChoice {
  /** Missing where there is nothing to choose. */
  variant?: ItemVariant;
  selection?: OptionSelection;
  quantities?: OptionQuantities;
  qty?: number;
  /** Of what is weighed and counted in them, too. */
  pieces?: number;
  note?: string;
  allergy?: boolean;
  /** Of something that costs “from” a price: what it costs this time, without options. */
  price?: number;
  minPriceApproval?: LineApproval | undefined;
  /** What one was promised to cost, where that isn't today's price. */
  promised?: number;
  /** The bags of a wash that costs by the kilogram, in grams. */
  bags?: readonly number[];
  /** The place in a class that it pays for. */
  kelas?: CartLine['kelas'];
  /** The session beyond a package that it charges. */
  paketCharge?: CartLine['paketCharge'];
  /** Their sessions are for another day. */
  paketDeclined?: CartLine['paketDeclined'];
  /** Who serves, where that is known already. */
  people?: CartLine['people'];
}

export type Priced = Pick<Cart, 'orderType' | 'platform'>;

/** What one costs in this order, without options. */
export const unitPrice = (
  item: CatalogItem,
  { orderType, platform }: Priced,
  variant?: ItemVariant,
): number => resolveChannelBasePrice(item, pricingOrderType(orderType, platform), variant);

/** The options as a line keeps them. What is empty is left out, so that equal choices make equal lines. */
export function chosenOptions(
  groups: readonly ModifierGroup[],
  selection: OptionSelection,
  quantities: OptionQuantities | undefined,
  locale: string,
): Pick<CartLine, 'modifiers' | 'modifierIds' | 'modifierQuantities'> {
  const ids = selectedModifierIds(groups, selection);
  if (!ids.length) return {};
  const times = selectedModifierQuantities(groups, selection, quantities);
  const names = new Map(
    groups.flatMap(({ modifiers }) =>
      modifiers.map(({ id, name_localized }) => [id, pickLocalized(name_localized, locale, id)]),
    ),
  );
  return {
    modifierIds: ids,
    modifiers: ids.map((id) => countedOption(names.get(id) ?? id, times[id])),
    ...(Object.keys(times).length > 0 && { modifierQuantities: times }),
  };
}

export function newLine(item: CatalogItem, choice: ItemChoice, priced: Priced, locale: string): NewCartLine {
  const { variant, selection, quantities } = choice;
  const groups = item.modifier_groups ?? [];
  const options = selection ? selectionPriceDelta(groups, selection, quantities, variant?.id) : 0;
  const base = choice.promised ?? unitPrice(item, priced, variant);
  const counted = piecesText(item.dual_unit, choice.pieces);
  const chosen = variant && variantLabel(variant, item.variants?.indexOf(variant) ?? 0, { locale });
  const size = [chosen, counted].filter(Boolean).join(' · ');
  const name = pickName(item, locale);
  const note = choice.note?.trim();
  const qty = choice.qty ?? 1;
  return {
    itemId: item.id,
    name: size ? `${name} — ${size}` : name,
    nameLocalized: item.name_localized,
    qty,
    basePrice: base,
    ...(isPerKg(item) && choice.bags?.length
      ? weighedWork({ ...rateOf(item), pricePerKg: Math.max(0, base + options) }, choice.bags)
      : item.kind === 'weight'
        ? {
            price: base,
            qtyUnitLabel: weighedUnitOf(item),
            ...(item.dual_unit && { pieceLabel: item.dual_unit.label, pieces: choice.pieces }),
            // Grilling costs the same for a large fish, and a discount for the own box never more than what is in it.
            lineAddOn: Math.max(options, -lineGrossMinor(base, qty)),
          }
        : {
            price: Math.max(0, (choice.price ?? base) + options),
            ...(options !== 0 && { optionsPerUnit: options }),
            ...(item.price_is_minimum && { minPrice: base, minPriceApproval: choice.minPriceApproval }),
          }),
    ...(getTillKind().hasPeople && { cls: lineClassOf(item) }),
    ...(variant ? { itemVariantId: variant.id } : soleVariant(item)),
    ...(size && { variantLabel: size }),
    ...(selection && chosenOptions(groups, selection, quantities, locale)),
    ...(note && { note }),
    ...(choice.allergy && { allergy: true }),
    ...(choice.kelas && { kelas: choice.kelas }),
    // Another session can't pay for it.
    ...(choice.paketCharge && { paketCharge: choice.paketCharge, paketDeclined: true }),
    ...(choice.paketDeclined && { paketDeclined: true }),
    ...(choice.people && { people: choice.people }),
  };
}

const rateOf = ({ min_charge_grams, min_charge_scope }: CatalogItem) => ({
  minChargeGrams: min_charge_grams ?? 0,
  minScope: min_charge_scope ?? ('nota' as const),
});

const soleVariant = ({ sole_variant_id }: CatalogItem) =>
  sole_variant_id ? { itemVariantId: sole_variant_id } : undefined;
