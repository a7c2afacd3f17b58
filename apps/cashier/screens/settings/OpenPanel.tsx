import { useEffectEvent, useLayoutEffect, useMemo, useRef } from 'react';
import { type ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { NarrowSettingsProvider } from '../../kit/settings/narrowSettings';
import { setSubPage } from '../../kit/settings/subPage';
import { Text } from '../../kit/text/Text';
import { CONTENT_MAX } from '../../kit/theme/spacing';
import { leaveView } from '../../shell/currentView';
import { chooseSettingsPanel } from '../../shell/settingsPanel';
import { TabletUpdateAboutRow } from '../../shell/update/TabletUpdateAboutRow';
import { SETTINGS_LIST_WIDTH } from './PanelList';
import { MarkedSettings } from './search/MarkedSettings';
import type { SettingsPanel } from './settingsPanels';

/** From here on there is room for rows with their control at the end. */
const ROOMY_FROM = 1000;
const PAGE_MAX = CONTENT_MAX - SETTINGS_LIST_WIDTH;

/** The panel that is open, beside the list or in its place. It stays the same while a tablet is turned. */
export function OpenPanel({ panel, isAlone }: { panel: SettingsPanel; isAlone: boolean }) {
  const t = useT();
  const isPhone = useIsPhone();
  const isNarrow = useWindowDimensions().width < ROOMY_FROM;
  const title = t(panel.labelKey);
  const goBack = useEffectEvent(() => (isAlone ? chooseSettingsPanel('') : leaveView()));
  // Before the panel's own effects: one that has pages of its own names them itself.
  useLayoutEffect(() => {
    setSubPage({ view: 'pengaturan', title, onBack: () => goBack() });
    return () => setSubPage(null);
  }, [title]);
  const scroll = useRef<ScrollView>(null);
  const Panel = panel.component;
  // What is typed into the search doesn't draw the open page anew.
  const page = useMemo(() => <Panel />, [Panel]);
  return (
    <NarrowSettingsProvider when={isNarrow}>
      <View style={styles.fill}>
        {/* A small tablet's top bar leads to the views and not back. */}
        {isAlone && !isPhone && !panel.fillsStage && (
          <Press label={t('common.back')} onPress={() => chooseSettingsPanel('')} style={styles.head}>
            <I.ArrowL />
            <Text role="heading" style={styles.title}>
              {title}
            </Text>
          </Press>
        )}
        {panel.fillsStage ? (
          page
        ) : (
          <KeyboardScrollView
            ref={scroll}
            style={styles.fill}
            contentContainerStyle={isAlone ? styles.narrowPage : styles.page}
          >
            {!isAlone && <TabletUpdateAboutRow />}
            <MarkedSettings scroll={scroll}>{page}</MarkedSettings>
          </KeyboardScrollView>
        )}
      </View>
    </NarrowSettingsProvider>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, minHeight: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 56, paddingHorizontal: 20 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  narrowPage: { padding: 16, paddingBottom: 24 },
  page: {
    gap: 16,
    paddingVertical: 24,
    paddingLeft: 24,
    paddingRight: 16,
    width: '100%',
    maxWidth: PAGE_MAX,
  },
});
