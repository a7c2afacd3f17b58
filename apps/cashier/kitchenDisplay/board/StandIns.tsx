/*
 * Draws what stands in for cards that are no longer on the board: a dashed box for one that left,
 * and a notice that lists cancelled dishes. Both work from their props alone and keep no state. A
 * tap removes nothing here, it only calls onDismiss, and the parent decides what follows.
 */
import type { VoidedKitchenRow } from '@meradin/wire/kitchen/kitchenTickets';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import type { Leaving } from '../boardState';
import { whoLabel } from '../card/roundIdentity';
import { dishText } from './riwayatOrders';
import { identified } from './rounds';

/** Keeps the place of a card that has gone, so that the next tap hits nothing. */
export function Placeholder(props: { leaving: Leaving; height: number; onDismiss: () => void }) {
  const t = useT();
  const tokens = useKitchenTokens();
  // The reason picks the message, the height and whether the box can be tapped.
  const { round, why } = props.leaving;
  // A card that went on elsewhere shrinks to 72 whatever its height was. Otherwise the box is as
  // high as the card, but at least 72: 300 stays 300, 40 becomes 72.
  const box = [
    styles.box,
    { height: Math.max(72, why === 'elsewhere' ? 72 : props.height), borderColor: tokens.line },
  ];
  // The key is built from the reason, so a new reason needs its own text under kitchenMode.gone.
  const text = (
    <KText style={[styles.text, { color: tokens.ink2 }]}>
      {t(`kitchenMode.gone.${why}`, { who: whoLabel(t, round) })}
    </KText>
  );
  // Only the 'elsewhere' box can be dismissed by hand; the other kind has no handler, so a tap on
  // it does nothing.
  return why === 'elsewhere' ? (
    <Press onPress={props.onDismiss} style={box}>
      {text}
    </Press>
  ) : (
    <View style={box}>{text}</View>
  );
}

/** What was cancelled of a round that has left the board, or all of an order. It stays until the cook has seen it. */
export function CancelledCard(props: { rows: readonly VoidedKitchenRow[]; onDismiss: () => void }) {
  const t = useT();
  const { allergy } = useKitchenTokens();
  // Needs at least one row: the first one names the table or guest for all of them.
  const place = whoLabel(t, identified(props.rows[0]!));
  // The rest of the order waits for its guests: only the dishes are cancelled.
  const isPart = props.rows.some(({ order_stands }) => order_stands);
  // One row whose order still stands is enough to make it a part. Then the dishes, joined by
  // commas, form the headline and the place stands below; otherwise the place is the headline and
  // each dish follows struck through.
  const who = isPart ? props.rows.map(dishText).join(', ') : place;
  const ink = { color: allergy.bandText };
  return (
    <Press
      label={t('kitchenMode.card.cancelSeen', { who })}
      onPress={props.onDismiss}
      style={[styles.cancelled, { backgroundColor: allergy.band }]}
    >
      <View style={styles.head}>
        <I.Ban size={24} color={allergy.bandText} />
        <KText style={[styles.who, ink]}>{t('kitchenMode.card.cancelledOf', { who })}</KText>
      </View>
      {isPart ? (
        <KText style={[styles.place, ink]}>{place}</KText>
      ) : (
        props.rows.map((row) => (
          <KText key={row.item_id} style={[styles.dish, ink]}>
            {dishText(row)}
          </KText>
        ))
      )}
      <KText style={[styles.hint, ink]}>{t('kitchenMode.card.cancelHint')}</KText>
    </Press>
  );
}

/**
 * The headline takes the width beside the icon, so a long list of dishes wraps there.
 */
const styles = StyleSheet.create({
  box: {
    borderRadius: 16,
    borderWidth: 2,
    borderStyle: 'dashed',
    alignItems: 'center',
    justifyContent: 'center',
    padding: 12,
  },
  text: { fontSize: 17, lineHeight: 23, fontWeight: '600', textAlign: 'center' },
  cancelled: { borderRadius: 16, padding: 14, gap: 4 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 36 },
  who: { flex: 1, fontSize: 22, lineHeight: 28, fontWeight: '800' },
  dish: { fontSize: 18, lineHeight: 25, fontWeight: '600', textDecorationLine: 'line-through' },
  place: { fontSize: 18, lineHeight: 25, fontWeight: '600' },
  hint: { fontSize: 15, lineHeight: 20, fontWeight: '600', paddingTop: 4 },
});
