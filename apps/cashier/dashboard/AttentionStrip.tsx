/*
 * Shows every item as a coloured chip, pressable where leadTo gives it somewhere to go. The chips
 * are built once and then either returned as they are, wrapping over several lines, or put into a
 * sideways scroller on a narrow screen. With no items, one green line takes their place.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { AttentionItem } from './attentionItems';

interface AttentionStripProps {
  items: readonly AttentionItem[];
  /** In one line that scrolls, so that a bad day doesn't push its figures off the screen. */
  isNarrow: boolean;
  /** Undefined where nothing can be done about it from here. */
  leadTo: (place: AttentionItem['view']) => (() => void) | undefined;
}

/** What needs somebody now; each leads to where it is dealt with. */
export function AttentionStrip({ items, isNarrow, leadTo }: AttentionStripProps) {
  const t = useT();
  const theme = useThemeOnly();
  // Keeps the testID of the group, so the strip is found under the same name whether or not it has
  // items.
  if (items.length === 0) {
    return (
      <View testID="dasbor-attention" style={styles.fine}>
        <I.Check size={18} strokeWidth={2.4} color={theme.tonesGreen.fg} />
        <Text style={[styles.text, { color: theme.tonesGreen.fg }]}>{t('dasbor.attn.allOk')}</Text>
      </View>
    );
  }
  // Wrapping is only for the wide layout; inside the scroller the chips have to stay in one row.
  const chips = (
    <View
      testID="dasbor-attention"
      role="group"
      aria-label={t('dasbor.attn.title')}
      style={[styles.chips, !isNarrow && styles.wraps]}
    >
      {items.map((item) => {
        // One tone gives both the fill and the ink, so the dot, text and chevron match their chip.
        const tone = item.tone === 'danger' ? theme.tonesRose : theme.tonesGold;
        // Called while rendering, so leadTo should only look up the way; going there belongs in
        // the function it returns.
        const onPress = leadTo(item.view);
        const chip = [styles.chip, { backgroundColor: tone.bg }];
        const content = (
          <>
            <View style={[styles.dot, { backgroundColor: tone.fg }]} />
            <Text style={[styles.text, { color: tone.fg }]}>{item.text}</Text>
            {onPress && <I.Chevron size={16} color={tone.fg} />}
          </>
        );
        const testID = `dasbor-attention-${item.key}`;
        // A chip with nowhere to go is a plain View, so it isn't announced or focused as a button.
        // The key is on both branches because either may be the list's child.
        return onPress ? (
          <Press key={item.key} testID={testID} label={item.text} onPress={onPress} style={chip}>
            {content}
          </Press>
        ) : (
          <View key={item.key} testID={testID} style={chip}>
            {content}
          </View>
        );
      })}
    </View>
  );
  if (!isNarrow) return chips;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.line}
      contentContainerStyle={styles.inLine}
    >
      {chips}
    </ScrollView>
  );
}

/**
 * The margin of -12 and the padding of 12 cancel out at rest: the first chip lines up with the
 * page, yet the row scrolls right up to the edge. flexGrow 0 is needed because a ScrollView
 * otherwise grows to fill the free height.
 */
const styles = StyleSheet.create({
  chips: { flexDirection: 'row', gap: 8 },
  wraps: { flexWrap: 'wrap' },
  // To the edges of the screen, where the next one peeks in.
  line: { flexGrow: 0, marginHorizontal: -12 },
  inLine: { paddingHorizontal: 12 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 44,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  fine: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44, paddingHorizontal: 4 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  text: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
