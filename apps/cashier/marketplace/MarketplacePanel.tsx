/*
 * Two switches for this device, one for packing and one for the note in the cart. Each hook gives
 * the value and its setter, so a change goes straight to the setting without a save step.
 */
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { SettingsCard } from '../kit/settings/SettingsCard';
import { ToggleRow } from '../kit/settings/ToggleRow';
import { useCartNote, usePackingDevice } from './packingDevice';

/** What this device has to do with online orders. */
export function MarketplacePanel() {
  const t = useT();
  const [isPacking, setPacking] = usePackingDevice();
  // The same setting decides in OnlineHeldNote whether its line shows at all.
  const [hasNote, setNote] = useCartNote();
  return (
    <SettingsCard icon={I.Truck} title={t('mkord.till.title')} desc={t('mkord.till.settings.desc')}>
      <ToggleRow
        label={t('mkord.till.settings.packing')}
        desc={t('mkord.till.settings.packingDesc')}
        value={isPacking}
        onChange={setPacking}
      />
      <ToggleRow
        last
        label={t('mkord.till.settings.cartNote')}
        desc={t('mkord.till.settings.cartNoteDesc')}
        value={hasNote}
        onChange={setNote}
      />
    </SettingsCard>
  );
}
