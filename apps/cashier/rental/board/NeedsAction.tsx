/*
 * Lists the units that need the cashier, in three groups by urgency, with the buttons for what can
 * be settled on the spot. The rows arrive ready sorted out; `Row` finds the tile that belongs to
 * each, works out whose session or bill it is about and puts the reason into words. Stopping,
 * paying and adding time go to `actions`, everything else opens the unit. Times are reckoned from
 * `nowSec`, the moment when the rows were read, so that they fit the rows and not the moment of
 * drawing.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtWall } from '../../kit/format/clock';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useIsSeen } from '../../kit/modal/useIsSeen';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useIsOwner } from '../../session/permissions/useCan';
import { usePayWords } from '../bill/usePayWords';
import { fmtWallDay } from '../fmtWallDay';
import { sessionGuest } from '../session/guest';
import { risesAt } from '../session/reading';
import { questionText } from '../unit/questionText';
import { quickChoices } from '../unit/timePlan';
import { openUnitPage } from '../unit/unitPage';
import type { UnitController } from '../unit/useUnitController';
import type { PerluRow } from './perluTindakan';
import { sessionNow } from './sessionAlarm';
import type { BoardTile } from './useRentalTiles';

interface NeedsActionProps {
  rows: readonly PerluRow[];
  count: number;
  tiles: readonly BoardTile[];
  codeOf: (tableId: string) => string;
  /** When the rows were read. */
  nowSec: number;
  utcOffsetMin: number;
  actions: UnitController;
  onOpen: (tableId: string) => void;
}

/** Nobody reckons from 930 minutes when that was. */
const SINCE = ['waktu_habis', 'belum_bayar', 'ditanyakan', 'dijeda', 'terlambat'] as const;
/**
 * Narrows the state as well, so that the key of the text built from it is known to exist.
 */
const hasSince = (state: string): state is (typeof SINCE)[number] =>
  (SINCE as readonly string[]).includes(state);

/**
 * Also the order on the screen. The first group goes without a heading of its own.
 */
const GROUPS = ['now', 'waiting', 'soon'] as const;

/** Who needs the cashier, the most urgent with its buttons ready. */
export function NeedsAction(props: NeedsActionProps) {
  const t = useT();
  const { rows, count } = props;
  // Whoever is seen to leaves the list, and the next guests stand in their place.
  const isSeen = useIsSeen(rows.map(({ tableId, state }) => `${tableId} ${state}`).join());
  return (
    <ScrollView testID="needs-action" contentContainerStyle={styles.list}>
      <View style={styles.head}>
        <Text role="heading" aria-level={2} style={styles.title}>
          {t('rental.perlu.title')}
        </Text>
        {count > 0 && <NeedsCount count={count} />}
      </View>
      {rows.length === 0 && <MutedText style={styles.sub}>{t('rental.perlu.empty')}</MutedText>}
      {GROUPS.map((group) => {
        // Within a group the rows keep the order in which they were handed over.
        const ofGroup = rows.filter((row) => row.group === group);
        if (ofGroup.length === 0) return null;
        return (
          <View key={group}>
            {group !== 'now' && <MutedText style={styles.group}>{t(`rental.perlu.${group}`)}</MutedText>}
            {ofGroup.map((row, at) => (
              <Row
                key={
                  row.approval?.id ??
                  row.unpaid?.orderId ??
                  row.unbilled?.id ??
                  `${row.tableId} ${row.state} ${row.action}`
                }
                row={row}
                isFirst={group === 'now' && at === 0}
                isSeen={isSeen}
                {...props}
              />
            ))}
          </View>
        );
      })}
    </ScrollView>
  );
}

/**
 * Exported, so that the same badge can be shown outside this list.
 */
export function NeedsCount({ count }: { count: number }) {
  const { bg, fg } = useThemeOnly().tonesRose;
  return (
    <View style={[styles.badge, { backgroundColor: bg }]}>
      <Text style={[styles.count, { color: fg }]}>{count}</Text>
    </View>
  );
}

/**
 * One unit can have several rows, such as an unpaid bill of earlier guests beside those who play
 * now. That is why the keys above prefer the id of the request, order or session to that of the
 * table.
 */
