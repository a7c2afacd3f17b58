/*
 * Draws one unit as a pressable card and exports the running clock on its own. The tile's `state`,
 * `line3` and `right` decide together: they give the status word, the guest, and at the foot a
 * time on the left with an amount or a short text on the right. The card is memoized, and the
 * running time is read from the outlet's clock inside `RunningClock` and `Seconds`, so a passing
 * second need not redraw the card.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { StatusLabel } from '../../kit/settings/StatusLabel';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { RentalArtKey } from '../art/artKeys';
import { TileArt } from '../art/TileArt';
import { sessionGuest } from '../session/guest';
import { useRentalClock } from '../session/useRentalBoard';
import { clockParts } from './clockText';
import { Seconds } from './Seconds';
import type { TileClock } from './tileModel';
import { tileTone } from './tileTone';
import { type BoardTile, clockSeconds } from './useRentalTiles';

export interface RentalCardProps {
  tile: BoardTile;
  code: string;
  outletId: string;
  utcOffsetMin: number;
  isChosen: boolean;
  art: RentalArtKey;
  /**
   * Should keep its identity between renders, as should `tile`: `memo` compares props by
   * reference.
   */
  onPick: (tableId: string) => void;
}

/** A unit as it looks from the counter: free and for how much, or whose, for how long and for how much. */
export const RentalCard = memo(function RentalCard(props: RentalCardProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { tile, code } = props;
  const { state, right, session, line3 } = tile;
  const look = tileTone(state, theme);
  const locale = useLocale();
  // Tile times are in seconds, while `fmtWall` is given milliseconds.
  const clock = (at: number) => fmtWall(at * 1000, props.utcOffsetMin, locale);
  // Guests can be told to wait a moment.
  const uncleaned = state === 'tersedia' ? tile.uncleaned : undefined;
  // The first match wins: cleaning still to be done, then a coming booking that ends the free
  // time, then money to give back, then the plain state. Cleaning without a known end gives the
  // word alone, with no time.
  const word = uncleaned
    ? uncleaned.until === null
      ? t('tables.status.dirty')
      : t('rental.clean.untilTpl', { time: clock(uncleaned.until) })
    : line3.kind === 'free_until'
      ? t('rental.card.freeUntilTpl', { time: clock(line3.at) })
      : right.kind === 'back'
        ? t('rental.card.overpaid')
        : t(`rental.state.${state}`);
  // With a session, only its own guest counts; the seated bill's name is used when there is no
  // session.
  const guest = session ? sessionGuest(session)?.name : tile.seatedBill?.name;
  const about = aboutOf(tile, t);
  // Null means there is no amount. Zero is an amount and is shown, so the checks below compare
  // with null.
  const amount = right.kind === 'money' ? right.minor : null;
  // A pale card has its surface on a separate half-transparent layer, so text and art keep their
  // full strength. The border is there even when the card is not chosen, only transparent, so
  // choosing it does not shift the content.
  return (
    <View
      style={[
        styles.tile,
        {
          backgroundColor: look.pale ? undefined : (look.tint ?? theme.surface),
          boxShadow: look.pale ? undefined : theme.liftShadow,
          borderColor: props.isChosen ? theme.chosen : 'transparent',
        },
      ]}
    >
      {look.pale && <View style={[styles.pale, { backgroundColor: theme.surface }]} />}
      <TileArt artKey={props.art} isDark={theme.dark} glows={!look.tint} />
      <Press
        testID={`unit-card-${code}`}
        label={[`${code} ${word}`, guest, amount !== null && fmtIDR(amount)].filter(Boolean).join(', ')}
        selected={props.isChosen}
        onPress={() => props.onPick(tile.tableId)}
        style={styles.body}
      >
        <View style={styles.head}>
          <Text numberOfLines={1} style={[styles.code, state === 'rusak' && { color: theme.textMuted }]}>
            {code}
          </Text>
          {guest && (
            <Text
              numberOfLines={1}
              style={[styles.guest, { color: look.tint ? look.word : theme.textMuted }]}
            >
              {guest}
            </Text>
          )}
        </View>
        <StatusLabel
          testID={`unit-state-${code}`}
          label={word}
          dot={uncleaned ? theme.tonesGold.fg : look.dot}
          color={uncleaned ? theme.tonesGold.fg : look.word}
          shrink
        />
        <View style={styles.foot}>
          <BigClock {...props} ink={look.tint ? look.word : theme.textSub} at={clock} />
          {amount !== null ? (
            <Rupiah amount={amount} style={styles.amount} />
          ) : (
            <Text
              numberOfLines={1}
              style={[styles.about, { color: look.tint ? look.word : theme.textMuted }]}
            >
              {about}
            </Text>
          )}
        </View>
      </Press>
    </View>
  );
});

