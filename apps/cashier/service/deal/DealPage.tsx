import { titipanOn } from '@meradin/domain/outlet/serviceFeatures';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import type { OutletCommission } from '../../api/service/commission';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { dealSentence, type Rate, rateText } from './dealRules';
import { type RateEdit, RateSheet } from './RateSheet';
import { ScopeSheet } from './ScopeSheet';
import type { Deal } from './useDeal';
import { useDealSamples } from './useDealSamples';
import { useOwnRates } from './useOwnRates';
import { useRuleEdits } from './useRuleEdits';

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
  const mayEdit = useCan('service.commission.manage');
  const hasDropOffs = titipanOn(useTillOutlet());
  const [open, setOpen] = useState<RateEdit | 'new' | null>(null);
  const { today, current } = commission;
  const rules = current.settings;
  const samples = useDealSamples(outletId, today);
  const about = { outletId, commission, deal, samples };
  const edits = useRuleEdits(about);
  const { own, listed, nameOf, ownEdit, exceptions, isGoodsOff } = useOwnRates(about);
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
            isGoodsOff(rate.item_id)
              ? t('deal.goodsOff')
              : exceptions(rate)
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
        <RateSheet
          key={open.title}
          edit={open}
          outletId={outletId}
          today={today}
          onGoods={() => setOpen(edits.goods)}
          onClose={() => setOpen(null)}
        />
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
