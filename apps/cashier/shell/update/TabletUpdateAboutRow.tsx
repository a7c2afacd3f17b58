/*
 * Shows the offer of a newer version as a settings row in a card of its own, so that without an
 * offer no empty card remains.
 */
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Pill } from '../../kit/settings/Pill';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { useUpdateOffer } from './useUpdateOffer';

/** Above the settings, for as long as there is something newer. */
export function TabletUpdateAboutRow() {
  const t = useT();
  // Spread into SettingsRow as it is, so the names of its fields have to match that row's props.
  const offer = useUpdateOffer();
  if (!offer) return null;
  return (
    <SettingsCard>
      <SettingsRow icon={I.Sparkles} label={t('updateNotice.rowTitle')} {...offer} last>
        <Pill tone="brand">{t('updateNotice.newBadge')}</Pill>
      </SettingsRow>
    </SettingsCard>
  );
}
