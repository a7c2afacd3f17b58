/*
 * Draws one round on the kitchen board as a card: head, allergy band, tags, cancelled dishes,
 * dishes and the buttons at the foot. The card keeps no order data of its own; it derives what it
 * shows from the round and the other props, and reports taps through the callbacks. Its one
 * running measurement is the layout that `useDishesBelow` gathers through `onLayout` handlers,
 * some here and some in `RoundLines`, to count the dishes under the board's edge. A custom
 * comparison decides whether new props redraw the card, so what callers pass must keep its
 * identity while nothing has changed.
 */
import type { KitchenTicketRow, VoidedKitchenRow } from '@meradin/wire/kitchen/kitchenTickets';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import type { LineChange } from '../board/boardChanges';
import { fmtAge, type Urgency } from '../board/boardModel';
import { dishText } from '../board/riwayatOrders';
import type { BoardRound } from '../board/rounds';
import { wholeDishes } from '../board/wholeDishes';
import { BundleTitle } from './BundleTitle';
import { FulfillmentGlyph } from './FulfillmentGlyph';
import { LineRow } from './LineRow';
import { lineBlocks } from './lineBlocks';
import { roundAllergy } from './roundAllergy';
import { fetchTime, fulfillmentText, recipientText, roundIdentity, whoLabel } from './roundIdentity';
import { SiapButton } from './SiapButton';
import { REST_HEIGHT, useDishesBelow } from './useDishesBelow';

export interface RoundCardProps {
  round: BoardRound;
  /**
   * Decides three things besides the timer text: below 1 a fresh card says that it is new, and
   * from 90 on a paid round also offers the button that clears it.
   */
  ageMinute: number;
  urgency: Urgency;
  /** It is fetched later, and nobody has to begin yet. */
  isAhead: boolean;
  compact: boolean;
  /**
   * Locks the done button and changes its label and glyph; opening, dismissing and clearing stay
   * possible.
   */
  offline: boolean;
  /** A move of one of its lines is on its way. */
  waiting: boolean;
  /** Nobody has touched it since it came. */
  fresh: boolean;
  /** Another dish is looked for. */
  dim: boolean;
  /**
   * Keyed by `item_id`, with the values from before the change: the old quantity goes to the
   * dish's row, the old table code into the chip.
   */
  changes: ReadonlyMap<string, LineChange>;
  /**
   * Shown struck through as one block. A tap on it dismisses all of them at once, with every
   * `item_id` in a single call.
   */
  voided: readonly VoidedKitchenRow[];
  /**
   * Gets `round.lines`, the dishes that this card shows, and not `round.allLines`, which the round
   * holds separately.
   */
  onSiap: (round: BoardRound, lines: readonly KitchenTicketRow[]) => void;
  onOpen: (key: string) => void;
  onClear: (round: BoardRound) => void;
  onDismiss: (itemIds: readonly string[]) => void;
  /** So much of its height is in sight, when the board's edge cuts it. */
  visible: number | undefined;
  /**
   * Called with the round's key by the bar that covers the cut edge. That bar exists only while
   * `visible` is given and at least one dish lies below.
   */
  onShowRest: (key: string) => void;
}

/** So old and paid, it has been served without a tap. */
const CLEARS_FROM_MIN = 90;

