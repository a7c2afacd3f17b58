/*
 * Shows the rounds at the pass as a row of chips that scrolls sideways, with an optional button
 * for cards below the screen. A tap on a chip goes straight to the serve callback. A long press
 * only stores the chip in local state, which opens a sheet, and the button of that sheet calls the
 * recall callback. The strip moves no round itself: chips, counts and the current time come from
 * the parent, and the parent acts on the callbacks.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Press } from '../../kit/Press';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import { roundIdentity, whoLabel } from '../card/roundIdentity';
import { fmtAge, passChipView } from './boardModel';
import type { PassChip } from './rounds';

/** What waits to be brought out: a tap serves it, a long press takes it back to the stove. */
export function KitchenPassStrip(props: {
  /**
   * Drawn in the order given. An empty list still leaves a strip as long as below is set.
   */
  chips: readonly PassChip[];
  /**
   * There is no timer in here: the minutes on the chips move on only when the parent renders with
   * a new value.
   */
  now: number;
  /**
   * Drops the title and shortens the button: 7 cards below read "+7", and only the colour still
   * tells fresh or late ones.
   */
  narrow: boolean;
  /** Cards that begin below the screen, and rounds that have none. `isOld`: only of the latter are any left. */
  below: { count: number; fresh: number; late: number; isOld: boolean } | null;
  /**
   * Runs at the tap itself, with no question asked first.
   */
  onServe: (chip: PassChip) => void;
  /**
   * Runs only after the sheet has been confirmed, never from the long press alone.
   */
  onRecall: (chip: PassChip) => void;
  onShowBelow: () => void;
}) {
  const t = useT();
  const tokens = useKitchenTokens();
  // The chip that the open sheet asks about, null while no sheet is open. The chip itself is kept,
  // so the question stays about the same round when the list changes meanwhile.
  const [held, setHeld] = useState<PassChip | null>(null);
  const { chips, below } = props;
  // Must stay behind the hooks: React needs the same hooks in the same order at every render.
  if (chips.length === 0 && !below) return null;
  // Fresh goes before late: with fresh 1 and late 3 the button takes the arrival tone. A count of
  // 0 is falsy and falls through to the next case.
  const belowTone = below?.fresh
    ? tokens.arrival
    : below?.late
      ? tokens.timer.late
      : { fg: tokens.ink, bg: tokens.raised };
  // Here isOld comes between fresh and late. Without it, count 5 and late 2 give the text for 5
  // more, a dot, and the text for 2 late. The fallback to 0 only satisfies the types, since the
  // button is not drawn while below is null.
  const belowText = below?.fresh
    ? t('kitchenMode.overflow.fresh', { n: below.fresh })
    : below?.isOld
      ? t('kitchenMode.overflow.old', { n: below.count })
      : [
          t('kitchenMode.overflow.more', { n: below?.count ?? 0 }),
          ...(below?.late ? [t('kitchenMode.head.late', { n: below.late })] : []),
        ].join(' · ');
  // The scroll view is drawn even without chips: it takes up the free width and so keeps the
  // button at the far end.
  return (
    <View style={[styles.strip, { backgroundColor: tokens.surface }]}>
      {chips.length > 0 && (
        <View style={styles.title}>
          {!props.narrow && (
            <KText role="heading" style={[styles.titleText, { color: tokens.siap.fg }]}>
              {t('kitchenMode.pass.title')}
            </KText>
          )}
          <View style={[styles.count, { backgroundColor: tokens.siapStrong.bg }]}>
            <KText style={[styles.countText, { color: tokens.siapStrong.fg }]}>{chips.length}</KText>
          </View>
        </View>
      )}
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.scroll}
        contentContainerStyle={styles.chips}
      >
        {chips.map((chip) => (
          <Chip
            key={chip.key}
            chip={chip}
            now={props.now}
            onPress={() => props.onServe(chip)}
            onHold={() => setHeld(chip)}
          />
        ))}
      </ScrollView>
      {below && (
        <Press onPress={props.onShowBelow} style={[styles.below, { backgroundColor: belowTone.bg }]}>
          <KText style={[styles.belowText, { color: belowTone.fg }]}>
            {props.narrow ? `+${below.count}` : belowText}
          </KText>
          <I.ChevronD size={20} color={belowTone.fg} />
        </Press>
      )}
      {held && (
        <ButtonSheet
          title={whoLabel(t, held)}
          width={400}
          onClose={() => setHeld(null)}
          beside={<GhostButton onPress={() => setHeld(null)}>{t('common.cancel')}</GhostButton>}
          label={t('kitchenMode.pass.recall')}
          buttonIcon={I.RotateCcw}
          onPress={() => {
            // Closes the sheet first. The next line still has the chip, because held is a constant
            // of this render and the new state shows only in the next one.
            setHeld(null);
            props.onRecall(held);
          }}
        >
          <KText style={styles.question}>{t('kitchenMode.pass.recallBody')}</KText>
        </ButtonSheet>
      )}
    </View>
  );
}

