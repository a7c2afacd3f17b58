/*
 * Draws the switches and the return time of table mode for one outlet. Nothing is held here: each
 * change is saved as a part of the preferences, and the subscription draws the rows again.
 */
import { useSyncExternalStore } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { Segmented } from '../../kit/settings/Segmented';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { type MejaPrefs, readMejaPrefs, saveMejaPrefs, subscribeMejaPrefs } from '../../tables/mejaPrefs';

/**
 * Each name is both the key of the preference and the end of its text keys.
 */
const SWITCHES = ['ringWhenAlone', 'tillSound', 'sound', 'reduceMotion'] as const;
/**
 * Zero means never. Any other stored time shows as 8000.
 */
const AFTER_MS = [8000, 0] as const;

/** How this device behaves while guests have it. */
export function MejaPrefsRows({ outletId }: { outletId: string }) {
  const t = useT();
  // React compares snapshots by identity. A text is equal while its content is, whereas a new
  // object at each read would render without end.
  const read = () => JSON.stringify(readMejaPrefs(outletId));
  const prefs: MejaPrefs = JSON.parse(useSyncExternalStore(subscribeMejaPrefs, read));
  return (
    <>
      {SWITCHES.map((name) => (
        <ToggleRow
          key={name}
          label={t(`settings.meja.${name}`)}
          desc={t(`settings.meja.desc.${name}`)}
          value={prefs[name]}
          onChange={(on) => saveMejaPrefs(outletId, { [name]: on })}
        />
      ))}
      <SettingsRow label={t('settings.meja.returnAfter')} last>
        <Segmented
          options={AFTER_MS.map((id) => ({
            id,
            label: t(id ? 'settings.meja.returnAfter8' : 'settings.meja.returnNever'),
          }))}
          value={prefs.successMs === 0 ? 0 : 8000}
          onChange={(successMs) => saveMejaPrefs(outletId, { successMs })}
        />
      </SettingsRow>
    </>
  );
}
