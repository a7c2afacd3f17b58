import { SITE_LEAD_MINUTES } from '@meradin/domain/outlet/siteOrders';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { LoadError } from '../../kit/settings/LoadError';
import { Segmented } from '../../kit/settings/Segmented';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { prettyPhone } from '../replies';
import { openSiteRequestsSheet } from '../sheet';
import { PageAddress } from './PageAddress';
import { ReasonsCard } from './ReasonsCard';
import { useSiteSettings } from './useSiteSettings';

export function SiteOrdersPanel() {
  const outlet = useTillOutlet();
  return outlet ? <Cards key={outlet.id} outletId={outlet.id} /> : null;
}

/** Where guests order from home, and how the outlet answers them. */
function Cards({ outletId }: { outletId: string }) {
  const t = useT();
  const { answer, failure, load, change, unblock } = useSiteSettings(outletId);
  if (failure !== '') return <LoadError message={failure} onRetry={load} />;
  if (!answer) return <SkeletonRows />;
  const { settings, blocked, page_url } = answer;
  return (
    <View style={styles.cards}>
      <PageAddress outletId={outletId} base={page_url} prefix="siteOrderSettings.page" />
      <SettingsCard icon={I.Globe} title={t('siteOrderSettings.title')}>
        <ToggleRow
          label={t('siteOrderSettings.taking')}
          desc={t('siteOrderSettings.takingDesc')}
          value={!settings.paused}
          onChange={(isOn) => change({ paused: !isOn })}
        />
        <SettingsRow label={t('siteOrderSettings.lead')} desc={t('siteOrderSettings.leadDesc')} controlEnd>
          <Segmented
            options={SITE_LEAD_MINUTES.map((n) => ({ id: n, label: String(n) }))}
            value={settings.lead_minutes as (typeof SITE_LEAD_MINUTES)[number]}
            onChange={(lead_minutes) => change({ lead_minutes })}
          />
        </SettingsRow>
        <View style={styles.end}>
          <GhostButton onPress={openSiteRequestsSheet}>{t('siteOrderSettings.requests')}</GhostButton>
        </View>
      </SettingsCard>
      <ReasonsCard settings={settings} onChange={change} />
      {blocked.length > 0 && (
        <SettingsCard
          icon={I.Ban}
          title={t('siteOrderSettings.blocked')}
          desc={t('siteOrderSettings.blockedDesc')}
        >
          {blocked.map(({ phone }, at) => (
            <SettingsRow key={phone} label={prettyPhone(phone)} last={at === blocked.length - 1} controlEnd>
              <GhostButton
                accessibilityLabel={`${t('siteOrderSettings.unblock')} ${prettyPhone(phone)}`}
                onPress={() => unblock(phone)}
              >
                {t('siteOrderSettings.unblock')}
              </GhostButton>
            </SettingsRow>
          ))}
        </SettingsCard>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 16 },
  end: { alignItems: 'flex-end', paddingVertical: 16 },
});