/**
 * How long a finger must rest on a chip, in milliseconds, before it counts as a hold and opens the
 * sheet.
 */
const HOLD_MS = 600;

/**
 * The whole chip is one press target; the check mark and the word beside it have no handler of
 * their own. A partial chip can be served like a full one and only looks quieter.
 */
function Chip(props: { chip: PassChip; now: number; onPress: () => void; onHold: () => void }) {
  const t = useT();
  const tokens = useKitchenTokens();
  const { chip } = props;
  // With 1 of 3 dishes ready and the other two at different stations, waiting names one station
  // and more is 1.
  const { partial, minutes, waiting, more } = passChipView(chip, props.now);
  // The kind decides what surrounds the big text: 'table' puts a word before it, 'number' adds
  // platform and customer name to the line below.
  const { kind, big } = roundIdentity(chip);
  // The space at the end parts the word from the big text, which follows in the same text element.
  const tableWord = `${t('kitchenMode.card.tableWord')} `;
  const ink = partial ? tokens.ink2 : tokens.siap.fg;
  // A partial chip reads like "1 of 3" and names the station it waits for, or the main kitchen if
  // that name is empty. A full one gives its number of items, and its age only from the first
  // minute on.
  const facts = partial
    ? [
        t('kitchenMode.pass.part', { k: chip.readyCount, n: chip.totalCount }),
        t('kitchenMode.pass.waits', { station: waiting || t('kitchenMode.station.main') }) +
          (more ? ` +${more}` : ''),
      ]
    : [t('kitchenMode.pass.items', { n: chip.readyCount }), ...(minutes > 0 ? [fmtAge(minutes, t)] : [])];
  // Platform, customer name or other facts may be empty, so they are filtered before joining;
  // otherwise separators would stand next to nothing.
  return (
    <Press
      label={t('kitchenMode.pass.serveOf', { who: whoLabel(t, chip) })}
      onPress={props.onPress}
      onLongPress={props.onHold}
      delayLongPress={HOLD_MS}
      style={[
        styles.chip,
        partial
          ? { backgroundColor: tokens.raised, borderColor: tokens.raised }
          : { backgroundColor: tokens.siap.bg, borderColor: tokens.siap.border },
      ]}
    >
      <View>
        <KText style={[styles.who, { color: tokens.ink }]}>
          {kind === 'table' && <KText style={[styles.word, { color: tokens.ink2 }]}>{tableWord}</KText>}
          {big}
        </KText>
        <KText style={[styles.facts, { color: tokens.ink2 }]}>
          {[...(kind === 'number' ? [chip.platform, chip.customerName] : []), ...facts]
            .filter(Boolean)
            .join(' · ')}
        </KText>
      </View>
      <View style={styles.go}>
        <I.Check size={18} color={ink} strokeWidth={2.4} />
        <KText style={[styles.goText, { color: ink }]}>{t('kitchenMode.pass.serve')}</KText>
      </View>
    </Press>
  );
}

/**
 * The strip's 96 hold a chip of 72 with 12 above and below, so a change to one height needs a look
 * at the other. The count badge is a circle at its least width and widens for longer numbers.
 */
const styles = StyleSheet.create({
  strip: { height: 96, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 18 },
  title: { flexDirection: 'row', alignItems: 'center', gap: 10, marginRight: 4 },
  titleText: { fontSize: 17, lineHeight: 22, fontWeight: '700' },
  count: { minWidth: 28, height: 28, borderRadius: 14, paddingHorizontal: 8, justifyContent: 'center' },
  countText: { fontSize: 16, lineHeight: 22, fontWeight: '800', textAlign: 'center' },
  scroll: { flex: 1 },
  chips: { gap: 12, alignItems: 'center' },
  chip: {
    height: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 22,
    borderRadius: 14,
    borderWidth: 1.5,
    paddingHorizontal: 16,
  },
  who: { fontSize: 22, lineHeight: 27, fontWeight: '800', fontVariant: ['tabular-nums'] },
  word: { fontSize: 15, fontWeight: '600' },
  facts: { fontSize: 15, lineHeight: 20, fontWeight: '500', fontVariant: ['tabular-nums'] },
  go: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  goText: { fontSize: 17, lineHeight: 22, fontWeight: '700' },
  below: {
    height: 48,
    borderRadius: 24,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 18,
  },
  belowText: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  question: { fontSize: 16, lineHeight: 24 },
});
