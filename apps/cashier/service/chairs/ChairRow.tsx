/*
 * Draws a tile for each chair that useChairs gives, either as a wrapping row that is cut to the
 * width or as a strip that scrolls sideways. A tap goes one of three ways: to the called ticket,
 * to the appointment, or to takeChair. Both layouts share the tile, whose second line is worded by
 * chairText from the state of the chair. The row learns its width from its own layout, and the
 * strip keeps its measurements in refs to bring the chosen tile into sight.
 */
import type { QueueEntry } from '@meradin/domain/service/queue';
import { shortName } from '@meradin/domain/text/shortName';
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { clockAt } from '../../kit/format/clock';
import { fmtNum } from '../../kit/format/money';
import { timeSpan } from '../../kit/format/timeSpan';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { StaffAvatar } from '../people/StaffAvatar';
import { type ServicePerson, useServiceStaff } from '../people/useServiceStaff';
import type { Chair, SeatedVisit } from './chairs';
import { takeChair } from './takeChair';
import { useChairs } from './useChairs';

const MOST_IN_ROW = 5;
const LEAST_WIDTH = 108;
const STRIP_MARGIN = 16;

/** The first ones that fit, and the chosen one among them. */
function withChosenShown(chairs: readonly Chair[], fit: number): readonly Chair[] {
  // With nobody chosen this is -1, which is below fit, so the first ones are shown. With fit 4 and
  // the chosen one at 6, the chairs 0, 1, 2 and 6 are shown.
  const at = chairs.findIndex(({ isChosen }) => isChosen);
  return at < fit ? chairs.slice(0, fit) : [...chairs.slice(0, fit - 1), chairs[at]!];
}

