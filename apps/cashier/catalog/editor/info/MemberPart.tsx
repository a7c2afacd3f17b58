/*
 * Edits the membership plan within the draft, in one of two forms: a course that is due monthly,
 * or a membership paid ahead. Each control hands a partial plan to change, which merges it, works
 * out day_pass again and stores the whole plan. Rows that depend on another choice, such as those
 * for late fees and freezing, join the list only while that choice is set. The outlet's member
 * settings supply the due day to begin with and decide whether billing also moves the tax switch.
 */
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
import { ItemChips } from '../../ItemChips';
import { isClassItem } from '../../isClassItem';
import { changeDraft } from '../editorStore';
import { useOpenItem } from '../useDraft';
import { CountRow } from './CountRow';
import { TermList } from './TermList';

/**
 * These ids are the values stored in duration_unit, and each one also ends a translation key under
 * ahead.unit.
 */
const UNITS = ['days', 'months'] as const;
const BILLING = ['prepaid', 'monthly_due'] as const;

/**
 * Joined to the course's terms only once a late fee is set. Taking the fee away hides these rows
 * but leaves their values in the plan.
 */
const LATE = [
  { field: 'late_after_days', type: 'count', max: 60, unit: 'ahead.some.days', none: 'ahead.never' },
  { field: 'late_fee_per', type: 'choice', options: ['month', 'day'] },
  { field: 'late_fee_cap_minor', type: 'count', money: true, max: 1e9, unit: 'ahead.any', none: 'ahead.any' },
] as const;
/**
 * Shown only while freezing is allowed. The two lengths depend on each other, which freezeInOrder
 * looks after on each change.
 */
const FREEZE = [
  { field: 'freeze_min_days', type: 'count', max: 365, unit: 'ahead.some.days', none: 'ahead.any' },
  { field: 'freeze_max_days', type: 'count', max: 365, unit: 'ahead.some.days', none: 'ahead.any' },
  { field: 'freeze_needs_pin', type: 'toggle' },
] as const;

/** 0 is no limit, which a plan has by leaving it out. */
const termOf = (value: boolean | number | string) => (value === 0 ? null : value);

/** The shortest time off is never longer than the longest: what was chosen last holds. */
function freezeInOrder(plan: MemberPlan, changed: string): MemberPlan {
  const { freeze_min_days: min, freeze_max_days: max } = plan;
  // A missing or zero end is no limit, so there is nothing to put in order.
  if (!min || !max || min <= max) return plan;
  // The end that was just changed stays and the other one follows. With 7 to 30 days, raising the
  // shortest to 45 gives 45 to 45, and lowering the longest to 5 gives 5 to 5.
  return changed === 'freeze_max_days'
    ? { ...plan, freeze_min_days: max }
    : { ...plan, freeze_max_days: min };
}

