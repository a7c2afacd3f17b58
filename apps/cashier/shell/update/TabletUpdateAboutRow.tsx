import { useT } from '../../i18n/I18nProvider';
import { Pill } from '../../kit/settings/Pill';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { APP_VERSION } from './appVersion';
import { openStorePage, useUpdateAvailable } from './updateAvailable';

export function TabletUpdateAboutRow() {
  const t = useT();
  const version = useUpdateAvailable();
  if (!version) return null;
  return (
    <SettingsRow
      label={t('updateNotice.rowTitle')}
      desc={t('updateNotice.tabletRowDesc', { version, current: APP_VERSION })}
      onPress={openStorePage}
    >
      <Pill tone="brand">{t('updateNotice.newBadge')}</Pill>
    </SettingsRow>
  );
}
