import { useEffect, useEffectEvent, useLayoutEffect, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { confirmOffline, useConnectivity } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { useHasOnePane } from '../../kit/phone/useHasOnePane';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SaveStatusChip } from '../../kit/settings/SaveStatusChip';
import { useSaveBar } from '../../kit/settings/saveBar';
import { forgetReadStatus, resetSaveStatus } from '../../kit/settings/saveStatus';
import { Tray } from '../../kit/Tray';
import { useToast } from '../../kit/toast/useToast';
import { SettingsOfflineStrip } from '../../shell/SettingsOfflineStrip';
import { chooseSettingsPanel, useSettingsPanel } from '../../shell/settingsPanel';
import { useIsOffered } from '../useIsOffered';
import { OpenPanel } from './OpenPanel';
import { PanelList } from './PanelList';
import { PhoneSettings } from './PhoneSettings';
import { SectionSaveBar } from './SectionSaveBar';
import { settingsQuery, useSettingsSearch } from './search/useSettingsSearch';
import { PANEL_GROUPS, settingsPanels } from './settingsPanels';

/** What can be set, in groups, and the panel that is open; a phone shows one or the other. */
export function SettingsView() {
  const t = useT();
  const phone = useIsPhone();
  const isNarrow = useHasOnePane();
  const vertical = useTillOutlet()?.vertical;
  const isOffered = useIsOffered();
  const panels = useMemo(
    () =>
      settingsPanels.filter(isOffered).map((panel) => ({
        ...panel,
        labelKey: shopKey(vertical, panel.labelKey),
        subKey: shopKey(vertical, panel.subKey),
      })),
    [isOffered, vertical],
  );
  const found = useSettingsSearch(panels);
  const groups = PANEL_GROUPS.map((id) => ({
    title: t(`settings.group.${id}`),
    panels: panels.filter(({ group }) => group === id),
  })).filter((group) => group.panels.length > 0);
  const chosenId = useSettingsPanel();
  const bar = useSaveBar();
  const isEditing = bar !== null && (bar.dirty || bar.saving);
  const open = panels.find(({ id }) => id === chosenId);
  // Beside the list something always stands open, and stays so when the tablet is turned.
  const firstId = panels[0]?.id;
  useLayoutEffect(() => {
    if (!isNarrow && !open && firstId) chooseSettingsPanel(firstId);
  }, [isNarrow, open, firstId]);
  // A change would only fail: whoever opens a page hears at once that nothing can be saved.
  const link = useConnectivity();
  useEffect(() => {
    if (link === 'no_network') void confirmOffline();
  }, [link]);
  const toast = useToast();
  const tellUnsaved = useEffectEvent((error: unknown) => {
    const why = translateApiError(error, t, 'settings.status.tryAgain');
    toast.show(t('settings.status.failedLaterTpl', { why }), { tone: 'danger', wrap: true });
  });
  useEffect(() => {
    resetSaveStatus();
    return () => {
      resetSaveStatus((error) => tellUnsaved(error));
      settingsQuery.set('');
    };
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each page, and with the list of them on a phone
  useEffect(forgetReadStatus, [chosenId]);
  return (
    <Tray>
      {!open?.worksOffline && <SettingsOfflineStrip gutter={phone ? 16 : 24} />}
      <View style={styles.parts}>
        {isNarrow
          ? !open && <PhoneSettings groups={groups} found={found} />
          : !open?.fillsStage && <PanelList groups={groups} openId={open?.id} found={found} />}
        {open && <OpenPanel key={open.id} panel={open} isAlone={isNarrow} />}
      </View>
      <SectionSaveBar />
      <View pointerEvents="none" style={[styles.saves, phone && styles.centred, isEditing && styles.behind]}>
        <SaveStatusChip
          labels={{
            saving: t('settings.save.saving'),
            saved: t('settings.status.saved'),
            queued: t('settings.status.queued'),
            failed: t('settings.status.failed'),
          }}
        />
      </View>
    </Tray>
  );
}

const styles = StyleSheet.create({
  parts: { flex: 1, minHeight: 0, flexDirection: 'row' },
  saves: { position: 'absolute', left: 16, right: 16, bottom: 16, alignItems: 'flex-start' },
  centred: { alignItems: 'center' },
  // The save bar says itself what becomes of the page.
  behind: { opacity: 0 },
});
