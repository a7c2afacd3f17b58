/*
 * Prepares the edit sheets for the three general commission rules: services, goods and helpers.
 * They share one settings record, so each edit names the fields it owns, and ruleEdit uses those
 * to find the planned changes and the days a save has to touch. A save walks through these days
 * one request at a time, each built on the answer to the one before. If an answer is lost, a ref
 * makes the next save read the stored state first.
 */
import { useRef } from 'react';
import { fetchCommission, type OutletCommission, saveCommissionSettings } from '../../api/service/commission';
import { isRefusal } from '../../api/write/refusal';
import { useT } from '../../i18n/I18nProvider';
import { dealExample } from './dealExample';
import { changedRules, daysOfChange, plannedRules, type Rate, type RulesChange } from './dealRules';
import type { RateEdit, Said } from './RateSheet';
import type { Deal } from './useDeal';
import type { DealSamples } from './useDealSamples';
import { usePlannedText } from './usePlannedText';

/** What holds for everybody: work, goods, and whoever helps. */
export function useRuleEdits(about: {
  outletId: string;
  commission: OutletCommission;
  deal: Deal;
  samples: DealSamples;
}) {
  const t = useT();
  const plannedText = usePlannedText();
  const { outletId, commission, deal, samples } = about;
  const { current } = commission;
  const rules = current.settings;
  const lessMaterials = rules?.materials_deducted === true;
  // The toggle is also offered when deduction is already on, so that it can be switched off even
  // where no sample with materials is found.
  const hasMaterials = lessMaterials || samples.inMaterials !== undefined;
  const afterDiscount = rules?.base === 'after_discount';
  /** A change may have arrived whose answer got lost, and the open sheet doesn't know of it. */
  const isUnsure = useRef(false);
  // A change to one rule must also reach later days on which other fields change. If services
  // change in 20 days and goods are saved from today, both days are written, up to the next
  // planned change of goods.
  const saveRules = (fields: readonly (keyof RulesChange)[], from: string, change: RulesChange) =>
    deal.save(async () => {
      try {
        // Once a write may have gone through unseen, the commission from the last render could be
        // out of date, so it is fetched again. Each round then passes its answer on as latest, so
        // that the next day is built on what was just stored.
        let latest = isUnsure.current ? await fetchCommission(outletId) : commission;
        // The first day comes last: until then, pressing again finishes the rest.
        for (const day of daysOfChange(commission, from, fields).days.reverse())
          latest = await saveCommissionSettings(outletId, changedRules(latest, day, change));
        // Cleared after the last day is written, not after the first success.
        isUnsure.current = false;
        return latest;
      } catch (error) {
        // After a refusal the outcome is known. Any other error, such as a lost connection, leaves
        // open whether the write arrived. The error is thrown on, so that deal.save learns of the
        // failure.
        isUnsure.current = !isRefusal(error);
        throw error;
      }
    });
  // Holds what the three sheets have in common. rateOf reads a rate out of the settings fields,
  // and change does the reverse, adding what was said about the choice and the toggle.
  const ruleEdit = (
    title: string,
    fields: readonly (keyof RulesChange)[],
    rateOf: (rules: RulesChange) => Rate,
    rate: Rate,
    noneLabel: string,
    change: (rate: Rate, said: Said) => RulesChange,
    more: Pick<RateEdit, 'choice' | 'toggle' | 'eachNota' | 'exampleOf'>,
  ): RateEdit => ({
    title,
    rate,
    noneLabel,
    ...more,
    nextAfter: (from) => daysOfChange(commission, from, fields).until,
    planned: plannedRules(commission, fields).map(({ from, rules: then, before }) => ({
      from,
      what: plannedText(from, rateOf(then), noneLabel),
      // Writes the values from before the planned change again from that day on, for the fields of
      // this rule alone.
      callOff: () => saveRules(fields, from, before),
    })),
    save: (next, from, said) => saveRules(fields, from, change(next, said)),
  });
  // With no settings yet, the services sheet proposes 4000 of kind percent; with settings but no
  // default_kind it shows 'none' and 0. Services store 'none' as null, whereas goods and helpers
  // keep the word. materials_deducted is left out of the change when no toggle was shown, so that
  // a save doesn't set something nobody was asked about.
  return {
    services: ruleEdit(
      t('deal.services'),
      ['default_kind', 'default_value', 'base', 'materials_deducted'],
      ({ default_kind, default_value = 0 }) => ({ kind: default_kind ?? 'none', value: default_value }),
      rules?.default_kind
        ? { kind: rules.default_kind, value: rules.default_value }
        : { kind: rules ? 'none' : 'percent', value: rules ? 0 : 4000 },
      t('deal.nothing'),
      ({ kind, value }, { choice, isOn }) => ({
        default_kind: kind === 'none' ? null : kind,
        default_value: value,
        base: choice as 'before_discount' | 'after_discount',
        ...(hasMaterials && { materials_deducted: isOn }),
      }),
      {
        choice: {
          label: t('deal.base'),
          options: [
            { id: 'before_discount', label: t('deal.beforeDiscount') },
            { id: 'after_discount', label: t('deal.afterDiscount') },
          ],
          value: rules?.base ?? 'before_discount',
        },
        toggle: hasMaterials
          ? { label: t('deal.materials'), desc: t('deal.materialsHint'), value: lessMaterials }
          : undefined,
        eachNota: samples.eachNota,
        // Follows the choice and the toggle as they stand in the open sheet, before saving. The
        // sample with materials is used while the toggle is on, and a plain service if there is
        // none.
        exampleOf: (rate, { choice, isOn }) =>
          dealExample(
            rate,
            (isOn && samples.inMaterials) || samples.service,
            { afterDiscount: choice === 'after_discount', lessMaterials: isOn },
            t,
          ),
      },
    ),
    goods: ruleEdit(
      t('deal.goods'),
      ['goods_kind', 'goods_value'],
      ({ goods_kind = 'none', goods_value = 0 }) => ({ kind: goods_kind, value: goods_value }),
      { kind: rules?.goods_kind ?? 'none', value: rules?.goods_value ?? 0 },
      t('deal.nothing'),
      ({ kind, value }) => ({ goods_kind: kind, goods_value: value }),
      { exampleOf: (rate) => dealExample(rate, samples.goods, { afterDiscount, lessMaterials: false }, t) },
    ),
    helper: ruleEdit(
      t('deal.helper'),
      ['asisten_kind', 'asisten_value', 'asisten_source'],
      ({ asisten_kind = 'none', asisten_value = 0 }) => ({ kind: asisten_kind, value: asisten_value }),
      { kind: rules?.asisten_kind ?? 'none', value: rules?.asisten_value ?? 0 },
      t('deal.nothing'),
      ({ kind, value }, { choice }) => ({
        asisten_kind: kind,
        asisten_value: value,
        asisten_source: choice as 'shop' | 'utama',
      }),
      {
        choice: {
          label: t('deal.helperPaidBy'),
          options: [
            { id: 'utama', label: t('deal.byMain') },
            { id: 'shop', label: t('deal.byShop') },
          ],
          value: rules?.asisten_source ?? 'shop',
        },
        eachNota: samples.eachNota,
        // The helper sheet has no say over discount or materials, so its example uses the saved
        // settings.
        exampleOf: (rate) => dealExample(rate, samples.service, { afterDiscount, lessMaterials }, t),
      },
    ),
  };
}