/** Who works today, whom they serve and for how much longer. Nothing where only one person serves. */
export function ChairRow({
  scrolls = false,
  visits,
  onTaken,
  onCalled,
  onVisit,
}: {
  /**
   * One line to scroll through, in place of a row that folds the rest behind a button.
   */
  scrolls?: boolean;
  /** Of today's appointments. */
  visits: readonly SeatedVisit[];
  /**
   * Follows every tap on a chair, after whatever the tap led to.
   */
  onTaken: () => void;
  /** The ticket of whoever was called there is still to be opened. */
  onCalled: (entry: QueueEntry, person: ServicePerson) => void;
  onVisit: (bookingId: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const outletId = useTillPairing()?.outletId ?? '';
  const { isTeam } = useServiceStaff();
  const chairs = useChairs(visits);
  // Zero until the first layout, which makes the row start with room for two.
  const [width, setWidth] = useState(0);
  const [showsAll, setShowsAll] = useState(false);
  // Has to stay below the hooks, which must run in the same order on every render.
  if (!isTeam || chairs.length === 0) return null;
  const take = (chair: Chair) => {
    // A called customer goes before an appointment, and takeChair is left with the chairs that
    // have neither.
    if (chair.entry) onCalled(chair.entry, chair.person);
    else if (chair.bookingId) onVisit(chair.bookingId);
    else takeChair(outletId, chair);
    onTaken();
  };
  if (scrolls) return <ChairStrip chairs={chairs} onPress={take} />;
  // A width of 400 has room for 3 and one of 700 for 5, though 6 would fit. The least of 2 leaves
  // a chair beside the button even on a narrow screen.
  const fit = Math.min(MOST_IN_ROW, Math.max(2, Math.floor(width / LEAST_WIDTH)));
  const isCut = chairs.length > fit && !showsAll;
  // The button takes one of the places: of 7 chairs with room for 5, 4 are shown and the button
  // counts 3 more. When all of them fit there is no button.
  const shown = isCut ? withChosenShown(chairs, fit - 1) : chairs;
  // A tile with less than 210 to itself counts as narrow and drops its picture and its amount: at
  // a width of 700 with 4 tiles shown, each has 175.
  return (
    <View role="group" onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} style={styles.row}>
      {shown.map((chair) => (
        <ChairTile
          key={chair.person.id}
          chair={chair}
          isNarrow={width / Math.min(shown.length, fit) < 210}
          onPress={() => take(chair)}
        />
      ))}
      {isCut && (
        <Press
          onPress={() => setShowsAll(true)}
          style={[styles.more, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
        >
          <Text style={styles.name}>{t('chairs.moreTpl', { n: chairs.length - shown.length })}</Text>
        </Press>
      )}
    </View>
  );
}

/** As many as there are; the chosen one stays in sight. */
function ChairStrip({ chairs, onPress }: { chairs: readonly Chair[]; onPress: (chair: Chair) => void }) {
  const strip = useRef<ScrollView>(null);
  // Where each tile lies within the strip, by the id of its person. Like the scroll position, it
  // is kept in a ref, so that measuring and scrolling cause no render.
  const places = useRef(new Map<string, { x: number; width: number }>());
  const shown = useRef({ x: 0, width: 0 });
  const chosen = chairs.find(({ isChosen }) => isChosen)?.person.id;
  useEffect(() => {
    // A tile that hasn't been laid out yet has no place, and the strip stays where it is.
    const place = places.current.get(chosen ?? '');
    if (!place) return;
    const { x, width } = shown.current;
    // The tile is in sight, margins included, while the strip stands between least and most. In a
    // strip 360 wide, a tile at 400 that is 150 wide gives 206 and 384: from 0 it scrolls to 206,
    // from 500 back to 384, and from 300 not at all.
    const least = place.x + place.width + STRIP_MARGIN - width;
    const most = place.x - STRIP_MARGIN;
    const next = x < least ? least : Math.min(x, most);
    if (next !== x) strip.current?.scrollTo({ x: Math.max(0, next), animated: true });
  }, [chosen]);
  return (
    <ScrollView
      ref={strip}
      horizontal
      onLayout={({ nativeEvent }) => {
        shown.current.width = nativeEvent.layout.width;
      }}
      onScroll={({ nativeEvent }) => {
        // Scrolling by hand counts as well, so the next choice starts from where the strip really
        // stands.
        shown.current.x = nativeEvent.contentOffset.x;
      }}
      scrollEventThrottle={100}
      showsHorizontalScrollIndicator={false}
      style={styles.scroll}
      contentContainerStyle={styles.strip}
    >
      {chairs.map((chair) => (
        <View
          key={chair.person.id}
          onLayout={({ nativeEvent }) => places.current.set(chair.person.id, nativeEvent.layout)}
        >
          <ChairTile chair={chair} isLow onPress={() => onPress(chair)} />
        </View>
      ))}
    </ScrollView>
  );
}

function ChairTile(props: { chair: Chair; isLow?: boolean; isNarrow?: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { chair, isLow, isNarrow } = props;
  const { isChosen } = chair;
  // Read out as part of the label too, so a narrow tile is announced with the shorter wording.
  const says = chairText(chair, t, useLocale(), isNarrow);
  // Green only while nobody is booked next; a free chair that awaits somebody stays muted.
  const isFree = chair.state === 'free' && !chair.next;
  return (
    <Press
      label={`${t('chairs.openTpl', { name: chair.person.shortName })}, ${says}`}
      selected={isChosen}
      onPress={props.onPress}
      style={[
        styles.chair,
        isLow ? styles.low : styles.tall,
        {
          backgroundColor: theme.surface,
          boxShadow: theme.liftShadow,
          // On the white of a phone only its edge tells it apart.
          borderColor: isChosen ? theme.text : isLow ? theme.chipBorder : theme.surface,
        },
      ]}
    >
      {!isNarrow && <StaffAvatar person={chair.person} size={isLow ? 36 : 40} />}
      <View style={styles.texts}>
        <View style={styles.top}>
          <Text numberOfLines={1} style={styles.name}>
            {chair.person.shortName}
          </Text>
          {chair.amount > 0 && !isLow && !isNarrow && says !== fmtNum(chair.amount) && (
            <Text style={styles.amount}>{fmtNum(chair.amount)}</Text>
          )}
        </View>
        <Text
          numberOfLines={isLow ? 1 : 2}
          style={[styles.says, { color: isFree ? theme.tonesGreen.fg : theme.textMuted }]}
        >
          {says}
        </Text>
      </View>
    </Press>
  );
}

/** "Joko, 14 menit lagi" */
function chairText(
  { state, customer, minutesLeft, freeMin, next, till, at, amount }: Chair,
  t: Translate,
  locale: string,
  isNarrow = false,
): string {
  // Empty when the time isn't known, so that the joins below can drop it. A narrow tile shortens
  // 14 minutes but not 75, and from zero downwards it says that they are nearly done.
  const time =
    minutesLeft === null
      ? ''
      : minutesLeft > 0
        ? isNarrow && minutesLeft < 60
          ? t('tiles.minutesTpl', { n: minutesLeft })
          : t('chairs.leftTpl', { time: timeSpan(minutesLeft, t) })
        : t('chairs.nearly');
  const name = shortName(customer);
  switch (state) {
    case 'free':
      // The start of the booking has passed, so the chair waits for that customer; before then it
      // is free until the hour shown.
      if (next && next.fromMs <= clockNow()) return t('chairs.awaitsTpl', { name: shortName(next.name) });
      if (next)
        return t('chairs.freeBeforeTpl', { time: clockAt(next.fromMs, locale), name: shortName(next.name) });
      // Neither an unknown stretch nor one of zero minutes is worth naming.
      return freeMin ? t('chairs.freeForTpl', { time: timeSpan(freeMin, t) }) : t('chairs.free');
    case 'elsewhere':
      // Only the first word of the till's name is shown, to leave room for the time.
      return [till ? t('chairs.elsewhereTpl', { name: till.split(' ')[0]! }) : t('chairs.elsewhere'), time]
        .filter(Boolean)
        .join(', ');
    case 'helps':
      return [at ? t('chairs.helpsTpl', { name: at }) : name, time].filter(Boolean).join(', ');
    case 'paid':
      return t('chairs.paidTpl', { time: timeSpan(minutesLeft ?? 0, t) });
    case 'busy':
      return t('chairs.busyTpl', { time: timeSpan(minutesLeft ?? 0, t) });
    default:
      // Without a name or a time the amount takes this line, and the tile then leaves it out at
      // the top so that it isn't shown twice.
      return [name, time].filter(Boolean).join(', ') || (amount > 0 ? fmtNum(amount) : t('chairs.free'));
  }
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 8, paddingTop: 12 },
  scroll: { flexGrow: 0 },
  strip: { gap: 8, paddingHorizontal: STRIP_MARGIN, paddingBottom: 12 },
  chair: { flexDirection: 'row', alignItems: 'center', gap: 12, borderWidth: 2, borderRadius: 16 },
  tall: { flexGrow: 1, flexBasis: 0, minWidth: 96, height: 72, paddingHorizontal: 10 },
  low: { height: 64, minWidth: 132, maxWidth: 220, paddingHorizontal: 10 },
  more: {
    minWidth: 84,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: 16,
  },
  texts: { flexShrink: 1, flexGrow: 1, minWidth: 0, gap: 1 },
  top: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 19, fontWeight: '700' },
  amount: { fontSize: 14, lineHeight: 19, fontWeight: '700', fontVariant: ['tabular-nums'] },
  says: { fontSize: 13, lineHeight: 17, fontWeight: '500' },
});
