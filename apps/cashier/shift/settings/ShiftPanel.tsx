import { autoCloseAt } from '@meradin/domain/shift/autoClose';
import type { Outlet, OutletChange } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { outletUtcOffsetMin, patchOutlet } from '../../api/outlet/outlets';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padTextOf, padValue } from '../../kit/pad/padValue';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { trackSave } from '../../kit/settings/saveStatus';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { useCloseReminderPref } from '../CloseReminder';

/** Wrong change happens; this much doesn't by itself. */
const SUGGESTED_LIMIT = 50_000;
const LIMIT_MAX = 100_000_000;

export function ShiftPanel() {
  const outlet = useTillOutlet();
  return outlet ? <OutletShifts outlet={outlet} /> : null;
}

/** How the drawer is counted, who answers for a difference, and what becomes of a shift that everybody forgot. */
function OutletShifts({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const [isTyping, setTyping] = useState(false);
  const limit = outlet.variance_threshold_minor;
  const hasLimit = limit !== undefined;
  const change = (part: OutletChange) => {
    // The save status tells whether it worked; what is shown is the outlet's own.
    trackSave(patchOutlet(outlet.id, part)).catch(() => undefined);
  };
  return (
    <View style={styles.cards}>
      <SettingsCard icon={I.Cash} title={t('shiftSettings.count')} desc={t('shiftSettings.countDesc')}>
        <ToggleRow
          label={t('shiftSettings.blind')}
          desc={t('shiftSettings.blindDesc')}
          value={outlet.cash_count_blind !== false}
          onChange={(cash_count_blind) => change({ cash_count_blind })}
        />
        <ToggleRow
          label={t('shiftSettings.manager')}
          desc={t('shiftSettings.managerDesc')}
          value={hasLimit}
          last={!hasLimit}
          onChange={(on) => change({ variance_threshold_minor: on ? SUGGESTED_LIMIT : null })}
        />
        {hasLimit && (
          <SettingsRow
            label={t('shiftSettings.limit')}
            desc={limit === 0 ? t('shiftSettings.limitZero') : undefined}
            last
            controlEnd
          >
            <GhostButton
              accessibilityLabel={`${t('shiftSettings.limit')} ${fmtIDR(limit)}`}
              onPress={() => setTyping(true)}
            >
              {fmtIDR(limit)}
            </GhostButton>
          </SettingsRow>
        )}
      </SettingsCard>
      <ForgottenShifts outlet={outlet} />
      <PadEntrySheet
        open={isTyping}
        max={LIMIT_MAX}
        zeroOk
        keepsZero
        icon={I.Cash}
        title={t('shiftSettings.limit')}
        subtitle={outlet.name}
        initial={padTextOf(limit ?? SUGGESTED_LIMIT)}
        replaceOnType
        liveLine={(text) => {
          const typed = padValue(text);
          if (typed === null) return t('shiftSettings.managerDesc');
          return typed === 0 ? t('shiftSettings.limitZero') : null;
        }}
        primaryLabel={t('common.save')}
        onClose={() => setTyping(false)}
        onSubmit={(text) => {
          setTyping(false);
          change({ variance_threshold_minor: padValue(text) });
        }}
      />
    </View>
  );
}

function ForgottenShifts({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const due = autoCloseAt(new Date().toISOString(), outlet);
  const time = due && fmtWall(Date.parse(due), outletUtcOffsetMin(outlet.id), locale);
  const [reminds, setReminds] = useCloseReminderPref();
  return (
    <SettingsCard icon={I.Clock} title={t('shiftSettings.forgotten')}>
      <SettingsRow
        testID="shift.autoclose"
        label={time ? t('shiftSettings.closesAtTpl', { time }) : t('shiftSettings.staysOpen')}
        desc={t(time ? 'shiftSettings.closesAtDesc' : 'shiftSettings.staysOpenDesc')}
        last={!time}
        controlEnd
      >
        <GhostButton onPress={() => requestSettingsPanel('outlet')}>{t('outletSettings.hours')}</GhostButton>
      </SettingsRow>
      {time && (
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
