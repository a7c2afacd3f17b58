/*
 * Draws one kitchen round as a card with a coloured head, a row for each dish and one large
 * button. It keeps no state: the card and the time come in as props, and each touch goes out
 * through onMove as line ids with the state they should get. A row moves only its own line, while
 * the button moves the lines that lag behind the card's next step. The card changes when the
 * parent passes a new one.
 */
import type { KitchenState } from '@meradin/wire/bills/bills';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { elapsedMins, elapsedShort } from '../kit/format/orderAge';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { KitchenCard, KitchenLine } from './kitchenCards';

/** From these minutes on guests begin to ask. */
const LATE = [10, 20] as const;

/** One round: read from two metres away, and touched with wet hands. */
export function KitchenCardView(props: {
  card: KitchenCard;
  now: number;
  /**
   * Called with one id from a row and with several from the button. The ids share one target
   * state.
   */
  onMove: (lineIds: string[], state: KitchenState) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { card, onMove } = props;
  const minutes = elapsedMins(card.sentAt, props.now);
  // The later limit is tested first. A round of 9 minutes is steel, one of 10 is gold and one of
  // 20 is rose; with the tests swapped, rose would never show.
  const tone = minutes >= LATE[1] ? theme.tonesRose : minutes >= LATE[0] ? theme.tonesGold : theme.tonesSteel;
  // The steps run pending, preparing, ready, served. Any state but the first two leads to served.
  const next = card.state === 'pending' ? 'preparing' : card.state === 'preparing' ? 'ready' : 'served';
  // Lines in the card's own state move on. On the way to ready, lines in other states come along
  // too, so that none stays behind: with one pending, one preparing and one ready line on a
  // preparing card, the first two move. On a pending card only the pending lines go to preparing,
  // and a line that is already ready keeps its state.
  const behind = card.lines.filter(
    ({ state }) => state === card.state || (next === 'ready' && state !== 'ready'),
  );
  return (
    <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
      <View style={[styles.head, { backgroundColor: tone.bg }]}>
        <Text numberOfLines={1} style={styles.title}>
          {card.table ? t('sellCart.tableTpl', { code: card.table }) : `#${card.orderNumber}`}
        </Text>
        <View style={styles.about}>
          <Text style={[styles.minutes, { color: tone.fg }]}>{elapsedShort(minutes, t)}</Text>
          <Text style={[styles.kind, { color: theme.textSub }]}>
            {card.fulfillment ? t(`kitchenMode.type.${card.fulfillment}`) : card.orderNumber}
          </Text>
        </View>
      </View>
      <View style={styles.lines}>
        {card.lines.map((line) => (
          <Line
            key={line.id}
            line={line}
            onPress={() => onMove([line.id], line.state === 'ready' ? 'preparing' : 'ready')}
          />
        ))}
      </View>
      <PrimaryCta
        label={t(`kitchenMode.next.${next}`)}
        onPress={() =>
          onMove(
            behind.map(({ id }) => id),
            next,
          )
        }
        style={styles.button}
      />
    </View>
  );
}

/**
 * The whole row is a checkbox for one dish. Ticking takes it straight to ready, even from pending,
 * and unticking puts it back to preparing, whatever it was before. The note sits in a coloured
 * box, rose for an allergy and gold otherwise.
 */
function Line({ line, onPress }: { line: KitchenLine; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  // This decides the tick, the fading and the struck-out name together, so the three can't
  // disagree.
  const isReady = line.state === 'ready';
  return (
    <Press
      role="checkbox"
      checked={isReady}
      label={`${line.quantity} ${line.name}`}
      onPress={onPress}
      style={[styles.line, { borderColor: theme.rowRule }, isReady && styles.done]}
    >
      <Text style={styles.quantity}>{line.quantity}</Text>
      <View style={styles.words}>
        <Text style={[styles.name, isReady && styles.struck]}>{line.name}</Text>
        {line.details.length > 0 && (
          <Text style={[styles.detail, { color: theme.textSub }]}>{line.details.join(' · ')}</Text>
        )}
        {line.note && (
          <Text
            style={[
              styles.note,
              line.allergy
                ? { backgroundColor: theme.tonesRose.bg, color: theme.tonesRose.fg }
                : { backgroundColor: theme.tonesGold.bg, color: theme.tonesGold.fg },
            ]}
          >
            {line.allergy ? t('kitchenMode.allergyTpl', { note: line.note }) : line.note}
          </Text>
        )}
      </View>
      {isReady && <I.Check size={22} color={theme.tonesGreen.fg} />}
    </Press>
  );
}

/**
 * Rows are at least 56 high to suit a wet finger, and they grow with details and notes. Colours
 * are missing here because they depend on the theme and are added while drawing.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 18, overflow: 'hidden' },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10, paddingHorizontal: 16 },
  title: { flex: 1, fontSize: 28, lineHeight: 36, fontWeight: '800' },
  about: { alignItems: 'flex-end' },
  minutes: { fontSize: 17, lineHeight: 22, fontWeight: '700' },
  kind: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  lines: { paddingHorizontal: 16 },
  line: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    borderBottomWidth: 1,
  },
  done: { opacity: 0.55 },
  quantity: { minWidth: 28, fontSize: 22, lineHeight: 28, fontWeight: '800' },
  words: { flex: 1, minWidth: 0, gap: 2 },
  name: { fontSize: 19, lineHeight: 25, fontWeight: '700' },
  struck: { textDecorationLine: 'line-through' },
  detail: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: {
    alignSelf: 'flex-start',
    marginTop: 2,
    paddingVertical: 3,
    paddingHorizontal: 8,
    borderRadius: 8,
    fontSize: 15,
    lineHeight: 20,
    fontWeight: '700',
  },
  button: { margin: 12 },
});
