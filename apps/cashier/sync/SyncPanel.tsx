/*
 * Draws the column beside the lanes: the detail of a card, or a centred prompt when there is none
 * to show. The detail arrives ready made, so nothing is looked up or decided about the card here.
 * Title and body scroll together, while the actions stay in place below them.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useSaveBlocked } from './CannotSaveBanner';
import type { CardDetail } from './cardDetail';

/** Beside the lanes: what was picked, with what can be done about it at its foot. */
export const SyncPanel = (props: CardDetail) => (
  <View style={styles.panel}>
    <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
      <Text role="heading" aria-level={2} style={styles.title}>
        {props.title}
      </Text>
      {props.body}
    </ScrollView>
    {props.actions && <View style={styles.foot}>{props.actions}</View>}
  </View>
);

/** Until something is picked. */
export function NothingPicked() {
  const t = useT();
  const theme = useThemeOnly();
  // While saving is blocked, the prompt must not tell people that their records are safe, so the
  // text is chosen at each render.
  const blocked = useSaveBlocked();
  return (
    <View style={[styles.panel, styles.middle]}>
      <I.Inbox size={28} color={theme.textMuted} />
      <Text style={styles.pick}>{t('sync.panel.pick')}</Text>
      <MutedText style={styles.safe}>{t(blocked ? 'sync.panel.unsafe' : 'sync.panel.safe')}</MutedText>
    </View>
  );
}

/**
 * The zero minHeight lets the panel become shorter than its content; without it a long body could
 * push the foot off the page instead of scrolling.
 */
const styles = StyleSheet.create({
  panel: { flex: 1, minHeight: 0 },
  scroll: { flex: 1 },
  content: { padding: 16, gap: 8 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  foot: { flexDirection: 'row', gap: 8, padding: 16, paddingTop: 8 },
  middle: { alignItems: 'center', justifyContent: 'center', gap: 8, padding: 32 },
  pick: { fontSize: 15, lineHeight: 20, fontWeight: '600', textAlign: 'center' },
  safe: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