export const KitchenRoundCard = memo(function KitchenRoundCard(props: RoundCardProps) {
  const t = useT();
  const tokens = useKitchenTokens();
  const { round, compact, fresh } = props;
  // "Forgotten" borrows the colours of "late", so one tone serves both the stripe and the timer.
  const tone = props.urgency === 'forgotten' ? 'late' : props.urgency;
  // Only the timer takes the arrival colours. The stripe goes on showing the urgency, even on a
  // fresh card.
  const timer = fresh ? tokens.arrival : tokens.timer[tone];
  const { kind, big, icon } = roundIdentity(round);
  const who = whoLabel(t, round);
  // The space at the end parts the word from the table code, which follows it directly in the same
  // line of text.
  const tableWord = `${t('kitchenMode.card.tableWord')} `;
  // A marked allergy comes before a guessed one: the hint band appears only when no line is
  // flagged. The flag also gives the done button its stronger look.
  const allergy = roundAllergy(round.lines);
  const isOnPaper = round.lines.some(({ on_paper }) => on_paper);
  // The first line with a move speaks for the whole round, so there is one chip however many lines
  // moved. It also takes the place of the add-on chip.
  const move = round.lines.map(({ item_id }) => props.changes.get(item_id)).find(isMove);
  // The head has a single line for the code, so longer codes get smaller type: "0042" has 4
  // characters and is set in 30, one of 8 in 26, one of 11 in 22. The table word isn't counted, as
  // it has its own size.
  const codeSize = big.length <= 6 ? 30 : big.length <= 10 ? 26 : 22;
  // Goes on the body alone, so the head and the allergy bands keep their full strength while
  // another dish is looked for.
  const dimmed = props.dim && styles.dimmed;
  // A dish counts as below when its bottom edge passes `visible` less the bar's height. With the
  // body at 60, the dishes at 0 in it, a block at 100 and a line ending at 40, the edge is at 200.
  // If 240 is visible, the limit is 240 - 48 = 192, so the dish is counted.
  const rest = useDishesBelow(props.visible);
  rest.keep(new Set(round.lines.map(({ item_id }) => item_id)));
  // Shared by the head and the dishes. The dishes are set not to take focus, since the head
  // already offers the same action with a label.
  const open = () => props.onOpen(round.key);
  // Gives way to the time of fetching when `isAhead` is set, even on a fresh card.
  const age = fresh && props.ageMinute < 1 ? t('kitchenMode.card.new') : fmtAge(props.ageMinute, t);
  return (
    <View
      role="article"
      aria-label={who}
      style={[
        styles.card,
        { backgroundColor: tokens.surface },
        fresh && { boxShadow: `0 0 0 3px ${tokens.arrival.ring}` },
      ]}
    >
      <View style={[styles.stripe, { backgroundColor: tokens.strip[tone] }]} />
      <Press label={t('kitchenMode.card.open', { who })} onPress={open} style={styles.head}>
        <KText numberOfLines={1} style={[styles.id, { color: tokens.ink, fontSize: codeSize }]}>
          {kind === 'table' && <KText style={[styles.table, { color: tokens.ink2 }]}>{tableWord}</KText>}
          {big}
        </KText>
        <View style={[styles.age, { backgroundColor: timer.bg }]}>
          <KText style={[styles.ageText, { color: timer.fg }]}>
            {props.isAhead ? fetchTime(round) : age}
          </KText>
        </View>
      </Press>
      {allergy.flagged ? (
        <Band
          bg={tokens.allergy.band}
          fg={tokens.allergy.bandText}
          text={`${t('kitchenMode.card.allergy')} ${allergy.notes.join(', ')}`}
        />
      ) : (
        allergy.hint && (
          <Band
            bg={tokens.allergyHint.bg}
            fg={tokens.allergyHint.fg}
            text={t('kitchenMode.card.allergyHint', { note: allergy.hint })}
          />
        )
      )}
      <View style={dimmed} onLayout={rest.onBody}>
        {(kind === 'number' || round.isAddOn || move || isOnPaper) && (
          <View style={styles.tags}>
            {kind === 'number' && (
              <View style={styles.tag}>
                <FulfillmentGlyph icon={icon} size={18} color={tokens.ink2} />
                <KText style={[styles.tagText, { color: tokens.ink2 }]}>{recipientText(t, round)}</KText>
              </View>
            )}
            {move ? (
              <Chip>{moveText(t, move, round)}</Chip>
            ) : (
              round.isAddOn && <Chip>{t('kitchenMode.card.addOn')}</Chip>
            )}
            {isOnPaper && <Chip>{t('kitchenMode.card.onPaper')}</Chip>}
          </View>
        )}
        {props.voided.length > 0 && (
          <Press
            label={t('kitchenMode.card.cancelSeen', { who })}
            onPress={() => props.onDismiss(props.voided.map(({ item_id }) => item_id))}
            style={[styles.cancelled, { backgroundColor: tokens.allergy.band }]}
          >
            <KText style={[styles.cancelledWord, { color: tokens.allergy.bandText }]}>
              {t('kitchenMode.card.cancelled')}
            </KText>
            {props.voided.map((row) => (
              <KText key={row.item_id} style={[styles.struck, { color: tokens.allergy.bandText }]}>
                {dishText(row)}
              </KText>
            ))}
          </Press>
        )}
        <View onLayout={rest.onDishes}>
          <Press focusable={false} onPress={open} style={styles.dishes}>
            <RoundLines lines={round.lines} compact={compact} changes={props.changes} measure={rest} />
          </Press>
        </View>
        {round.hiddenStations.length > 0 && (
          <KText style={[styles.elsewhere, { color: tokens.ink3 }]}>
            {round.hiddenStations
              .map(({ station, count }) => `+${count} ${station || t('kitchenMode.station.main')}`)
              .join(' · ')}
          </KText>
        )}
        <View style={styles.foot}>
          {round.paid && props.ageMinute >= CLEARS_FROM_MIN && (
            <Press
              label={t('kitchenMode.card.clearOf', { who })}
              onPress={() => props.onClear(round)}
              style={[styles.clear, { backgroundColor: tokens.raised }]}
            >
              <KText style={[styles.tagText, { color: tokens.ink }]}>{t('kitchenMode.card.clear')}</KText>
            </Press>
          )}
          <SiapButton
            label={t(props.offline ? 'kitchenMode.card.waitingConnection' : 'kitchenMode.card.siap')}
            accessibilityLabel={`${t('kitchenMode.card.siap')} ${who}`}
            allergy={allergy.flagged}
            offline={props.offline}
            disabled={props.offline || props.waiting}
            onPress={() => props.onSiap(round, round.lines)}
          />
        </View>
      </View>
      {rest.below > 0 && props.visible !== undefined && (
        <Press
          testID="show-rest"
          onPress={() => props.onShowRest(round.key)}
          style={[styles.rest, { top: props.visible - REST_HEIGHT, backgroundColor: tokens.ink }]}
        >
          <KText style={[styles.restText, { color: tokens.surface }]}>
            {t('kitchenMode.card.restTpl', { n: rest.below })}
          </KText>
          <I.ChevronD size={20} color={tokens.surface} />
        </Press>
      )}
    </View>
  );
}, isSameCard);

