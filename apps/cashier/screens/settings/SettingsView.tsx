import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { NarrowSettingsProvider } from '../../kit/settings/narrowSettings';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PanelEntry } from './PanelEntry';
import { type SettingsPanel, settingsPanels } from './settingsPanels';

/** The list of what can be set, and the panel that is open. */
export function SettingsView() {
  const theme = useThemeOnly();
  const phone = useIsPhone();
  const [openId, setOpenId] = useState(settingsPanels[0]?.id);
  const open = settingsPanels.find(({ id }) => id === openId);
  const Panel = open?.component;
  const List = phone ? PanelChips : PanelList;
  const panel = Panel && <Panel />;
  return (
    <View style={[styles.tray, !phone && styles.wide, { backgroundColor: theme.frameBg }]}>
      <List openId={openId} onOpen={setOpenId} />
      <KeyboardScrollView
        key={openId}
        style={styles.scroll}
        contentContainerStyle={phone ? styles.phonePage : styles.page}
      >
        {phone ? <NarrowSettingsProvider>{panel}</NarrowSettingsProvider> : panel}
      </KeyboardScrollView>
    </View>
  );
}

interface ListProps {
  openId?: string;
  onOpen: (id: SettingsPanel['id']) => void;
}

function PanelList({ openId, onOpen }: ListProps) {
  const t = useT();
  return (
    <ScrollView style={styles.list} contentContainerStyle={styles.entries}>
      {settingsPanels.map(({ id, labelKey, icon }) => (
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

function PanelChips({ openId, onOpen }: ListProps) {
  const t = useT();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.chips}
      contentContainerStyle={styles.chipRow}
    >
      {settingsPanels.map(({ id, labelKey }) => (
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
  wide: { flexDirection: 'row' },
  list: { flexGrow: 0, flexShrink: 0, width: 232 },
  entries: { paddingVertical: 24, paddingLeft: 16, gap: 4 },
  chips: { flexGrow: 0, flexShrink: 0 },
  chipRow: { paddingHorizontal: 16, paddingTop: 16, paddingBottom: 4, gap: 8 },
  scroll: { flex: 1 },
  page: { padding: 24, width: '100%', maxWidth: 860 },
  phonePage: { padding: 16, paddingBottom: 24 },
});
