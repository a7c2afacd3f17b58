/*
 * Draws one card of the board with its title, age, facts, lines and at most one button for the
 * next step. Status and payment state come from the card, while useBillFacts works out the cart
 * and the amount due from the bill and what is being played on it. Presses run through guards that
 * ask, at that moment, whether the card and the button are still what the finger was aiming at,
 * and only then reach the handlers from the parent. The age is coloured by different limits for
 * kitchen work and for 'tersaji'.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ActiveTab } from '../api/bills/tabsView';
import { paidSoFar } from '../bills/paidSoFar';
import { useBillFacts } from '../bills/useBillFacts';
import { cartIdentity } from '../cart/cartIdentity';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { GhostButton } from '../kit/controls/GhostButton';
import { clockAt } from '../kit/format/clock';
import { fmtIDR } from '../kit/format/money';
import { elapsedMins, elapsedShort, stalenessFromMinutes } from '../kit/format/orderAge';
import { I } from '../kit/icons/I';
import { useIsSeen } from '../kit/modal/useIsSeen';
import { Press } from '../kit/Press';
import { Pill } from '../kit/settings/Pill';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { calledAs } from '../payment/calledAs';
import { usePlayingOnBill } from '../rental/bill/playing';
import { useCan } from '../session/permissions/useCan';
import { ADVANCE, advanceableLineIds, type BoardCard, isHeldBack, isPaid } from './boardCards';
import { CardLines } from './CardLines';
import { PlayingPills } from './PlayingPills';
import { useStatusColour } from './useStatusColour';

const MOST_LINES = 8;

/**
 * Passed down unchanged from the page through the lanes or the list. onResume takes the bill and
 * not the card.
 */
export interface CardActions {
  onOpen: (card: BoardCard) => void;
  onAdvance: (card: BoardCard) => void;
  onResume: (bill: ActiveTab) => void;
}

/**
 * The card is memoised and these are compared one by one, so handlers that keep their identity
 * spare a redraw. A new `now` redraws it, which moves the age on.
 */
interface BoardCardProps extends CardActions {
  card: BoardCard;
  /** It hasn't only just come to lie under the finger. */
  isThere: (key: string) => boolean;
  /** In milliseconds. */
  now: number;
  /** Among cards that are further or less far. */
  tellsStatus?: boolean;
}

