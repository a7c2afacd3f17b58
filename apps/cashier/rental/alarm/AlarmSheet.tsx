/*
 * Lists the first few ringing alarms in a sheet, with the answers that fit each of them. An alarm
 * with a player concerns that player's ticket and share; one without concerns the session as a
 * whole. Answers pass through a check that drops taps made before the sheet could be seen, and
 * then go to the actions of the host, which does the selling, stopping and dismissing. Sums and
 * times are worked out anew from the rental clock as the rows redraw.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtWall } from '../../kit/format/clock';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useIsSeen } from '../../kit/modal/useIsSeen';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { playedTotal } from '../bill/minimum';
import { sessionsOnBill } from '../bill/playing';
import { usePayWords } from '../bill/usePayWords';
import { dueOfPlayers } from '../board/dueOfPlayers';
import { useBillDue } from '../board/useBillDue';
import { fmtWallDay } from '../fmtWallDay';
import { sessionGuest } from '../session/guest';
import { isPaid } from '../session/rentalWrites';
import { unitCodeOf } from '../session/unitCode';
import { useRentalNowSec } from '../session/useRentalBoard';
import { playsUntil } from '../unit/closing';
import { quickChoices } from '../unit/timePlan';
import { askedBy } from './askedBy';
import type { UnitAlarm } from './unitAlarms';

/**
 * Further alarms are only counted: with five, three rows are drawn and the line below speaks of 2.
 * They move up as those before them are settled.
 */
const MOST_ROWS = 3;

export interface AlarmActions {
  /** The guest was asked: it rings again unless something is settled. */
  ask: (alarm: UnitAlarm) => void;
  /**
   * The whole choice is handed on, not only its minutes, since the host passes it to addTime as it
   * came from quickChoices.
   */
  add: (alarm: UnitAlarm, choice: ReturnType<typeof quickChoices>[number]) => void;
  /** They play on without an end. */
  playOn: (alarm: UnitAlarm) => void;
  /**
   * Sells the player's next ticket after asking who has played on. If none can be sold at this
   * hour, the host dismisses the alarm and opens the unit's page.
   */
  ticket: (alarm: UnitAlarm) => void;
  /**
   * With a player, only that player pays; without one, the session is stopped first and then paid.
   */
  pay: (alarm: UnitAlarm) => void;
  /** Nothing is left to pay: it rings no more on this till. */
  done: (alarm: UnitAlarm) => void;
}

interface AlarmSheetProps {
  outletId: string;
  alarms: readonly UnitAlarm[];
  /** Some rang while the till was locked. */
  isMissed: boolean;
  actions: AlarmActions;
  onClose: () => void;
}

/** Whose time is up, with all that the guest may answer within reach. */
export function AlarmSheet({ alarms, isMissed, actions, onClose, ...props }: AlarmSheetProps) {
  const t = useT();
  // Zero or negative while the alarms fit, in which case no line is drawn below the rows.
  const rest = alarms.length - MOST_ROWS;
  // It comes up by itself, often under the finger of somebody who is typing an order; and once one guest has answered,
  // the next stands in their place.
  const isSeen = useIsSeen(alarms.map(({ id }) => id).join());
  // Wrapped once for the sheet, closing included, so that a row can't be given an unchecked
  // answer. The ids joined above are what tells useIsSeen that other alarms have taken the place
  // of the former ones.
  const answers = useMemo(() => {
    const meant =
      <Args extends unknown[]>(answer: (...args: Args) => void) =>
      (...args: Args) => {
        // Asked at the moment of the tap, not while drawing: the sheet may become seen without a
        // redraw. A tap that comes too early is dropped, not kept for later.
        if (isSeen()) answer(...args);
      };
    const { ask, add, playOn, ticket, pay, done } = actions;
    return {
      close: meant(onClose),
      actions: {
        ask: meant(ask),
        add: meant(add),
        playOn: meant(playOn),
        ticket: meant(ticket),
        pay: meant(pay),
        done: meant(done),
      },
    };
  }, [actions, onClose, isSeen]);
  return (
    <ModalSheet
      width={480}
      maxHeightPct={0.92}
      title={t(isMissed ? 'rental.alarm.missed' : 'rental.alarm.title')}
      onClose={answers.close}
    >
      <View testID="alarm-sheet">
        {alarms.slice(0, MOST_ROWS).map((alarm, at) => (
          <Row
            key={alarm.id}
            alarm={alarm}
            isFirst={at === 0}
            isOnly={alarms.length === 1}
            actions={answers.actions}
            {...props}
          />
        ))}
        {rest > 0 && (
          <MutedText style={[styles.sub, styles.rest]}>{t('rental.alarm.restTpl', { n: rest })}</MutedText>
        )}
      </View>
    </ModalSheet>
  );
}

