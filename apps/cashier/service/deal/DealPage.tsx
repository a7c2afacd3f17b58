import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { titipanOn } from '@meradin/domain/outlet/serviceFeatures';
import type { CommissionRate, SaveCommissionRates } from '@meradin/wire/service/commission';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import {
  type OutletCommission,
  saveCommissionRates,
  saveCommissionSettings,
} from '../../api/service/commission';
import { useCatalog } from '../../catalog/useCatalog';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { dayLabel } from '../../kit/dates/dayLabel';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { useServiceStaff } from '../people/useServiceStaff';
import { dealExample } from './dealExample';
import {
  calledOff,
  changedRules,
  dealSentence,
  nextAfter,
  plannedRates,
  plannedRules,
  type Rate,
  type RulesChange,
  ratesBeaten,
  ratesOf,
  rateText,
} from './dealRules';
import { type RateEdit, RateSheet, type Said } from './RateSheet';
import { ScopeSheet } from './ScopeSheet';
import type { Deal } from './useDeal';
import { useDealSamples } from './useDealSamples';

const isSameScope = (one: CommissionRate, other: CommissionRate) =>
  one.staff_id === other.staff_id && one.item_id === other.item_id;

/** The deal with the people who serve: one sentence, then what it is made of. */
export function DealPage({
  outletId,
  commission,
  deal,
}: {
  outletId: string;
  commission: OutletCommission;
  deal: Deal;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const mayEdit = useCan('service.commission.manage');
  const hasDropOffs = titipanOn(useTillOutlet());
  const { staff } = useServiceStaff();
  const { knownItemsById } = useCatalog();
  const [open, setOpen] = useState<RateEdit | 'new' | null>(null);
  const { today, current, history } = commission;
  const rules = current.settings;
  const samples = useDealSamples(outletId, today);
  const lessMaterials = rules?.materials_deducted === true;
  const hasMaterials = lessMaterials || samples.inMaterials !== undefined;
  const afterDiscount = rules?.base === 'after_discount';
  const own = current.rates.filter(({ kind }) => kind !== 'none');
  const personOf = (id: string) => staff.find((person) => person.id === id)?.shortName ?? '';
  const nameOf = (staffId: string | null, itemId: string | null) =>
    [
      staffId && personOf(staffId),
      itemId && pickLocalized(knownItemsById.get(itemId)?.name_localized, locale, t('deal.goneItem')),
    ]
      .filter(Boolean)
      .join(', ');

  const plannedText = (day: string, rate: Rate, none: string) =>
    t('deal.plannedTpl', { day: dayLabel(day, locale), rate: rate.kind === 'none' ? none : rateText(rate) });
  const ruleEdit = (
    title: string,
    fields: readonly (keyof RulesChange)[],
    rateOf: (rules: RulesChange) => Rate,
    rate: Rate,
    noneLabel: string,
    change: (rate: Rate, said: Said) => RulesChange,
    more: Pick<RateEdit, 'choice' | 'toggle' | 'exampleOf'>,
  ): RateEdit => ({
    ...{ title, rate, noneLabel, ...more },
    nextAfter: (from) => nextAfter(history.settings, from),
    planned: plannedRules(commission, fields).map(({ from, rules: then, before }) => ({
      from,
      what: plannedText(from, rateOf(then), noneLabel),
      callOff: () => saveRules(from, before),
    })),
    save: (next, from, said) => saveRules(from, change(next, said)),
  });
  const saveRules = (from: string, change: RulesChange) =>
    deal.save(() => saveCommissionSettings(outletId, changedRules(commission, from, change)));
  const edits = {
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
        ...{ asisten_kind: kind, asisten_value: value },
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
        exampleOf: (rate) => dealExample(rate, samples.service, { afterDiscount, lessMaterials }, t),
      },
    ),
  };
  const ownEdit = (staff_id: string | null, item_id: string | null): RateEdit => {
    const now = own.find((rate) => rate.staff_id === staff_id && rate.item_id === item_id);
    return {
      ...{ title: nameOf(staff_id, item_id), staffId: staff_id, itemId: item_id },
      rate: now ? { kind: now.kind, value: now.value } : { kind: 'percent', value: 0 },
      noneLabel: t('deal.asUsual'),
      exampleOf: (rate) =>
        dealExample(rate, samples.of(item_id) ?? samples.service, { afterDiscount, lessMaterials }, t),
      nextAfter: (from) => nextAfter(ratesOf(commission, staff_id, item_id), from),
      planned: plannedRates(commission, staff_id, item_id).map(({ from, rate }) => ({
        from,
        what: plannedText(from, rate, t('deal.asUsual')),
        callOff: () => saveRates(from, calledOff(commission, staff_id, item_id, from)),
      })),
      ...(staff_id === null &&
        item_id !== null && {
          beaten: (from, rate) =>
            ratesBeaten(
              commission,
              staff.filter(({ archived_at, serves }) => serves && !archived_at),
              item_id,
              from,
              rate,
            ),
        }),
      save: (rate, effective_from, _choice, kept) => {
        const rates: SaveCommissionRates['rates'] = [
          { staff_id, item_id, ...rate },
          ...kept.map(({ person, kind, value }) => ({ staff_id: person.id, item_id, kind, value })),
        ];
        return saveRates(effective_from, rates);
      },
    };
  };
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
  const row = (title: string, edit: RateEdit, rate: Rate, last = false, desc = '') => (
    <SettingsRow
      key={title}
      label={title}
      desc={[desc, ...edit.planned.map(({ what }) => what)].filter(Boolean).join('\n') || undefined}
      last={last}
      onPress={mayEdit ? () => setOpen(edit) : undefined}
    >
      <Text style={styles.rate}>{rateText(rate)}</Text>
      {mayEdit && <I.Chevron size={18} color={theme.textMuted} />}
    </SettingsRow>
  );
  const shown = (edit: RateEdit): Rate => (rules ? edit.rate : { kind: 'none', value: 0 });
  return (
    <KeyboardScrollView contentContainerStyle={styles.page}>
      <Text style={styles.sentence}>{dealSentence(rules, own.length, t)}</Text>
      <SettingsCard icon={I.Percent} title={t('deal.everybody')}>
        {row(t('deal.services'), edits.services, shown(edits.services))}
        {row(
          t('deal.goods'),
          edits.goods,
          shown(edits.goods),
          false,
          hasDropOffs && rules && rules.goods_kind !== 'none' ? t('deal.goodsLeft') : '',
        )}
        {row(t('deal.helper'), edits.helper, shown(edits.helper), true)}
      </SettingsCard>
      <SettingsCard icon={I.Users} title={t('deal.own')} desc={t('deal.ownHint')}>
        {listed.map((rate, at) =>
          row(
            nameOf(rate.staff_id, rate.item_id),
            ownEdit(rate.staff_id, rate.item_id),
            rate,
            at === listed.length - 1,
            exceptions(rate)
              .map((other) => `${nameOf(null, other.item_id)} ${rateText(other)}`)
              .join(', '),
          ),
        )}
        {mayEdit && (
          <View style={styles.add}>
            <GhostButton icon={I.Plus} onPress={() => setOpen('new')}>
              {t('deal.add')}
            </GhostButton>
          </View>
        )}
      </SettingsCard>
      {open === 'new' && (
        <ScopeSheet
          onClose={() => setOpen(null)}
          onChosen={(staffId, itemId) => setOpen(ownEdit(staffId, itemId))}
        />
      )}
      {open !== null && open !== 'new' && (
        <RateSheet edit={open} outletId={outletId} today={today} onClose={() => setOpen(null)} />
      )}
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: 16, padding: 16, paddingBottom: 32, width: '100%', maxWidth: 720 },
  sentence: { fontSize: 18, lineHeight: 27, fontWeight: '600' },
  rate: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  add: { paddingVertical: 14, alignItems: 'flex-start' },
});
