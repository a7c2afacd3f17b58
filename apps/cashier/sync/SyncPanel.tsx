import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useSaveBlocked } from './CannotSaveBanner';
import { EntryActions, EntryDetail, hasActions } from './EntryDetail';
import type { EntryFacts } from './entryFacts';
import type { EntryCard } from './syncBoard';

interface SyncPanelProps {
  /** Null until an entry is picked. */
  card: EntryCard | null;
  facts: EntryFacts | null;
  /** Only other businesses' entries are here, or one of them is picked. */
  isHeld: boolean;
  busy: boolean;
  onResend: () => void;
  onDelete: () => void;
}

/** Beside the lanes: the picked entry, with what can be done about it at its foot. */
export function SyncPanel(props: SyncPanelProps) {
  const { card, facts } = props;
  if (!card || !facts) return props.isHeld ? <HeldPanel /> : <SummaryPanel />;
  return (
    <View style={styles.panel}>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        <Text role="heading" aria-level={2} style={styles.title}>
          {facts.title}
        </Text>
        <EntryDetail card={card} facts={facts} />
      </ScrollView>
      {hasActions(card) && (
        <View style={styles.foot}>
          <EntryActions {...props} card={card} />
        </View>
      )}
    </View>
  );
}

function HeldPanel() {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={[styles.panel, styles.content]}>
      <Text role="heading" aria-level={2} style={styles.title}>
        {t('sync.lane.held')}
      </Text>
      <Text style={[styles.body, { color: theme.textSub }]}>{t('sync.panel.heldBody')}</Text>
    </View>
  );
}

function SummaryPanel() {
  const t = useT();
  const theme = useThemeOnly();
  const blocked = useSaveBlocked();
  return (
    <View style={[styles.panel, styles.middle]}>
      <I.Inbox size={28} color={theme.textMuted} />
      <Text style={styles.pick}>{t('sync.panel.pick')}</Text>
      <Text style={[styles.body, { color: theme.textMuted, textAlign: 'center' }]}>
        {t(blocked ? 'sync.panel.unsafe' : 'sync.panel.safe')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, minHeight: 0 },
  scroll: { flex: 1 },
  content: { paddingTop: 16, paddingHorizontal: 16, paddingBottom: 16, gap: 8 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  body: { fontSize: 14, lineHeight: 20 },
  foot: { flexDirection: 'row', gap: 8, padding: 16, paddingTop: 8 },
  middle: { alignItems: 'center', justifyContent: 'center', gap: 8, padding: 32 },
  pick: { fontSize: 15, lineHeight: 20, fontWeight: '600', textAlign: 'center' },
});
