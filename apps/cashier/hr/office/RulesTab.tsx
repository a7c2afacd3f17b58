/*
 * Shows the attendance switch of an outlet and, once that is on and the settings are loaded, the
 * rules for breaks and photos. A changed rule is shown at once from chosen, which lies over the
 * loaded data, while the request runs; success reloads the data, failure drops what was chosen and
 * shows why. The switch itself has no such layer: it follows the outlet passed in.
 */
import { PHOTO_DAYS } from '@meradin/domain/hr/faceRules';
import type { AttendanceSettings } from '@meradin/wire/hr/hours';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { changeAttendanceSettings, fetchAttendanceSettings } from '../../api/hr/office';
import { translateApiError } from '../../api/http/translateApiError';
import { putOutletModule } from '../../api/outlet/outlets';
import { useT } from '../../i18n/I18nProvider';
import { Segmented } from '../../kit/settings/Segmented';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { ProblemText } from '../../kit/text/ProblemText';
import { useCan } from '../../session/permissions/useCan';
import { useOfficeRead } from './useOffice';

/** Whether people clock in here at all, and how. */
export function RulesTab({ outlet }: { outlet: Outlet }) {
  const t = useT();
  // Two separate rights: this one is for the switch, the next for the rules below it. Without them
  // the values can still be read.
  const maySwitch = useCan('settings.outlet.manage');
  const mayManage = useCan('hr.employee.manage');
  // A missing modules list gives undefined, which counts as off.
  const isOn = outlet.modules?.includes('absensi') === true;
  const { data, reload } = useOfficeRead(`rules ${outlet.id}`, () => fetchAttendanceSettings(outlet.id));
  // Holds just the fields that were changed. It stays after a success, so that a control doesn't
  // jump back while the reload is under way.
  const [chosen, setChosen] = useState<Partial<AttendanceSettings>>({});
  const [failure, setFailure] = useState<string | null>(null);
  const tell = (error: unknown) => {
    // Drops all choices, not just the failed one, so that the loaded values show again.
    setChosen({});
    setFailure(translateApiError(error, t));
  };
  const set = (change: Partial<AttendanceSettings>) => {
    setFailure(null);
    setChosen((before) => ({ ...before, ...change }));
    // Sends the changed field alone. With tell as second argument of then, it hears of a failed
    // request but not of an error in reload.
    changeAttendanceSettings(outlet.id, change).then(reload, tell);
  };
  // With has_breaks false in data and true in chosen, the row shows true.
  const now = data && { ...data, ...chosen };
  return (
    <>
      <SettingsCard>
        <ToggleRow
          label={t('hr.rules.on')}
          desc={t('hr.rules.onDesc')}
          value={isOn}
          disabled={!maySwitch}
          onChange={(enabled) => {
            setFailure(null);
            putOutletModule(outlet.id, 'absensi', enabled).catch(tell);
          }}
        />
      </SettingsCard>
      {isOn && now && (
        <SettingsCard>
          <ToggleRow
            label={t('hr.rules.breaks')}
            desc={t('hr.rules.breaksDesc')}
            value={now.has_breaks}
            disabled={!mayManage}
            onChange={(has_breaks) => set({ has_breaks })}
          />
          <SettingsRow label={t('hr.rules.photos')} desc={t('hr.rules.photosDesc')}>
            <Segmented
              options={PHOTO_DAYS.map((id) => ({ id, label: t('hr.rules.daysTpl', { n: id }) }))}
              value={now.photo_days}
              disabled={!mayManage}
              onChange={(photo_days) => set({ photo_days })}
            />
          </SettingsRow>
        </SettingsCard>
      )}
      <ProblemText>{failure}</ProblemText>
    </>
  );
}
