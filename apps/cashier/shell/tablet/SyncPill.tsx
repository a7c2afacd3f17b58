/*
 * Draws the state of the sync as a pill with an icon, a text and a count, all taken from the view
 * it is handed. The tone picks the colours, but the kind 'dot' overrides them with muted ink. The
 * label is translated with a mark in place of the number and then split, so that the count gets a
 * text of its own and stays whole while the words around it shrink.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { COUNT_MARK, splitCountLabel } from '../sync/splitCountLabel';
import type { SyncPillView } from '../sync/syncView';
import { SYNC_PILL_METRICS } from './barMetrics';

/** Calm and without a fill while all is sent. */
export function SyncPill(props: { view: SyncPillView; compact: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { kind, tone, action, ...view } = props.view;
  const { bg, fg } = { rose: theme.tonesRose, gold: theme.tonesGold, green: theme.tonesGreen }[tone];
  const calm = kind === 'dot';
  const ink = calm ? theme.textMuted : fg;
  // A view without a number falls back to 0, which shows only if the label has a place for a
  // count.
  const n = view.labelVars?.n ?? 0;
  const label = splitCountLabel(t(view.labelKey, { n: COUNT_MARK }));
  const text = [styles.text, { color: ink }, !calm && styles.strong];
  // Calm is tested first, so a dot shows the checked cloud whatever its tone.
  const Icon = calm || tone === 'green' ? I.CloudCheck : tone === 'rose' ? I.AlertTri : I.Cloud;
  return (
    <Press
      label={t(view.a11yKey, view.a11yVars)}
      busy={action === 'none'}
      onPress={props.onPress}
      style={[styles.pill, !calm && { backgroundColor: bg }]}
    >
      <View>
        <Icon size={SYNC_PILL_METRICS.icon} color={ink} />
      </View>
      {!props.compact && (
        <View style={styles.label}>
          {label.before !== '' && (
            <Text numberOfLines={1} style={[text, styles.words]}>
              {label.before}
            </Text>
          )}
          {label.hasCount && <Text style={text}>{label.count(fmtCount(n))}</Text>}
          {label.after !== '' && (
            <Text numberOfLines={1} style={[text, styles.words]}>
              {label.after}
            </Text>
          )}
        </View>
      )}
    </Press>
  );
}

/**
 * Compact, the padding and the icon make 13 + 16 + 13 = 42, and minWidth raises that to 44. With
 * text the pill grows to 42 + 6 + 150 = 198 at most, the cap that bar.test.ts expects of
 * syncPillWidth.
 */
const { border, fontSize, gap, padX, textMax } = SYNC_PILL_METRICS;

const styles = StyleSheet.create({
  pill: {
    height: 44,
    minWidth: 44,
    borderRadius: 14,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap,
    paddingHorizontal: padX + border,
  },
  label: { flexDirection: 'row', maxWidth: textMax },
  text: { fontSize, lineHeight: 18 },
  words: { flexShrink: 1 },
  strong: { fontWeight: '600' },
});