/**
 * The text at the foot when there is no amount. The order counts: the hourly price for a free unit
 * comes first, then money to give back, then a name or a note. A free unit without a price gets an
 * empty text.
 */
function aboutOf({ line3, right, booking, paidHour }: BoardTile, t: ReturnType<typeof useT>): string {
  if (line3.kind === 'rate' || line3.kind === 'free_until')
    return paidHour ? t('rental.card.perHourTpl', { price: fmtNum(paidHour) }) : '';
  if (right.kind === 'back') return t('rental.card.backTpl', { amount: fmtNum(right.minor) });
  // The booking's name goes before the note's own text.
  if (line3.kind === 'note') return booking?.name ?? line3.text;
  if ('name' in line3) return line3.name;
  if (right.kind === 'count') return t('rental.card.startsTpl', { n: right.n });
  return right.kind === 'unknown' ? t('rental.card.unknown') : '';
}

/**
 * Shows one of three things: a fixed time of day, the number of players, or a running time. Kinds
 * that fit none of them leave the place empty.
 */
function BigClock(props: RentalCardProps & { ink: string; at: (second: number) => string }) {
  const { tile, ink, at } = props;
  const { line3 } = tile;
  if (line3.kind === 'booking_at' || line3.kind === 'seated')
    return <Text style={styles.clock}>{at(line3.at)}</Text>;
  // Has to stand before the check for `seconds`, as a late booking has them too and would be drawn
  // as a running clock. Without a booking the time is worked out: read at 10,000 and 600 late
  // gives 9,400.
  if (line3.kind === 'late')
    return <Text style={styles.clock}>{at(tile.booking?.at ?? tile.readAt - line3.seconds)}</Text>;
  if (line3.kind === 'players') return <Players n={line3.n} />;
  if (!('seconds' in line3)) return null;
  return <RunningClock tile={tile} outletId={props.outletId} ink={ink} size={22} />;
}

function Players({ n }: { n: number }) {
  const t = useT();
  return <Text style={styles.clock}>{t('rental.card.playersTpl', { n })}</Text>;
}

/**
 * Kinds missing here show their time without a word after it.
 */
const CLOCK_WORDS: Partial<Record<TileClock['kind'], string>> = {
  remaining: 'rental.card.left',
  over: 'rental.card.over',
  paused: 'rental.card.paused',
};

/** How long somebody plays, has left, is over, or pauses. */
export function RunningClock(props: { tile: BoardTile; outletId: string; ink: string; size: number }) {
  const t = useT();
  const theme = useThemeOnly();
  const { tile, outletId, ink, size } = props;
  // Both halves of the time come from the same `clockSeconds`: `main` is read here, and the part
  // after the colon in `Seconds`, which can tick without this component.
  const main = useRentalClock(outletId, (nowSec) => clockParts(clockSeconds(tile, nowSec)).main);
  const { kind } = tile.line3;
  const small = { fontSize: Math.round(size * 0.6), fontWeight: '600', color: ink } as const;
  const word = CLOCK_WORDS[kind];
  return (
    <Text numberOfLines={1} style={[styles.clock, { fontSize: size, lineHeight: Math.round(size * 1.2) }]}>
      <Text style={kind === 'paused' && { color: theme.textMuted }}>{main}</Text>
      <Text style={small}>
        <Seconds outletId={outletId} read={(nowSec) => `:${clockParts(clockSeconds(tile, nowSec)).rest}`} />
        {word && `  ${t(word)}`}
      </Text>
    </Text>
  );
}

/**
 * `pale` reaches 2 beyond each side to cover the border as well. `foot` is pushed to the bottom,
 * so the feet of cards of equal height line up, and tabular digits keep the time from jumping
 * sideways as it runs.
 */
const styles = StyleSheet.create({
  tile: { flex: 1, minHeight: 124, borderRadius: 16, borderWidth: 2 },
  pale: { position: 'absolute', top: -2, right: -2, bottom: -2, left: -2, borderRadius: 16, opacity: 0.5 },
  body: { flex: 1, gap: 2, paddingVertical: 10, paddingHorizontal: 12, borderRadius: 14 },
  head: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  code: { flexShrink: 1, fontSize: 18, lineHeight: 24, fontWeight: '700' },
  guest: { flex: 1, textAlign: 'right', fontSize: 13, lineHeight: 18, fontWeight: '500' },
  foot: { marginTop: 'auto' },
  clock: { fontSize: 22, lineHeight: 26, fontWeight: '700', fontVariant: ['tabular-nums'] },
  amount: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
