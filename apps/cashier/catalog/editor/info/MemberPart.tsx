import { kelasOn } from '@meradin/domain/outlet/serviceFeatures';
import type { MemberPlan } from '@meradin/wire/membership/memberPlan';
import { StyleSheet, View } from 'react-native';
import { peekMemberSettings } from '../../../api/membership/memberSettings';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useT } from '../../../i18n/I18nProvider';
import { CountStepper } from '../../../kit/controls/CountStepper';
import { FormPart } from '../../../kit/form/FormPart';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { Segmented } from '../../../kit/settings/Segmented';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { changeDraft } from '../editorStore';
import { useDraft } from '../useDraft';
import { CountRow } from './CountRow';

const UNITS = ['days', 'months'] as const;
const BILLING = ['prepaid', 'monthly_due'] as const;

/** What a membership gives, or how a course is paid. */
export function MemberPart() {
  const t = useT();
  const outlet = useTillOutlet();
  const { member: plan } = useDraft();
  if (!plan) return null;
  const change = (part: Partial<MemberPlan>) => {
    const next = { ...plan, ...part };
    // Whoever buys a single day comes at once.
    const day_pass = next.duration_unit === 'days' && next.duration_value === 1;
    changeDraft({ member: { ...next, day_pass } });
  };
  const isCourse = plan.billing === 'monthly_due';
  return (
    <>
      <FormPart label={t('ahead.billing')}>
        <Segmented
          full
          options={BILLING.map((id) => ({ id, label: t(`ahead.billing.${id}`) }))}
          value={plan.billing ?? 'prepaid'}
          onChange={(billing) => {
            // Lessons with a licence bear no PPN, all other memberships do.
            const isLicensed = peekMemberSettings(outlet?.id ?? '')?.kursus_pemda_licensed;
            if (isLicensed) changeDraft({ applyPpn: billing !== 'monthly_due' });
            if (billing !== 'monthly_due') return change({ billing });
            change({ billing, duration_unit: 'months', duration_value: 1, due_day: plan.due_day ?? 10 });
          }}
        />
      </FormPart>
      {isCourse ? (
        <>
          <CountRow
            label={t('ahead.dueDay')}
            count={plan.due_day ?? 10}
            min={1}
            max={31}
            onChange={(due_day) => change({ due_day })}
          />
          <FormPart label={t('ahead.lateFee')}>
            <PadAmountTile
              title={t('ahead.lateFee')}
              value={String(plan.late_fee_minor || '')}
              onChange={(digits) =>
                change({ late_fee_minor: Number(digits) || 0, late_fee_per: 'month', late_after_days: 0 })
              }
            />
          </FormPart>
          {kelasOn(outlet) && (
            <CountRow
              label={t('ahead.makeup')}
              hint={t('ahead.makeupHint')}
              count={plan.makeup_days ?? 0}
              max={90}
              onChange={(makeup_days) => change({ makeup_days })}
            />
          )}
        </>
      ) : (
        <>
          <FormPart label={t('ahead.duration')}>
            <View style={styles.line}>
              <CountStepper
                count={plan.duration_value}
                min={1}
                max={plan.duration_unit === 'days' ? 365 : 36}
                onChange={(duration_value) => change({ duration_value })}
              />
              <View style={styles.unit}>
                <Segmented
                  full
                  options={UNITS.map((id) => ({ id, label: t(`ahead.unit.${id}`) }))}
                  value={plan.duration_unit}
                  onChange={(duration_unit) => change({ duration_unit, duration_value: 1 })}
                />
              </View>
            </View>
          </FormPart>
          <CountRow
            label={t('ahead.visits')}
            hint={t('ahead.visitsHint')}
            count={plan.visits_per_cycle ?? 0}
            max={200}
            onChange={(visits) => change({ visits_per_cycle: visits || null })}
          />
          <CountRow
            label={t('ahead.grace')}
            hint={t('ahead.graceHint')}
            count={plan.renew_grace_days ?? 0}
            max={60}
            onChange={(renew_grace_days) => change({ renew_grace_days })}
          />
          <ToggleRow
            label={t('ahead.freeze')}
            value={plan.freeze_allowed === true}
            onChange={(freeze_allowed) => change({ freeze_allowed })}
          />
          {kelasOn(outlet) && (
            <ToggleRow
              label={t('ahead.classes')}
              value={plan.class_access === 'all'}
              onChange={(opens) => change({ class_access: opens ? 'all' : 'none' })}
            />
          )}
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  unit: { flex: 1 },
});
