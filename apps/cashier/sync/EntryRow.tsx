/*
 * Draws one outbox entry as a pressable card in a lane. The entry and its look are turned into
 * facts, and from these come the title, the amount and a second line with time, content and
 * payment methods. The lane decides whether the last error is shown as well. A press reports the
 * card's key to the parent, which holds the selection.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { useT } from '../i18n/I18nProvider';
import { fmtNum } from '../kit/format/money';
import { Press } from '../kit/Press';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { contentLine, type EntryLook, entryFacts, methodsText } from './entryFacts';
import { laneTone } from './laneTexts';
import type { LaneId } from './syncBoard';
import { syncErrorCopy } from './syncErrorCopy';
import { useEntryTime } from './useEntryTime';

interface EntryRowProps {
  entry: OutboxEntry;
  cardKey: string;
  lane: LaneId;
  /**
   * Handed on to entryFacts together with the entry; the row reads nothing from it directly.
   */
  look: EntryLook;
  selected: boolean;
  /** The amount stands below, where the lane is too narrow for one line. */
  stacked: boolean;
  /**
   * Gets the key as an argument, so the parent can pass one and the same function to all rows. A
   * new closure for each row would make memo render them all again.
   */
  onPress: (cardKey: string) => void;
}

/** One entry: what it was, how much, and, where a person has to act, why it is still here. */
export const EntryRow = memo(function EntryRow(props: EntryRowProps) {
  const { entry, lane, stacked } = props;
  const t = useT();
  const theme = useThemeOnly();
  const timeOf = useEntryTime();
  const facts = entryFacts(entry, props.look, t);
  // Parts may be missing: without a creation time the first one is false. Falsy parts are filtered
  // out before joining, so no separator is left dangling.
  const about = [
    facts.createdAtMs !== null && timeOf(facts.createdAtMs),
    contentLine(facts, t),
    methodsText(facts, t),
  ];
  // In the other lanes an earlier error may still be on the entry, but it is kept out of the row
  // because nobody has to act on it there.
  const needsLook = lane === 'rejected' || lane === 'stale';
  // Built once and placed either in the head or below it, depending on stacked. It is false when
  // there is no amount, which renders nothing; an amount of 0 is shown.
  const amount = facts.amountMinor !== null && (
    <Text style={styles.amount}>
      <MutedText style={styles.symbol}>{'Rp '}</MutedText>
      {fmtNum(facts.amountMinor)}
    </Text>
  );
  return (
    <Press
      selected={props.selected}
      onPress={() => props.onPress(props.cardKey)}
      style={[
        styles.card,
        { backgroundColor: theme.surface, boxShadow: theme.liftShadow },
        { borderColor: props.selected ? theme.chosen : theme.surface },
      ]}
    >
      <View style={styles.head}>
        <Text numberOfLines={2} style={styles.title}>
          {facts.title}
        </Text>
        {!stacked && amount}
      </View>
      {stacked && amount}
      <MutedText numberOfLines={2} style={styles.second}>
        {about.filter(Boolean).join(' · ')}
      </MutedText>
      {needsLook && entry.lastError && (
        <Text numberOfLines={2} style={[styles.reason, { color: laneTone(lane, theme) }]}>
          {syncErrorCopy(entry.lastError, t, entry.kind)}
        </Text>
      )}
    </Press>
  );
});

/**
 * The border of 2 is there in both states and merely changes colour, so selecting a card doesn't
 * shift its content.
 */
const styles = StyleSheet.create({
  card: {
    minHeight: 64,
    borderRadius: 16,
    borderWidth: 2,
    paddingVertical: 10,
    paddingHorizontal: 14,
    gap: 2,
  },
  head: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  title: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  symbol: { fontSize: 13, fontWeight: '500' },
  second: { fontSize: 13, lineHeight: 18 },
  reason: { fontSize: 13, lineHeight: 18, fontWeight: '600', marginTop: 2 },
});