/** The dishes of a round, those of a package below its name. */
export function RoundLines(props: {
  lines: readonly KitchenTicketRow[];
  compact?: boolean;
  changes: ReadonlyMap<string, LineChange>;
  /** Where a long card is cut, it says what follows. */
  measure?: Pick<ReturnType<typeof useDishesBelow>, 'onBlock' | 'onLine'>;
}) {
  // Without it no layout handlers are attached, so the list can also be drawn where nothing is cut
  // off.
  const { measure } = props;
  const whole = wholeDishes(props.lines);
  // A single one stands in the band above.
  const isBanded = whole.filter(({ allergy }) => allergy).length === 1;
  // The first line's `item_id` names the block, both as key and in the measurements. `onBlock` and
  // `onLine` must get the same id, because a line's position is relative to its block and the two
  // are added up. With exactly one allergic dish its note is left out of the row; with two or more
  // each row keeps its own, so that it is clear whose it is.
  return lineBlocks(whole).map(({ bundle, lines }) => (
    <View
      key={lines[0]!.item_id}
      onLayout={measure && ((event) => measure.onBlock(lines[0]!.item_id, event))}
      style={styles.block}
    >
      {bundle && <BundleTitle bundle={bundle} />}
      {lines.map((line) => (
        <View
          key={line.item_id}
          onLayout={measure && ((event) => measure.onLine(line.item_id, lines[0]!.item_id, event))}
        >
          <LineRow
            line={line}
            compact={props.compact}
            noteShown={isBanded && line.allergy}
            indent={bundle !== null}
            quantityBefore={props.changes.get(line.item_id)?.quantity}
          />
        </View>
      ))}
    </View>
  ));
}

/**
 * A change of quantity alone is no move; it is shown beside the dish instead. The test is against
 * `undefined`, so a `null` value would still count as a change.
 */
const isMove = (change: LineChange | undefined): change is LineChange =>
  change !== undefined && (change.tableCode !== undefined || change.fulfillment !== undefined);

function moveText(t: ReturnType<typeof useT>, change: LineChange, round: BoardRound): string {
  // The old table is named only if nothing but the table changed. When the fulfillment changed as
  // well, that matters more, and the text names the one the round has now.
  if (change.tableCode !== undefined && change.fulfillment === undefined) {
    return t('kitchenMode.card.tag.movedFrom', { from: change.tableCode });
  }
  return t('kitchenMode.card.tag.becameOther', { type: fulfillmentText(t, round.fulfillment) });
}

