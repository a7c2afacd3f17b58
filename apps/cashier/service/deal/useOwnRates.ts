/*
 * Prepares the commission rates that differ from the general rules: for one person, for one item,
 * or for one person on one item. A scope is the pair of staff_id and item_id, where null stands
 * for everybody or for all items. The rates in force and the planned ones are read from the given
 * commission, and ownEdit turns a scope into what the rate sheet needs. Saving and calling off
 * both go through saveRates, and so through deal.save.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { pays } from '@meradin/domain/commission/commissionRules';
import { lineClassOf } from '@meradin/domain/service/lineClass';
import type { CommissionRate, SaveCommissionRates } from '@meradin/wire/service/commission';
import { type OutletCommission, saveCommissionRates } from '../../api/service/commission';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { isPerKg } from '../../order/weighedWork';
import { useServiceStaff } from '../people/useServiceStaff';
import { dealExample } from './dealExample';
import { calledOff, nextAfter, plannedRates, ratesBeaten, ratesOf } from './dealRules';
import type { RateEdit } from './RateSheet';
import type { Deal } from './useDeal';
import type { DealSamples } from './useDealSamples';
import { usePlannedText } from './usePlannedText';

/**
 * Null equals null here, so a person's rate for all items is a scope apart from the same person's
 * rate for one item.
 */
const isSameScope = (one: CommissionRate, other: CommissionRate) =>
  one.staff_id === other.staff_id && one.item_id === other.item_id;

/** What holds for one person, or for one service. */
export function useOwnRates(about: {
  outletId: string;
  commission: OutletCommission;
  deal: Deal;
  samples: DealSamples;
}) {
  const t = useT();
  const locale = useLocale();
  const plannedText = usePlannedText();
  const { staff } = useServiceStaff();
  const { knownItemsById } = useCatalog();
  const { outletId, commission, deal, samples } = about;
  const { today, current, history } = commission;
  const lessMaterials = current.settings?.materials_deducted === true;
  const afterDiscount = current.settings?.base === 'after_discount';
  // A rate of kind 'none' counts as having no rule of one's own, so it is left out before anything
  // is looked up or listed.
  const own = current.rates.filter(({ kind }) => kind !== 'none');
  // Somebody unknown gives an empty name, which nameOf then drops instead of leaving a stray
  // comma.
  const personOf = (id: string) => staff.find((person) => person.id === id)?.shortName ?? '';
  const nameOf = (staffId: string | null, itemId: string | null) =>
    [
      staffId && personOf(staffId),
      itemId && pickLocalized(knownItemsById.get(itemId)?.name_localized, locale, t('deal.goneItem')),
    ]
      .filter(Boolean)
      .join(', ');

  /** Then no rule for a single one pays. */
  const isGoodsOff = (itemId: string | null): boolean => {
    // An item that isn't known counts as not off, so its rule can still be edited.
    const item = itemId ? knownItemsById.get(itemId) : undefined;
    return item !== undefined && lineClassOf(item) === 'goods' && !pays(current.settings?.goods_kind);
  };

  // With no rate in force for exactly this scope, the sheet starts at 0 percent. A general rate of
  // the same person isn't taken over: editing person A on item X ignores what A has for all items.
  const ownEdit = (staff_id: string | null, item_id: string | null): RateEdit => {
    const now = own.find((rate) => rate.staff_id === staff_id && rate.item_id === item_id);
    return {
      title: nameOf(staff_id, item_id),
      staffId: staff_id,
      itemId: item_id,
      rate: now ? { kind: now.kind, value: now.value } : { kind: 'percent', value: 0 },
      noneLabel: t('deal.asUsual'),
      eachNota:
        item_id === null
          ? samples.eachNota
          : isPerKg(knownItemsById.get(item_id))
            ? 'deal.eachNota'
            : undefined,
      isGoodsOff: isGoodsOff(item_id),
      // Without a sample of its own, as when the scope covers all items, the example falls back to
      // a service.
      exampleOf: (rate) =>
        isGoodsOff(item_id)
          ? null
          : dealExample(rate, samples.of(item_id) ?? samples.service, { afterDiscount, lessMaterials }, t),
      nextAfter: (from) => nextAfter(ratesOf(commission, staff_id, item_id), from),
      planned: plannedRates(commission, staff_id, item_id).map(({ from, rate }) => ({
        from,
        what: plannedText(from, rate, t('deal.asUsual')),
        // Calls off from the first day of that planned change, not from today. saveRates is
        // declared further down, which works because this runs on a tap, after the hook has
        // finished.
        callOff: () => saveRates(from, calledOff(commission, staff_id, item_id, from)),
      })),
      ...(staff_id === null &&
        item_id !== null && {
          // Offered just for a rule that covers everybody on one item. It is checked against those
          // who serve and aren't archived.
          beaten: (from, rate) =>
            ratesBeaten(
              commission,
              staff.filter(({ archived_at, serves }) => serves && !archived_at),
              item_id,
              from,
              rate,
            ),
        }),
      // The kept rates of single persons go into the same request and begin on the same day as the
      // new one. With two persons kept, three rates are sent.
      save: (rate, effective_from, _choice, kept) => {
        const rates: SaveCommissionRates['rates'] = [
          { staff_id, item_id, ...rate },
          ...kept.map(({ person, kind, value }) => ({ staff_id: person.id, item_id, kind, value })),
        ];
        return saveRates(effective_from, rates);
      },
    };
  };
  // Days are compared as strings, so they must be written year first. A day before today sends
  // confirm_backdate as true, today or later as false.
  const saveRates = (effective_from: string, rates: SaveCommissionRates['rates']) =>
    deal.save(() =>
      saveCommissionRates(outletId, { effective_from, confirm_backdate: effective_from < today, rates }),
    );
  /** Also those that begin on a later day. */
  const listed = [
    ...own,
    ...history.rates
      .filter(
        (rate, at) =>
          !own.some((each) => isSameScope(each, rate)) &&
          history.rates.findIndex((each) => isSameScope(each, rate)) === at &&
          plannedRates(commission, rate.staff_id, rate.item_id).length > 0,
      )
      .map((rate) => ({ ...rate, kind: 'none' as const, value: 0 })),
  ];

  /** On these services everybody gets the same, whatever they have agreed for themselves. */
  const exceptions = ({ staff_id, item_id }: (typeof own)[number]) =>
    staff_id === null || item_id !== null
      ? []
      : own.filter(
          (rate) =>
            rate.staff_id === null &&
            !own.some((pair) => pair.staff_id === staff_id && pair.item_id === rate.item_id),
        );
  // Listed also holds scopes with no rate now but a planned one: each is taken once, from its
  // first row in the history, and shown as 'none' with 0. Exceptions apply to a person's rate for
  // all items: if A has one and item X has a rate for everybody, X is returned, unless A also has
  // a rate for X.
  return { own, listed, nameOf, ownEdit, exceptions, isGoodsOff };
}
