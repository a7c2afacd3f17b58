/*
 * Shows the help page of the settings as a column of cards: what this device has not sent yet and
 * who can approve offline, a feedback card, a back office card for some staff, and the version
 * with links to support and privacy. The panel reads its counts, texts and permission from hooks
 * and keeps no state of its own; a tap either opens another view or one of the maker's pages.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { VersionLabel } from '../../../playground/VersionLabel';
import { useOfflineApprovalText } from '../../../session/approval/OfflineApprovers';
import { useCan } from '../../../session/permissions/useCan';
import { openView } from '../../../shell/currentView';
import { openPrivacy, openSupport } from '../../../shell/makerPages';
import { useOutboxCounts } from '../../../shell/sync/useOutboxCounts';
import { BackOfficeCard } from './BackOfficeCard';
import { FeedbackCard } from './FeedbackCard';

/** What this device holds and can do by itself, and whom to ask. */
export function HelpPanel() {
  const t = useT();
  const { pending, quarantined, unsure } = useOutboxCounts();
  // All three counts add up to what the guest of this page sees as unsent: 2 pending, 1
  // quarantined and 0 unsure give 3 and a gold text, and only a sum of 0 reads as all sent.
  const unsent = pending + quarantined + unsure;
  const approvals = useOfflineApprovalText();
  const isForThem = useCan('backoffice.access');
  // The support and privacy openers may be absent, and then their rows are left out. Each row
  // works out `last` from what can still follow it, so a new row at the end has to change those
  // conditions too.
  return (
    <View style={styles.cards}>
      <SettingsCard icon={I.Cloud} title={t('help.data')}>
        <SettingsRow
          label={t('help.unsent')}
          desc={unsent > 0 ? t('help.unsentTpl', { n: unsent }) : t('help.allSent')}
          descTone={unsent > 0 ? 'gold' : undefined}
          controlEnd
        >
          <GhostButton onPress={() => openView('sinkron')}>{t('help.see')}</GhostButton>
        </SettingsRow>
        <SettingsRow label={t('help.approvals')} desc={approvals} last />
      </SettingsCard>
      <FeedbackCard />
      {isForThem && <BackOfficeCard />}
      <SettingsCard icon={I.Info} title={t('help.about')}>
        <SettingsRow label={t('help.version')} controlEnd last={!openSupport && !openPrivacy}>
          <VersionLabel />
        </SettingsRow>
        {openSupport && (
          <SettingsRow label={t('help.support')} last={!openPrivacy} controlEnd>
            <GhostButton onPress={openSupport}>{t('help.open')}</GhostButton>
          </SettingsRow>
        )}
        {openPrivacy && (
          <SettingsRow label={t('help.privacy')} last controlEnd>
            <GhostButton onPress={openPrivacy}>{t('help.open')}</GhostButton>
          </SettingsRow>
        )}
      </SettingsCard>
    </View>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 } });
