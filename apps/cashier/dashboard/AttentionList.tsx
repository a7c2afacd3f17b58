/*
 * Lays out the items by their order: the first in full through First, the rest as short rows
 * through Row, and a green line when there are none. For each item leadTo is asked once per
 * render, and its answer decides whether that item can be pressed. Both kinds take their ink from
 * useInk.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Rupiah } from '../kit/text/Rupiah';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { SumRow } from '../reports/cards/SumRow';
import type { AttentionItem, Place } from './attentionItems';

interface AttentionListProps {
  /**
   * The order counts: whatever stands first gets the large form with its sums and button. Nothing
   * is sorted here.
   */
  items: readonly AttentionItem[];
  /** Undefined where nothing can be done about it from here. */
  leadTo: (place: Place) => (() => void) | undefined;
}

/** What needs somebody now: the first with all that there is to know, the others a line each. */
export function AttentionList({ items, leadTo }: AttentionListProps) {
  const t = useT();
  const theme = useThemeOnly();
  // An empty list leaves first undefined, which the check below takes for all being well.
  const [first, ...others] = items;
  if (!first) {
    return (
      <View style={styles.fine}>
        <I.Check size={18} strokeWidth={2.4} color={theme.tonesGreen.fg} />
        <Text style={[styles.about, { color: theme.tonesGreen.fg }]}>{t('dasbor.attn.allOk')}</Text>
      </View>
    );
  }
  // isNext starts at the second row, so rules are drawn only between rows: of four items, the
  // first is large, the next has no rule and the last two have one each.
  return (
    <View style={styles.list}>
      <First item={first} onOpen={leadTo(first.place)} />
      <View>
        {others.map((item, index) => (
          <Row key={item.key} item={item} isNext={index > 0} onOpen={leadTo(item.place)} />
        ))}
      </View>
    </View>
  );
}

/**
 * Reads the theme through a hook, so call it at the top of a component and not inside a loop or
 * condition. Any tone other than 'danger' is gold.
 */
const useInk = ({ tone }: AttentionItem) => {
  const { tonesRose, tonesGold } = useThemeOnly();
  return tone === 'danger' ? tonesRose.fg : tonesGold.fg;
};

/**
 * Tests amount against undefined, so an amount of 0 is still shown. The labels in sums serve as
 * React keys and must differ within an item.
 */
function First({ item, onOpen }: { item: AttentionItem; onOpen: (() => void) | undefined }) {
  const ink = useInk(item);
  return (
    <View testID={`dasbor-attention-${item.key}`} style={styles.first}>
      <View>
        <View style={styles.heading}>
          <Text style={styles.loud}>{item.title}</Text>
          {item.amount !== undefined && <Rupiah amount={item.amount} style={styles.loud} />}
        </View>
        {item.about !== '' && <Text style={[styles.about, { color: ink }]}>{item.about}</Text>}
      </View>
      {item.sums && (
        <View>
          {item.sums.map(([label, amount]) => (
            <SumRow key={label} label={label} amount={amount} />
          ))}
        </View>
      )}
      {onOpen && <PrimaryCta label={item.action} onPress={onOpen} />}
    </View>
  );
}

/**
 * Leaves out the item's sums and the wording of its action, and cuts about to two lines; the whole
 * row is the button. Without onOpen it is disabled and has no chevron, so it doesn't look as if it
 * led somewhere. The testID is built as in First, so an item is found by its key wherever it
 * stands.
 */
function Row(props: { item: AttentionItem; isNext: boolean; onOpen: (() => void) | undefined }) {
  const { item, onOpen } = props;
  const theme = useThemeOnly();
  const ink = useInk(item);
  return (
    <Press
      testID={`dasbor-attention-${item.key}`}
      disabled={!onOpen}
      onPress={onOpen}
      style={[styles.row, props.isNext && [styles.next, { borderTopColor: theme.rowRule }]]}
    >
      <View style={styles.texts}>
        <View style={styles.heading}>
          <Text style={styles.title}>{item.title}</Text>
          {item.amount !== undefined && <Rupiah amount={item.amount} style={styles.title} />}
        </View>
        {item.about !== '' && (
          <Text numberOfLines={2} style={[styles.about, { color: ink }]}>
            {item.about}
          </Text>
        )}
      </View>
      {onOpen && <I.Chevron size={20} color={theme.textMuted} />}
    </Press>
  );
}

/**
 * texts takes the width left beside the chevron, and minWidth 0 lets it shrink so that long words
 * don't push the chevron out. heading wraps, so an amount that doesn't fit drops below its title.
 */
const styles = StyleSheet.create({
  list: { gap: 12 },
  fine: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44 },
  first: { gap: 12 },
  heading: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 6 },
  loud: { fontSize: 20, lineHeight: 28, fontWeight: '700', fontVariant: ['tabular-nums'] },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 64, paddingVertical: 10 },
  next: { borderTopWidth: 1 },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 15, lineHeight: 21, fontWeight: '700', fontVariant: ['tabular-nums'] },
  about: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