/** One round at the kitchen, or a bill that waits for its payment, with the step that comes next. */
export const BoardCardView = memo(function BoardCardView({
  card,
  now,
  tellsStatus,
  isThere,
  ...actions
}: BoardCardProps) {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const { bill, status, round } = card;
  // A cook has no till to open it in.
  const hasTill = useCan('sales.order.create');
  const playing = usePlayingOnBill(bill.id);
  // Needs the lines from usePlayingOnBill, so that hook has to be called first.
  const { cart, due } = useBillFacts(bill, playing.lines);
  const title = cartIdentity(cart, t);
  const paid = isPaid(bill);
  const colour = useStatusColour(status);
  // The button turns into the next step while the finger is still there.
  const isSeen = useIsSeen(isHeldBack(card) ? 'held' : status, true);
  // Wraps a handler so that the card is looked up when the press comes, not when it was drawn. If
  // isThere says no, the press does nothing.
  const meant = (run: () => void) => () => isThere(card.key) && run();
  // For the button, which changes its meaning with the status: a press must also pass isSeen,
  // whose key changes as the card moves on. Opening the card means the same at each step, so it
  // uses `meant` alone.
  const step = (run: () => void) => meant(() => isSeen() && run());
  // Falsy without wanted_at. With card.since at 18:00, this text stands in the head in place of
  // the age at 17:40; at 18:05 the age is shown there and this moves down among the facts.
  const fetched =
    bill.wanted_at && t('kitchen.fetchTpl', { time: clockAt(bill.wanted_at, langToLocale(lang)) });
  // “0 mnt” would only say that it is new.
  const isAhead = fetched && Date.parse(card.since) > now;
  // Parts that don't apply are falsy and get filtered out, so the separator only falls between
  // real texts. A round is named only if there are several: 1 of 1 says nothing, 1 of 2 does.
  const about = [
    tellsStatus && t(`orders.board.status.${status}`),
    cart.table ? bill.order_number : calledAs({ kitchenNumber: bill.kitchen_number }, bill.order_number, t),
    !isAhead && fetched,
    round && round.of > 1 && t('orders.board.roundTpl', round),
    paidSoFar(cart.paidToDate, cart.qrisArrived, t),
  ].filter(Boolean);
  // A card that is 'tersaji' or held back offers payment, but only to somebody who may create
  // orders; other cards offer the next step if they have lines to advance. So a card may have no
  // button at all. CardLines is told to name a line's state where it differs from the one the next
  // step starts from. The test for 'tersaji' has to come first there, because it keeps ADVANCE
  // from being looked up for that status.
  return (
    <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
      <Press
        label={t('orders.board.openTpl', { title })}
        onPress={meant(() => actions.onOpen(card))}
        style={styles.body}
      >
        <View style={styles.head}>
          <Text numberOfLines={2} style={styles.title}>
            {title}
          </Text>
          {isAhead ? (
            <Text style={[styles.facts, styles.fetched]}>{fetched}</Text>
          ) : (
            <Age card={card} now={now} />
          )}
        </View>
        {(about.length > 0 || paid || playing.sessions.length > 0) && (
          <View style={styles.about}>
            {about.length > 0 && (
              <View style={styles.told}>
                {tellsStatus && <View style={[styles.dot, { backgroundColor: colour }]} />}
                <MutedText style={[styles.facts, styles.words]}>{about.join(' · ')}</MutedText>
              </View>
            )}
            <PlayingPills {...playing} />
            {paid && <Pill tone="success">{t('orders.board.paid')}</Pill>}
          </View>
        )}
        <CardLines
          lines={card.lines}
          tellsState={(state) => status !== 'tersaji' && state !== ADVANCE[status].from}
          most={MOST_LINES}
        />
      </Press>
      {status === 'tersaji' || isHeldBack(card)
        ? hasTill && (
            <GhostButton
              onPress={step(() => actions.onResume(bill))}
              accessibilityLabel={t('orders.board.resumeTpl', { title, amount: fmtIDR(due) })}
            >
              {t('orders.board.payTpl', { amount: fmtIDR(due) })}
            </GhostButton>
          )
        : advanceableLineIds(card).length > 0 && (
            <GhostButton
              onPress={step(() => actions.onAdvance(card))}
              accessibilityLabel={`${title}: ${t(`orders.board.advance.${status}`)}`}
            >
              {t(`orders.board.advance.${status}`)}
            </GhostButton>
          )}
    </View>
  );
});

/**
 * The two limits are compared differently: 30 minutes are already late, while 60 are not yet too
 * late and 61 are.
 */
const LATE_MIN = 30;
const TOO_LATE_MIN = 60;

/** Food that takes long and guests who sit long are different things. */
function Age({ card, now }: { card: BoardCard; now: number }) {
  const t = useT();
  const theme = useThemeOnly();
  const minutes = elapsedMins(card.since, now);
  const staleness = stalenessFromMinutes(minutes);
  // Only 'tersaji' goes by the staleness; the other states use the limits above. At 29 minutes a
  // card in the kitchen is muted and has no clock, at 45 it is gold with a clock, at 61 rose.
  const [isLate, isTooLate] =
    card.status === 'tersaji'
      ? [staleness !== 'fresh', staleness === 'abandoned']
      : [minutes >= LATE_MIN, minutes > TOO_LATE_MIN];
  // Too late is asked first, since such a card counts as late as well and would otherwise stay
  // gold.
  const color = isTooLate ? theme.tonesRose.fg : isLate ? theme.tonesGold.fg : theme.textMuted;
  return (
    <View style={styles.age}>
      {isLate && <I.Clock size={14} color={color} strokeWidth={2.1} />}
      <Text style={[styles.facts, { color }]}>{elapsedShort(minutes, t)}</Text>
    </View>
  );
}

/**
 * Some of these numbers depend on each other. The facts sit 2 below the head, as the gap of 8 is
 * cut by the margin of -6. The dot's centre is at 5 + 4 = 9, half the line height of 18 beside it.
 * The head's right side keeps to 20, the line height of the title.
 */
const styles = StyleSheet.create({
  card: { flex: 1, gap: 12, padding: 14, borderRadius: 16 },
  body: { flexGrow: 1, gap: 8 },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  title: { flex: 1, fontSize: 16, lineHeight: 20, fontWeight: '700' },
  fetched: { lineHeight: 20 },
  age: { flexDirection: 'row', alignItems: 'center', gap: 4, minHeight: 20 },
  about: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8, marginTop: -6 },
  told: { flexDirection: 'row', maxWidth: '100%', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4, marginTop: 5 },
  words: { flexShrink: 1 },
  facts: { fontSize: 13, lineHeight: 18, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
