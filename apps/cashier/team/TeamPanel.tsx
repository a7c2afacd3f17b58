import { useT } from '../i18n/I18nProvider';
import { SettingsCard } from '../kit/settings/SettingsCard';

/** Who works here, and what each may do. */
export function TeamPanel() {
  const t = useT();
  return <SettingsCard title={t('team.panel')} />;
}