/** What a membership gives, or how a course is paid. */
export function MemberPart() {
  const t = useT();
  const outlet = useTillOutlet();
  const { item, draft } = useOpenItem();
  const { member: plan } = draft;
  const rules = peekMemberSettings(outlet?.id ?? '');
  // Falls back to the 10th when the settings are missing or hold 0. The row shows this day for a
  // course without one of its own, and choosing monthly billing writes it into the plan.
  const dueDay = rules?.spp_due_day || 10;
  if (!plan) return null;
  // Every edit of the plan goes through here, so day_pass can't drift from the duration. Choosing
  // 'days' sets the value to 1 and so makes a day pass, raising it to 7 ends that, and a course,
  // set to one month, is none either.
  const change = (part: Partial<MemberPlan>) => {
    const next = { ...plan, ...part };
    // Whoever buys a single day comes at once.
    const day_pass = next.duration_unit === 'days' && next.duration_value === 1;
    changeDraft({ member: { ...next, day_pass } });
  };
  const isCourse = plan.billing === 'monthly_due';
  // Zero is stored in different ways. The cutoff day, the visits and the terms in both lists
  // become null at 0, while makeup days and grace days keep it. A toggle's false passes termOf
  // unchanged. A new unit resets the duration to 1, since 90 days would otherwise turn into 90
  // months, beyond the limit of 36. An empty choice of classes is stored as 'none', not as 'all'.
  // A plan can renew neither from itself nor from courses or day passes.
  return (
    <>
      <FormPart label={t('ahead.billing')}>
        <Segmented
          full
          options={BILLING.map((id) => ({ id, label: t(`ahead.billing.${id}`) }))}
          value={plan.billing ?? 'prepaid'}
          onChange={(billing) => {
            // Lessons with a licence bear no PPN, all other memberships do.
            if (rules?.kursus_pemda_licensed) changeDraft({ applyPpn: billing !== 'monthly_due' });
            // Going back to prepaid changes the billing alone: the due day, the fee and the
            // duration of one month stay in the plan.
            if (billing !== 'monthly_due') return change({ billing });
            // A course runs by the month, so a duration left from a membership, such as 30 days,
            // is replaced. A due day the plan already has is kept.
            change({ billing, duration_unit: 'months', duration_value: 1, due_day: plan.due_day ?? dueDay });
          }}
        />
      </FormPart>
      {isCourse ? (
        <>
          <CountRow
            label={t('ahead.dueDay')}
            count={plan.due_day ?? dueDay}
            min={1}
            max={31}
            onChange={(due_day) => change({ due_day })}
          />
          <FormPart label={t('ahead.lateFee')}>
            <PadAmountTile
              title={t('ahead.lateFee')}
              value={String(plan.late_fee_minor || '')}
              onChange={(digits) => change({ late_fee_minor: Number(digits) || 0 })}
            />
          </FormPart>
          <TermList
            terms={[
              { field: 'spp_months', type: 'count', max: 24, unit: 'ahead.some.months' },
              ...(plan.late_fee_minor ? LATE : []),
            ]}
            values={{
              spp_months: plan.spp_months || 1,
              late_after_days: plan.late_after_days ?? 0,
              late_fee_per: plan.late_fee_per ?? 'month',
              late_fee_cap_minor: plan.late_fee_cap_minor ?? 0,
            }}
            onChange={(field, value) => change({ [field]: termOf(value) })}
          />
          <CountRow
            label={t('ahead.cutoff')}
            hint={t('ahead.cutoffHint')}
            count={plan.first_month_cutoff_day ?? 0}
            max={31}
            onChange={(day) => change({ first_month_cutoff_day: day || null })}
          />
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
          <TermList
            terms={[
              { field: 'renew_from', type: 'choice', options: ['end', 'today'] },
              { field: 'freeze_allowed', type: 'toggle' },
              ...(plan.freeze_allowed ? FREEZE : []),
            ]}
            values={{
              renew_from: plan.renew_from ?? 'end',
              freeze_allowed: plan.freeze_allowed === true,
              freeze_min_days: plan.freeze_min_days ?? 0,
              freeze_max_days: plan.freeze_max_days ?? 0,
              freeze_needs_pin: plan.freeze_needs_pin === true,
            }}
            onChange={(field, value) => change(freezeInOrder({ ...plan, [field]: termOf(value) }, field))}
          />
          {kelasOn(outlet) && (
            <ItemChips
              label={t('ahead.classes')}
              all={t('ahead.classes.all')}
              isAll={plan.class_access === 'all'}
              chosen={plan.class_access === 'listed' ? (plan.class_items ?? []) : []}
              isOffered={isClassItem}
              onChange={(class_items, isAll) =>
                change({
                  class_items,
                  class_access: isAll ? 'all' : class_items.length > 0 ? 'listed' : 'none',
                })
              }
            />
          )}
          <ItemChips
            label={t('ahead.renews')}
            hint={t('ahead.renewsHint')}
            chosen={plan.renews_from ?? []}
            withRemoved
            isOffered={({ id, member }) =>
              id !== item?.id && member !== undefined && member.billing !== 'monthly_due' && !member.day_pass
            }
            onChange={(renews_from) => change({ renews_from })}
          />
        </>
      )}
    </>
  );
}

/**
 * The unit switch takes the width that the stepper leaves on the line.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  unit: { flex: 1 },
});