function Row(props: {
  outletId: string;
  alarm: UnitAlarm;
  isFirst: boolean;
  isOnly: boolean;
  actions: AlarmActions;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const isPhone = useIsPhone();
  const { outletId, alarm, isFirst, isOnly, actions } = props;
  const { session, player } = alarm;
  const now = useRentalNowSec(outletId);
  const tabDue = useBillDue(outletId);
  // Whole minutes, rounded down: 59 seconds count as 0 and read as just now, 125 seconds as 2
  // minutes. From 60 minutes on, the time at which it was due is shown instead.
  const over = Math.floor((now - alarm.dueAt) / 60);
  // The offset is the one recorded with the session, so the times shown don't depend on the time
  // zone of the device.
  const offsetMin = session.record.snapshot.utcOffsetMin;
  const since = fmtWallDay(alarm.dueAt, { now, offsetMin, locale, t });
  const code = unitCodeOf(session.table_id);
  const who = player?.label ?? sessionGuest(session)?.name;
  const asked = askedBy(alarm);
  const name = [code, player?.label].filter(Boolean).join(', ');
  // The rental clock counts seconds while fmtWall takes milliseconds, hence the two factors. For a
  // choice of 30 minutes, playsUntil is asked about the moment 1800 seconds from now.
  const until = (minutes: number) =>
    fmtWall(playsUntil(session, now + minutes * 60) * 1000, session.record.snapshot.utcOffsetMin, locale);
  // Null where the sum can't be told; the button then appears without an amount.
  const due = player ? dueOfPlayers(session, [player], now, tabDue) : dueNow(alarm, now, tabDue);
  const words = usePayWords();
  // Can only be true for a player, as a session without one still has to be stopped. It turns the
  // same button from paying into done and takes away the sum, so nobody is asked to pay twice.
  const hasPaid = player !== null && isPaid(outletId, player.order_id);
  const payLabel = hasPaid ? t('common.done') : player ? words.pay : words.stopPay;
  const pay = {
    accessibilityLabel: `${payLabel}, ${name}`,
    // The action is picked at the tap by the same flag as the label, so that what the button says
    // and what it does stay together.
    onPress: () => actions[hasPaid ? 'done' : 'pay'](alarm),
  };
  // The code of the unit and the player's label are added to the spoken name, because several rows
  // offer the same answers. The visible text leaves them out.
  const answer = (key: string, label: string, text: string, onPress: () => void) => (
    <GhostButton key={key} style={styles.answer} accessibilityLabel={`${label}, ${name}`} onPress={onPress}>
      {text}
    </GhostButton>
  );
  const say = (key: 'ask' | 'ticket' | 'playOn') =>
    answer(key, t(`rental.alarm.${key}`), t(`rental.alarm.${key}`), () => actions[key](alarm));
  // A player can only take another ticket, while a session is offered more minutes. Those buttons
  // are keyed by their minutes, so two choices of equal length would clash.
  const more = player
    ? [say('ticket')]
    : quickChoices(session, now).map((choice) => {
        const { minutes: n } = choice;
        return answer(
          String(n),
          t('rental.unit.plusTpl', { n }),
          t('rental.alarm.plusTpl', { n, time: until(n) }),
          () => actions.add(alarm, choice),
        );
      });
  // Made once and placed in one of two spots: before the other choices, or on a phone's first row
  // next to playing on, which leaves the pay button a line of its own.
  const ask = say('ask');
  /** Beside another button, a phone has no room for the sum. */
  const hasOwnRow = isPhone && isFirst && !player;
  const playOn = !player && say('playOn');
  // Only the first row gets the prominent button with the sum. The others offer the same action in
  // a plainer one, which leaves one main answer on the sheet.
  const take = isFirst ? (
    <PrimaryCta
      {...pay}
      style={styles.pay}
      label={payLabel}
      amount={hasPaid ? undefined : (due ?? undefined)}
    />
  ) : (
    <GhostButton {...pay} style={styles.pay}>
      {payLabel}
    </GhostButton>
  );
  return (
    <View style={[styles.row, isFirst ? styles.first : { borderTopWidth: 1, borderTopColor: theme.rowRule }]}>
      <View style={styles.head}>
        <Text numberOfLines={1} style={isOnly ? styles.bigCode : styles.code}>
          {code}
        </Text>
        {who && (
          <MutedText numberOfLines={1} style={[styles.sub, styles.grow]}>
            {who}
          </MutedText>
        )}
        <Text style={[styles.over, { color: theme.tonesRose.fg }]}>
          {over >= 60
            ? t('rental.alarm.sinceTpl', { time: since })
            : over > 0
              ? t('rental.alarm.overTpl', { n: over })
              : t('rental.alarm.justNow')}
        </Text>
      </View>
      {asked && (
        <SubText style={styles.sub}>
          {t(asked.isHere ? 'rental.alarm.askedByTpl' : 'rental.alarm.askedElsewhereTpl', {
            staff: asked.staff,
          })}
        </SubText>
      )}
      <View style={styles.buttons}>
        {!hasOwnRow && ask}
        {more}
      </View>
      {hasOwnRow && (
        <View style={styles.buttons}>
          {ask}
          {playOn}
        </View>
      )}
      <View style={styles.buttons}>
        {!hasOwnRow && playOn}
        {take}
      </View>
    </View>
  );
}

/** Who stops pays the whole bill, also for others who play at its expense. */
function dueNow({ session }: UnitAlarm, now: number, tabDue: ReturnType<typeof useBillDue>): number | null {
  // May be missing, in which case the time of this session alone counts and no bill is looked up.
  const { order_id } = session;
  const time = playedTotal(order_id ? sessionsOnBill(order_id) : [session], now);
  // A time of null is passed on as it is, so that an unknown sum doesn't turn into a bill without
  // the time. A time of 0 still goes through withTime, as the bill may hold other things to pay.
  return order_id && time !== null ? tabDue.withTime(order_id, time) : time;
}

const styles = StyleSheet.create({
  row: { gap: 8, paddingVertical: 14 },
  first: { paddingTop: 0 },
  head: { flexDirection: 'row', alignItems: 'baseline', gap: 8, paddingBottom: 4 },
  code: { flexShrink: 1, fontSize: 22, lineHeight: 28, fontWeight: '700' },
  bigCode: { flexShrink: 1, fontSize: 36, lineHeight: 44, fontWeight: '700' },
  grow: { flex: 1, minWidth: 0 },
  sub: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  over: { marginLeft: 'auto', fontSize: 15, lineHeight: 20, fontWeight: '700' },
  buttons: { flexDirection: 'row', gap: 8 },
  answer: { flex: 1, minHeight: 52 },
  pay: { flex: 2.6, minHeight: 52 },
  rest: { paddingTop: 8 },
});