/**
 * Trims its text because the caller joins the allergy word and the notes with a space: with no
 * notes, that space would be left at the end.
 */
function Band({ bg, fg, text }: { bg: string; fg: string; text: string }) {
  return (
    <View style={[styles.band, { backgroundColor: bg }]}>
      <I.AlertTri size={20} color={fg} />
      <KText style={[styles.bandText, { color: fg }]}>{text.trim()}</KText>
    </View>
  );
}

function Chip({ children }: { children: string }) {
  const { addOn } = useKitchenTokens();
  return (
    <View style={[styles.chip, { backgroundColor: addOn.bg }]}>
      <KText style={[styles.tagText, styles.strong, { color: addOn.fg }]}>{children}</KText>
    </View>
  );
}

/** Ages come in whole minutes, so that time redraws a card once a minute. */
function isSameCard(a: RoundCardProps, b: RoundCardProps): boolean {
  // The round is taken out of both sides because a new round object may still hold the same rows.
  // The other props are compared one by one with `===`.
  const { round: old, ...was } = a;
  const { round, ...is } = b;
  // Inline callbacks or a rebuilt `changes` map would redraw each card on every pass of the board.
  // Rows are compared by identity too, so a changed row has to arrive as a new object; one altered
  // in place wouldn't be noticed.
  return (
    (Object.keys(is) as (keyof typeof is)[]).every((name) => was[name] === is[name]) &&
    (old === round ||
      (old.key === round.key &&
        old.sentAtMs === round.sentAtMs &&
        old.allLines.length === round.allLines.length &&
        old.lines.length === round.lines.length &&
        old.allLines.every((line, at) => line === round.allLines[at])))
  );
}

/**
 * The stripe lies in the 6 points of padding at the card's left, and the bar for the remaining
 * dishes starts at `left: 6` so as not to cover it. `overflow: 'hidden'` cuts both to the rounded
 * corners. Change these widths together.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 16, paddingLeft: 6, overflow: 'hidden' },
  stripe: { position: 'absolute', left: 0, top: 0, bottom: 0, width: 6 },
  head: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 10,
    paddingLeft: 14,
    paddingRight: 12,
  },
  id: { flex: 1, lineHeight: 36, fontWeight: '800', letterSpacing: -0.6, fontVariant: ['tabular-nums'] },
  table: { fontSize: 17, fontWeight: '600', letterSpacing: 0 },
  age: { height: 32, borderRadius: 10, paddingHorizontal: 10, justifyContent: 'center' },
  ageText: { fontSize: 17, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
  band: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 9,
    paddingVertical: 8,
    paddingHorizontal: 14,
    marginBottom: 12,
  },
  bandText: { flex: 1, fontSize: 18, lineHeight: 24, fontWeight: '700' },
  tags: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 12,
    paddingHorizontal: 14,
    marginTop: -4,
    marginBottom: 12,
  },
  tag: { flexDirection: 'row', alignItems: 'center', gap: 6, maxWidth: '100%' },
  rest: {
    position: 'absolute',
    left: 6,
    right: 0,
    height: REST_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
  },
  restText: { fontSize: 17, lineHeight: 22, fontWeight: '700' },
  tagText: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  strong: { fontWeight: '700' },
  chip: { maxWidth: '100%', minHeight: 26, borderRadius: 8, paddingHorizontal: 9, justifyContent: 'center' },
  cancelled: {
    marginHorizontal: 12,
    marginBottom: 12,
    borderRadius: 12,
    paddingVertical: 8,
    paddingHorizontal: 12,
  },
  cancelledWord: { fontSize: 18, lineHeight: 24, fontWeight: '800' },
  struck: { fontSize: 17, lineHeight: 24, fontWeight: '600', textDecorationLine: 'line-through' },
  dishes: { gap: 10, paddingLeft: 14, paddingRight: 12 },
  block: { gap: 10 },
  elsewhere: { fontSize: 15, lineHeight: 20, fontWeight: '600', paddingHorizontal: 14, paddingTop: 10 },
  foot: { gap: 8, paddingTop: 14, paddingHorizontal: 12, paddingBottom: 12 },
  clear: { minHeight: 48, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  dimmed: { opacity: 0.35 },
});
