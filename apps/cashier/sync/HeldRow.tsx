/*
 * Draws one pressable card for a group of held entries, with its label on the left and their
 * number on the right. Selection lives in the parent: a press hands up the card's key, and the
 * selected prop comes back down to colour the border.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtCount } from '../kit/format/count';
import { Press } from '../kit/Press';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { heldLabel } from './laneTexts';
import type { HeldCard } from './syncBoard';

/** Another business, and how much waits for it. */
export function HeldRow(props: { card: HeldCard; selected: boolean; onPress: (cardKey: string) => void }) {
  // The card carries its count ready-made, so the entries themselves aren't needed here.
  const { card, selected } = props;
  const t = useT();
  const theme = useThemeOnly();
  return (
    <Press
      selected={selected}
      onPress={() => props.onPress(card.key)}
      style={[
        styles.card,
        { backgroundColor: theme.surface, boxShadow: theme.liftShadow },
        { borderColor: selected ? theme.chosen : theme.surface },
      ]}
    >
      <Text numberOfLines={2} style={styles.name}>
        {heldLabel(card, t)}
      </Text>
      <MutedText>{t('sync.card.countTpl', { n: fmtCount(card.count) })}</MutedText>
    </Press>
  );
}

/**
 * The name takes the width that the count leaves free. An unselected card has its border in the
 * surface colour, so its size stays the same when it is chosen.
 */
const styles = StyleSheet.create({
  card: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: 16,
    borderWidth: 2,
    paddingVertical: 8,
    paddingHorizontal: 14,
  },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
