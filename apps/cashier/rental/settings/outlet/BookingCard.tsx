/*
 * Edits the booking settings of an outlet: the cleaning buffer, the terms for cancelling and for
 * not showing up, and one more switch. Stored settings are read through cancelRuleOf and
 * noShowRuleOf, and each choice leaves as a patch through onChange. Nothing is held in state, so
 * the rows follow the settings that are passed in. The row for the later share exists only while
 * there is a cancel rule.
 */
import { cancelRuleOf, noShowRuleOf } from '@meradin/domain/booking/reservation';
import { cancelRuleSentence } from '../../../booking/cancelTerms';
import { useT } from '../../../i18n/I18nProvider';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';

/**
 * These lists are the usual steps. A stored value outside them is added by withOwn and doesn't get
 * rounded to the nearest one.
 */
const MINUTES = [0, 5, 10, 15, 30];
/** 0: somebody decides each time. */
const HOURS = [0, 1, 3, 24];
const PERCENT = [0, 25, 50, 75];
const GRACE = [0, 10, 15, 30];

/**
 * Segmented needs an option that matches the value, or none would look selected. With 20 stored,
 * the minutes become 0, 5, 10, 15, 20, 30. The spread makes a copy before sorting, so the shared
 * lists stay as they are.
 */
const withOwn = (usual: readonly number[], own: number) =>
  usual.includes(own) ? usual : [...usual, own].sort((a, b) => a - b);

/** How units are kept for guests who book them. */
export function BookingCard(props: {
  settings: Record<string, unknown>;
  onChange: (patch: Record<string, unknown>) => void;
}) {
  const t = useT();
  const { settings, onChange } = props;
  // A missing value or text that isn't a number ends up as 0, which is one of the options.
  const buffer = Number(settings['cleaning_buffer_min']) || 0;
  const rule = cancelRuleOf(settings);
  // Without a rule this is 0, the option where somebody decides. Choosing 0 writes null for both
  // the hours and the share, so no share stays behind without its hours. Choosing 24 keeps the
  // share of the present rule, or starts at 0 when there was none.
  const hours = rule?.cancelFullHours ?? 0;
  // forfeit has three values, true, false and null for deciding each time. They pass through the
  // control as the texts 'true', 'false' and 'null', and onChange turns them back, so the ids
  // there must match what String(missed.forfeit) gives.
  const missed = noShowRuleOf(settings);
  return (
    <SettingsCard title={t('rental.outlet.booking.title')}>
      <SettingsRow label={t('rental.outlet.booking.clean')} desc={t('rental.outlet.booking.clean.sub')}>
        <Segmented
          value={String(buffer)}
          onChange={(minutes) => onChange({ cleaning_buffer_min: Number(minutes) })}
          options={withOwn(MINUTES, buffer).map((n) => ({ id: String(n), label: String(n) }))}
        />
      </SettingsRow>
      <SettingsRow
        label={t('rental.outlet.cancel')}
        desc={rule ? cancelRuleSentence(rule, t) : t('rental.outlet.cancel.sub')}
      >
        <Segmented
          value={hours}
          onChange={(next) =>
            onChange({
              cancel_full_hours: next || null,
              cancel_partial_pct: next ? (rule?.cancelPartialPct ?? 0) : null,
            })
          }
          options={withOwn(HOURS, hours).map((id) => ({
            id,
            label: id === 0 ? t('rental.outlet.cancel.ask') : String(id),
          }))}
        />
      </SettingsRow>
      {rule && (
        <SettingsRow label={t('rental.outlet.cancel.later')}>
          <Segmented
            value={rule.cancelPartialPct}
            onChange={(cancel_partial_pct) => onChange({ cancel_partial_pct })}
            options={withOwn(PERCENT, rule.cancelPartialPct).map((id) => ({ id, label: `${id}%` }))}
          />
        </SettingsRow>
      )}
      <SettingsRow label={t('rental.outlet.noShow')} desc={t('rental.outlet.noShow.sub')}>
        <Segmented
          value={missed.graceMin}
          onChange={(no_show_grace_min) => onChange({ no_show_grace_min })}
          options={withOwn(GRACE, missed.graceMin).map((id) => ({ id, label: String(id) }))}
        />
      </SettingsRow>
      <SettingsRow label={t('rental.outlet.noShow.deposit')}>
        <Segmented
          value={String(missed.forfeit)}
          onChange={(next) => onChange({ no_show_forfeit: next === 'null' ? null : next === 'true' })}
          options={[
            { id: 'null', label: t('rental.outlet.cancel.ask') },
            { id: 'true', label: t('reservasi.deposit.keep') },
            { id: 'false', label: t('rental.outlet.noShow.return') },
          ]}
        />
      </SettingsRow>
      <ToggleRow
        last
        label={t('rental.outlet.booking.ayo')}
        desc={t('rental.outlet.booking.ayo.sub')}
        value={settings['booking_ayo'] === true}
        onChange={(booking_ayo) => onChange({ booking_ayo })}
      />
    </SettingsCard>
  );
}
