/*
 * Asks what to bill for a session that has run very long, and shows the sum of the bill beside
 * each answer. Choosing a guessed time of leaving stops the session at that time; billing up to
 * now marks the long play as confirmed. Both then close the sheet and call `goOn`, with which the
 * caller carries on. Playing on records that the guests are still there and closes the sheet
 * without `goOn`. Session, time and guesses are fixed when the sheet opens, so the sums don't
 * follow the clock while somebody decides.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { refreshActiveTabs } from '../../api/bills/tabsCache';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { isOfflineConfirmed } from '../../api/online/onlineStatus';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { postRentalStop } from '../../api/rental/rentalSessions';
import { newClientEventId } from '../../api/write/clientEventId';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtNum } from '../../kit/format/money';
import { timeSpan } from '../../kit/format/timeSpan';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useRights } from '../../session/permissions/useCan';
import { sessionNow } from '../board/sessionAlarm';
import { useBillDue } from '../board/useBillDue';
import { fmtWallDay } from '../fmtWallDay';
import { priceNow } from '../session/reading';
import { findRentalSession, refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { sendRentalEvent } from '../session/rentalWrites';
import { priceAtStop, timeTotal } from '../session/timeLines';
import { unitCodeOf } from '../session/unitCode';
import { useApproved } from '../unit/useApproved';
import { type LeftAt, leftAtGuesses } from './leftAt';
import { playedTotal } from './minimum';
import { sessionsOnBill } from './playing';
import { confirmLongPlay, stopSessions } from './stopPlaying';

/** Somebody has played for so long that they may have left without a word: what is billed? */
export function LongPlaySheet(props: { sessionId: string; goOn: () => void; onClose: () => void }) {
  // Looked up once: a refresh of the board neither changes the question nor takes the sheet away.
  // For another session the sheet has to be mounted anew.
  const [found] = useState(() => findRentalSession(props.sessionId)?.session);
  return found ? <Ask {...props} session={found} /> : null;
}

