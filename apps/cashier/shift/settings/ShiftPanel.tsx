/*
 * Shows the shift settings of the till's outlet: how cash is counted, what paying out asks for,
 * the preset reasons, and when a forgotten shift closes. Each control reads its value straight
 * from the outlet and sends back just its own field through one `change` function, with no copy
 * kept in between. The cards that change the outlet or its reasons sit inside ServerSettings with
 * the permission they need; the card about forgotten shifts stands outside it. That one only shows
 * the closing time, leads to the outlet's panel for changing it, and offers a reminder.
 */
import type { Outlet, OutletChange } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { dateNow } from '../../api/http/serverClock';
import { patchOutlet } from '../../api/outlet/outlets';
import { useOutletAsSet } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { trackSave } from '../../kit/settings/saveStatus';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { ServerSettings } from '../../session/permissions/ServerSettings';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { autoCloseText } from '../autoCloseTime';
import { useCloseReminderPref } from '../CloseReminder';
import { MoneyLimit } from './MoneyLimit';
import { ReasonsCard } from './ReasonsCard';

/** Wrong change happens; this much doesn't by itself. */
const SUGGESTED_LIMIT = 50_000;

/**
 * Shows nothing until there is an outlet, so everything below can take one for granted.
 */
export function ShiftPanel() {
  const outlet = useOutletAsSet();
  return outlet ? <OutletShifts outlet={outlet} /> : null;
}

/** How the drawer is counted, who answers for a difference, and what becomes of a shift that everybody forgot. */
function OutletShifts({ outlet }: { outlet: Outlet }) {
  const t = useT();
  // Takes a partial change, such as { cash_count_blind: true }, so a control never sends along the
  // fields of the others.
  const change = (part: OutletChange) => {
    // The save status tells whether it worked; what is shown is the outlet's own.
    trackSave(patchOutlet(outlet.id, part)).catch(() => undefined);
  };
  // A missing field has to read as its default: `!== false` makes the blind count and the
  // recurring costs on unless switched off, `=== true` makes the purpose off unless switched on.
  // The two limits treat 0 differently. For the variance it is a limit like any other, with a text
  // of its own. For paying out it means no limit, so 0 goes in as undefined and undefined comes
  // back as 0.
  return (
    <View style={styles.cards}>
      <ServerSettings needs="settings.outlet.manage">
        <SettingsCard icon={I.Cash} title={t('shiftSettings.count')} desc={t('shiftSettings.countDesc')}>
          <ToggleRow
            label={t('shiftSettings.blind')}
            desc={t('shiftSettings.blindDesc')}
            value={outlet.cash_count_blind !== false}
            onChange={(cash_count_blind) => change({ cash_count_blind })}
          />
          <MoneyLimit
            label={t('shiftSettings.manager')}
            desc={t('shiftSettings.managerDesc')}
            limitLabel={t('shiftSettings.limit')}
            zeroText={t('shiftSettings.limitZero')}
            outletName={outlet.name}
            limit={outlet.variance_threshold_minor}
            suggested={SUGGESTED_LIMIT}
            onChange={(variance_threshold_minor) => change({ variance_threshold_minor })}
          />
        </SettingsCard>
        <SettingsCard
          icon={I.Minus}
          title={t('phone.shift.action.cashOut')}
          desc={t('shiftSettings.cashOutDesc')}
        >
          <ToggleRow
            label={t('shiftSettings.purpose')}
            desc={t('shiftSettings.purposeDesc')}
            value={outlet.cash_out_category_required === true}
            onChange={(cash_out_category_required) => change({ cash_out_category_required })}
          />
          <ToggleRow
            label={t('recurring.onTill')}
            desc={t('recurring.onTillDesc')}
            value={outlet.show_recurring_on_till !== false}
            onChange={(show_recurring_on_till) => change({ show_recurring_on_till })}
          />
          <MoneyLimit
            label={t('shiftSettings.petty')}
            desc={t('shiftSettings.pettyDesc')}
            limitLabel={t('shiftSettings.pettyLimit')}
            outletName={outlet.name}
            limit={outlet.pay_out_pin_threshold_minor || undefined}
            suggested={SUGGESTED_LIMIT}
            onChange={(limit) => change({ pay_out_pin_threshold_minor: limit ?? 0 })}
          />
        </SettingsCard>
        <ReasonsCard />
      </ServerSettings>
      <ForgottenShifts outlet={outlet} />
    </View>
  );
}

function ForgottenShifts({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const locale = useLocale();
  // The server's clock, not the device's. The same moment serves as the opening and as now, so the
  // text is about a shift that would begin at this instant.
  const now = dateNow();
  // Empty when nothing closes a shift by itself. This one value picks the label, the description
  // and whether the reminder is shown at all, as there is nothing to remind of without a closing
  // time.
  const ends = autoCloseText(now.toISOString(), { outlet, now: now.getTime(), t, locale });
  // Comes from a preference hook and not from the outlet, so it doesn't pass through patchOutlet.
  const [reminds, setReminds] = useCloseReminderPref();
  return (
    <SettingsCard icon={I.Clock} title={t('shiftSettings.forgotten')}>
      <SettingsRow
        testID="shift.autoclose"
        label={ends ?? t('shiftSettings.staysOpen')}
        desc={t(ends ? 'shiftSettings.closesAtDesc' : 'shiftSettings.staysOpenDesc')}
        last={!ends}
        controlEnd
      >
        <GhostButton onPress={() => requestSettingsPanel('outlet')}>{t('outletSettings.hours')}</GhostButton>
      </SettingsRow>
      {ends && (
        <ToggleRow
          label={t('closeReminder.setting')}
          desc={t('closeReminder.settingDesc')}
          value={reminds}
          last
          onChange={setReminds}
        />
      )}
    </SettingsCard>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 } });
