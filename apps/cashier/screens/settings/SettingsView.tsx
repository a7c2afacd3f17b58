import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { NarrowSettingsProvider } from '../../kit/settings/narrowSettings';
import { SaveStatusChip } from '../../kit/settings/SaveStatusChip';
import { resetSaveStatus } from '../../kit/settings/saveStatus';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useTillKind } from '../../order/tillKind';
import { useRights } from '../../session/permissions/useCan';
import { SettingsOfflineStrip } from '../../shell/SettingsOfflineStrip';
import { chooseSettingsPanel, useSettingsPanel } from '../../shell/settingsPanel';
import { PanelEntry } from './PanelEntry';
import { SectionSaveBar } from './SectionSaveBar';
import { type SettingsPanel, settingsPanels } from './settingsPanels';

/** The list of what can be set, and the panel that is open. */
export function SettingsView() {
  const t = useT();
  const theme = useThemeOnly();
  const phone = useIsPhone();
  const can = useRights();
  const { hasRounds } = useTillKind();
  const panels = settingsPanels.filter(
    ({ needs, forCafes }) => (!needs || can(needs)) && (hasRounds || !forCafes),
  );
  const chosenId = useSettingsPanel();
  const open = panels.find(({ id }) => id === chosenId) ?? panels[0];
  useEffect(() => resetSaveStatus, []);
  const Panel = open?.component;
  const List = phone ? PanelChips : PanelList;
  const panel = Panel && <Panel />;
  const page = phone ? <NarrowSettingsProvider>{panel}</NarrowSettingsProvider> : panel;
  return (
    <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
      <SettingsOfflineStrip gutter={phone ? 16 : 24} />
      {open?.fillsStage ? (
        <View style={styles.parts}>{page}</View>
      ) : (
        <View style={[styles.parts, !phone && styles.wide]}>
          <List panels={panels} openId={open?.id} onOpen={chooseSettingsPanel} />
          <KeyboardScrollView
            key={open?.id}
            style={styles.scroll}
            contentContainerStyle={phone ? styles.phonePage : styles.page}
          >
            {page}
          </KeyboardScrollView>
        </View>
      )}
      <SectionSaveBar />
      <View pointerEvents="none" style={[styles.saves, phone && styles.centred]}>
        <SaveStatusChip
          labels={{
            saving: t('settings.save.saving'),
            saved: t('settings.status.saved'),
            queued: t('settings.status.queued'),
            failed: t('settings.status.failed'),
          }}
        />
      </View>
    </View>
  );
}

interface ListProps {
  panels: readonly SettingsPanel[];
  openId: string | undefined;
  onOpen: (id: SettingsPanel['id']) => void;
}

function PanelList({ panels, openId, onOpen }: ListProps) {
  const t = useT();
  return (
    <ScrollView style={styles.list} contentContainerStyle={styles.entries}>
      {panels.map(({ id, labelKey, icon }) => (
        <PanelEntry
          key={id}
          label={t(labelKey)}
          icon={icon}
          open={id === openId}
          onPress={() => onOpen(id)}
        />
      ))}
    </ScrollView>
  );
}

function PanelChips({ panels, openId, onOpen }: ListProps) {
  const t = useT();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.chips}
      contentContainerStyle={styles.chipRow}
    >
      {panels.map(({ id, labelKey }) => (
        <FilterChip key={id} label={t(labelKey)} active={id === openId} onPress={() => onOpen(id)} />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  tray: {
    flex: 1,
    minHeight: 0,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
    overflow: 'hidden',
  },
  parts: { flex: 1, minHeight: 0 },
  wide: { flexDirection: 'row' },
  list: { flexGrow: 0, flexShrink: 0, width: 232 },
  entries: { paddingVertical: 24, paddingLeft: 16, gap: 4 },
  chips: { flexGrow: 0, flexShrink: 0 },
  chipRow: { paddingHorizontal: 16, paddingTop: 16, paddingBottom: 4, gap: 8 },
  scroll: { flex: 1 },
  page: { padding: 24, width: '100%', maxWidth: 860 },
  phonePage: { padding: 16, paddingBottom: 24 },
  saves: { position: 'absolute', left: 16, right: 16, bottom: 16, alignItems: 'flex-start' },
  centred: { alignItems: 'center' },
});