function Ask({ session, goOn, onClose }: { session: RentalSession; goOn: () => void; onClose: () => void }) {
  const t = useT();
  const locale = useLocale();
  const approved = useApproved();
  const may = useRights();
  const { outlet_id, record } = session;
  // The event ids are made together with the guesses, so that pressing the same guess again after
  // a failure sends the same `client_event_id`.
  const [{ now, guesses }] = useState(() => {
    const at = sessionNow(session, rentalNow(outlet_id));
    return {
      now: at,
      guesses: leftAtGuesses(session, at).map((left) => ({ ...left, eventId: newClientEventId() })),
    };
  });
  const { busy, problem, attempt } = useAttempt({ failedKey: 'rental.actionFailed' });
  // Tells the time by the offset kept with the session, not by the device's time zone.
  const clock = (at: number) => fmtWallDay(at, { now, offsetMin: record.snapshot.utcOffsetMin, locale, t });
  const code = unitCodeOf(session.table_id);
  const tabDue = useBillDue(outlet_id);
  /** As the bill will say it, with all that is on it. */
  const dueBy = (at: number): number => {
    const { order_id } = session;
    // The session itself is left out here, as its time is added separately and would count twice.
    const beside = sessionsOnBill(order_id).filter(({ id }) => id !== session.id);
    // Only this session is priced up to `at`; the others on the bill run up to `now`. With 40,000
    // for this one and 25,000 beside it, the bill is worked out with 65,000 of time.
    const time = timeTotal(session, at) + (playedTotal(beside, now) ?? 0);
    return order_id ? tabDue.withTime(order_id, time) : time;
  };
  /** Where prepaid hours pay, the sums are alike and these aren't. */
  const withHours = (sub: string, at: number): string => {
    const { kuotaUsed } = priceAtStop(session, at).deviceResult;
    // Sums up what was drawn from prepaid hours: 60 and 30 minutes are shown as 90. At zero
    // nothing is added to `sub`.
    const prepaid = kuotaUsed.reduce((sum, { minutes }) => sum + minutes, 0);
    const time = prepaid > 0 && t('rental.long.prepaidTpl', { time: timeSpan(prepaid, t) });
    return [sub, time].filter(Boolean).join(' · ');
  };
  const played = priceNow(session, now, false).activeSeconds;

  // Closes the sheet only when the work returns true. After a refusal or an error it stays open
  // for another try or another choice.
  const run = (work: () => Promise<boolean>) =>
    attempt(async () => {
      if (await work()) onClose();
    });
  const stopThen = (left: LeftAt & { eventId: string }) =>
    run(async () => {
      // Without a connection nobody else can agree to it. Whoever may say so alone is believed, and the owner reads of it.
      if (isOfflineConfirmed() && may('rental.session.correct')) {
        await stopSessions([session], left.at);
        // Put off until after `run` has closed the sheet, which happens once this function has
        // returned.
        setTimeout(goOn);
        return true;
      }
      const what = t('rental.long.leftTpl', { time: clock(left.at) });
      // Sends two times: the second at which the guests are taken to have left, and the current
      // one at which the device says so. `what` tells whoever approves which time was chosen.
      const done = await approved('rental.session.correct', `${code} · ${what}`, (request) =>
        postRentalStop(
          session.id,
          {
            client_event_id: left.eventId,
            stopped_at_device: left.at,
            device_sent_at: rentalNow(outlet_id),
            device_id: getPairedDeviceId(),
          },
          request,
        ),
      );
      if (!done) return false;
      // Awaited before `goOn`, so that what follows reads a board and bills that know of the stop.
      await Promise.all([refreshRentalBoard(outlet_id), refreshActiveTabs(outlet_id)]);
      setTimeout(goOn);
      return true;
    });
  // There is no request to wait for, so this does without `run` and keeps the same order: close
  // first, then go on.
  const billAll = () => {
    confirmLongPlay(session.id);
    onClose();
    setTimeout(goOn);
  };
  // Whatever was to follow the question is dropped, since the guests stay.
  const playOn = () =>
    run(async () => {
      await sendRentalEvent(session.id, { type: 'still_playing', device_time: rentalNow(outlet_id) });
      return true;
    });

  // While a request is under way the sheet has no `onClose` and its buttons are disabled, so no
  // second answer can cross the first. The title rounds down to whole minutes: 18,059 seconds are
  // 300. Guesses are keyed by `by`, which has to differ between them and needs a text under
  // `rental.long.by`.
  return (
    <ModalSheet
      icon={I.Clock}
      iconTone="rose"
      title={t('rental.long.titleTpl', { time: timeSpan(Math.floor(played / 60), t) })}
      subtitle={t('rental.long.subTpl', { code, time: clock(record.startedAt) })}
      width={480}
      onClose={busy ? undefined : onClose}
      footer={
        <GhostButton disabled={busy} onPress={playOn} style={styles.grow}>
          {t('rental.long.playOn')}
        </GhostButton>
      }
    >
      <View style={styles.choices}>
        {guesses.map((left) => (
          <Choice
            key={left.by}
            title={t('rental.long.leftTpl', { time: clock(left.at) })}
            sub={withHours(t(`rental.long.by.${left.by}`), left.at)}
            amount={dueBy(left.at)}
            disabled={busy}
            onPress={() => stopThen(left)}
          />
        ))}
        <Choice
          title={t('rental.long.now')}
          sub={withHours(t('rental.long.nowSub'), now)}
          amount={dueBy(now)}
          disabled={busy}
          onPress={billAll}
        />
        {problem && <Note tone="danger">{problem}</Note>}
      </View>
    </ModalSheet>
  );
}

/**
 * One answer with its sum. The label joins title and amount, so a screen reader says what the
 * choice costs.
 */
function Choice(props: {
  title: string;
  sub: string;
  amount: number;
  disabled: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  return (
    <Press
      label={`${props.title} ${fmtNum(props.amount)}`}
      disabled={props.disabled}
      onPress={props.onPress}
      style={[styles.choice, { borderColor: theme.chipBorder }]}
    >
      <View style={styles.grow}>
        <Text style={styles.title}>{props.title}</Text>
        <MutedText style={styles.sub}>{props.sub}</MutedText>
      </View>
      <Text style={styles.amount}>{fmtNum(props.amount)}</Text>
    </Press>
  );
}

/**
 * `minWidth: 0` lets a long text wrap instead of pushing the amount out of the row.
 */
const styles = StyleSheet.create({
  choices: { gap: 8 },
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 72,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  grow: { flex: 1, minWidth: 0 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  amount: { fontSize: 18, lineHeight: 24, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
