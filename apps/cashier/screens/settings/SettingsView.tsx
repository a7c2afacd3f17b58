import { useEffect, useMemo, useRef } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { confirmOffline, useConnectivity } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { useHasOnePane } from '../../kit/phone/useHasOnePane';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { NarrowSettingsProvider } from '../../kit/settings/narrowSettings';
import { SaveStatusChip } from '../../kit/settings/SaveStatusChip';
import { useSaveBar } from '../../kit/settings/saveBar';
import { resetSaveStatus } from '../../kit/settings/saveStatus';
import { Tray } from '../../kit/Tray';
import { Text } from '../../kit/text/Text';
import { CONTENT_MAX } from '../../kit/theme/spacing';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { SettingsOfflineStrip } from '../../shell/SettingsOfflineStrip';
import { chooseSettingsPanel, useSettingsPanel } from '../../shell/settingsPanel';
import { InTopBar } from '../../shell/tablet/InTopBar';
import { TabletUpdateAboutRow } from '../../shell/update/TabletUpdateAboutRow';
import { useIsOffered } from '../useIsOffered';
import { PanelEntry } from './PanelEntry';
import { PhoneSettings } from './PhoneSettings';
import { SectionSaveBar } from './SectionSaveBar';
import { FoundRows } from './search/FoundRows';
import { MarkedSettings } from './search/MarkedSettings';
import { SettingsSearch } from './search/SettingsSearch';
import { type FoundSetting, settingsQuery, useSettingsSearch } from './search/useSettingsSearch';
import { PANEL_GROUPS, type SettingsGroup, type SettingsPanel, settingsPanels } from './settingsPanels';

/** From here on there is room for rows with their control at the end. */
const ROOMY_FROM = 1000;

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
  // A change would only fail: whoever opens a page hears at once that nothing can be saved.
  const link = useConnectivity();
  useEffect(() => {
    if (link === 'no_network') void confirmOffline();
  }, [link]);
  useEffect(
    () => () => {
      resetSaveStatus();
      settingsQuery.set('');
    },
    [],
  );
  return (
    <Tray>
      {!open?.worksOffline && <SettingsOfflineStrip gutter={phone ? 16 : 24} />}
      {isNarrow ? (
        <PhoneSettings groups={groups} open={open} found={found} hasOwnHead={!phone} />
      ) : (
        <TabletSettings groups={groups} open={open ?? panels[0]} found={found} />
      )}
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

function TabletSettings({
  groups,
  open,
  found,
}: {
  groups: readonly SettingsGroup[];
  open: SettingsPanel | undefined;
  found: readonly FoundSetting[] | null;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const scroll = useRef<ScrollView>(null);
  const Panel = open?.component;
  const isNarrow = useWindowDimensions().width < ROOMY_FROM;
  // What is typed into the search doesn't draw the open page anew.
  const panel = useMemo(() => {
    if (!Panel) return null;
    return isNarrow ? (
      <NarrowSettingsProvider>
        <Panel />
      </NarrowSettingsProvider>
    ) : (
      <Panel />
    );
  }, [Panel, isNarrow]);
  if (open?.fillsStage) return <View style={styles.parts}>{panel}</View>;
  return (
    <View style={[styles.parts, styles.wide]}>
      <InTopBar>
        <SettingsSearch onPaper />
      </InTopBar>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={[styles.list, found && styles.results]}
        contentContainerStyle={styles.groups}
      >
        {found ? (
          <View style={styles.entries}>
            <FoundRows found={found} />
          </View>
        ) : (
          groups.map(({ title, panels }) => (
            <View key={title} role="group" aria-label={title} style={styles.entries}>
              <Text style={[styles.title, { color: theme.textSub }]}>{title}</Text>
              {panels.map(({ id, labelKey, icon }) => (
                <PanelEntry
                  key={id}
                  label={t(labelKey)}
                  icon={icon}
                  open={id === open?.id}
                  onPress={() => chooseSettingsPanel(id)}
                />
              ))}
            </View>
          ))
        )}
      </ScrollView>
      <KeyboardScrollView
        ref={scroll}
        key={open?.id}
        style={styles.scroll}
        contentContainerStyle={styles.page}
      >
        <TabletUpdateAboutRow />
        <MarkedSettings scroll={scroll}>{panel}</MarkedSettings>
      </KeyboardScrollView>
    </View>
  );
}

const LIST_WIDTH = 232;

const styles = StyleSheet.create({
  parts: { flex: 1, minHeight: 0 },
  wide: { flexDirection: 'row' },
  list: { flexGrow: 0, flexShrink: 0, width: LIST_WIDTH },
  results: { width: LIST_WIDTH + 56 },
  groups: { paddingVertical: 20, paddingLeft: 16, gap: 16 },
  entries: { gap: 2 },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '600', marginBottom: 4, marginLeft: 14 },
  scroll: { flex: 1 },
  page: {
    gap: 16,
    paddingVertical: 24,
    paddingLeft: 24,
    paddingRight: 16,
    width: '100%',
    maxWidth: CONTENT_MAX - LIST_WIDTH,
  },
  saves: { position: 'absolute', left: 16, right: 16, bottom: 16, alignItems: 'flex-start' },
  centred: { alignItems: 'center' },
  // The save bar says itself what becomes of the page.
  behind: { opacity: 0 },
});