function Row({
  row,
  isFirst,
  isSeen,
  ...props
}: NeedsActionProps & { row: PerluRow; isFirst: boolean; isSeen: () => boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const isOwner = useIsOwner();
  const { actions, codeOf, nowSec, tiles, onOpen } = props;
  const code = codeOf(row.tableId);
  const tile = tiles.find(({ tableId }) => tableId === row.tableId);
  // An unpaid row keeps to its own session, even if there is none: falling back on the tile would
  // name the guests who play there now, and charge them.
  const session = row.unpaid ? row.unpaid.session : (row.unbilled ?? tile?.session);
  const left = row.unpaid ?? tile?.leftBill;
  // Without a session a bill that was left behind can still be paid, by its order id alone.
  const bill = session ?? (left && { order_id: left.orderId });
  // A ticket names its first guest and counts the others, as in "Ani +2". Without one, the guest
  // of the session is named.
  const { lead, others = 0 } = row.ticket ?? {};
  const guest = lead ? `${lead}${others > 0 ? ` +${others}` : ''}` : session && sessionGuest(session)?.name;
  // Nobody says "in 0 minutes".
  const round = row.state === 'hampir_habis' ? Math.ceil : Math.floor;
  // With 90 seconds left it says 2 minutes, and 90 seconds after the end it says 1. Below a minute
  // both say 1.
  const minutes = Math.max(1, round(row.seconds / 60));
  const time = row.booking ? fmtWall(row.booking.at * 1000, props.utcOffsetMin, locale) : '';
  // The moment itself, for waits of an hour or more: at 59 minutes the text still counts minutes,
  // from 60 on it gives the time, provided that the state is one of `SINCE`.
  const since = fmtWallDay(nowSec - row.seconds, {
    now: nowSec,
    offsetMin: props.utcOffsetMin,
    locale,
    t,
  });
  const { missedSince, back } = row;
  // The most particular reason wins: an open question, then money to hand back, then a refused
  // request, and only then the text for the state.
  const detail = row.approval
    ? questionText(row.approval, { t, locale, isOwner })
    : back
      ? t('rental.card.overpaid')
      : missedSince !== undefined
        ? t('rental.missed.refusedTpl', { time: fmtWall(missedSince * 1000, props.utcOffsetMin, locale) })
        : minutes >= 60 && hasSince(row.state)
          ? t(`rental.perlu.since.${row.state}`, { time: since, name: row.booking?.name ?? '' })
          : t(`rental.perlu.${row.state}Tpl`, { n: minutes, name: row.booking?.name ?? '', time });
  // Set only where play can be ended from here; the price warning and the button for more time
  // depend on it.
  const over = row.action === 'stop_pay' && session;
  // Tells when the price goes up next, if it does, so that the cashier can see what waiting costs.
  const rises = over && risesAt(over, sessionNow(over, nowSec));
  // The first quick choice alone gets a button; there may be none.
  const [more] = over ? quickChoices(over, nowSec) : [];
  const said = [
    detail,
    rises && t('rental.line.risesTpl', { time: fmtWall(rises * 1000, props.utcOffsetMin, locale) }),
  ]
    .filter(Boolean)
    .join(', ');
  // Rose for what is urgent, gold for what is coming, and a muted tone for what can wait.
  const tones = { now: theme.tonesRose.fg, waiting: theme.textMuted, soon: theme.tonesGold.fg };
  // Not guarded by `isSeen`, unlike the buttons: opening a unit neither bills nor stops anybody. A
  // missed or unbilled row goes on to the page that deals with it.
  const open = () => {
    onOpen(row.tableId);
    if (row.action === 'missed') openUnitPage(row.tableId, 'missed');
    if (row.unbilled) openUnitPage(row.tableId, 'bill', { sessionId: row.unbilled.id });
  };
  const words = usePayWords();
  /** What can be done right here; everything else begins with the unit. */
  const main = over
    ? { label: words.stopPay, act: () => actions.stopAndPay(over) }
    : row.action === 'pay' && bill
      ? { label: back ? t('paysheet.handBackCta') : words.pay, act: () => actions.pay(bill) }
      : null;
  // A press does nothing while the list has just changed under the finger, as it could otherwise
  // stop or charge the wrong guests.
  const press = () => isSeen() && main?.act();
  // Money to hand back takes the place of the amount due. Where neither is known, the button shows
  // its words alone.
  const amount = back ?? row.amount;
  return (
    <View style={[styles.row, { borderBottomColor: theme.rowRule }]}>
      <Press label={`${code}, ${said}`} onPress={open} style={styles.about}>
        <View style={styles.grow}>
          <Text numberOfLines={1} style={isFirst ? styles.bigCode : styles.code}>
            {code}
            {guest && <MutedText style={styles.sub}>{`\u2002${guest}`}</MutedText>}
          </Text>
          <Text style={[styles.sub, { color: tones[row.group] }]}>{said}</Text>
        </View>
        {!main && <I.Chevron size={18} color={theme.textMuted} />}
      </Press>
      {main && (
        <View style={styles.buttons}>
          {over && more && (
            <GhostButton
              style={isFirst && styles.tall}
              accessibilityLabel={`${t('rental.minutesTpl', { n: more.minutes })}, ${code}`}
              onPress={() => isSeen() && actions.addTime(over, more)}
            >
              {t('rental.unit.plusTpl', { n: more.minutes })}
            </GhostButton>
          )}
          {isFirst ? (
            <PrimaryCta
              style={styles.grow}
              label={main.label}
              amount={amount ?? undefined}
              accessibilityLabel={`${main.label}, ${code}`}
              onPress={press}
            />
          ) : (
            <GhostButton style={styles.grow} accessibilityLabel={`${main.label}, ${code}`} onPress={press}>
              {amount === null ? main.label : `${main.label} ${fmtNum(amount)}`}
            </GhostButton>
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 16, paddingBottom: 24 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  badge: { minWidth: 24, paddingHorizontal: 7, borderRadius: 12, alignItems: 'center' },
  count: { fontSize: 13, lineHeight: 22, fontWeight: '700' },
  group: { paddingTop: 12, paddingBottom: 4, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  row: { gap: 10, paddingVertical: 12, borderBottomWidth: 1 },
  about: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44 },
  grow: { flex: 1, minWidth: 0 },
  bigCode: { fontSize: 22, lineHeight: 28, fontWeight: '700' },
  code: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  buttons: { flexDirection: 'row', gap: 8 },
  tall: { minHeight: 52 },
});
