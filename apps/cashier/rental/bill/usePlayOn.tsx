/*
 * Lets a stopped session go on. Shortly after the stop this happens at once; later a sheet first
 * asks whether play continues from now or counts as if it had never stopped. Both ways lead
 * through `goOn`, which takes back the stop and offers to undo that in the toast. The caller draws
 * `question` and can use `busy` to hold back its buttons.
 */
import { type ReactElement, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { timeSpan } from '../../kit/format/timeSpan';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useToast } from '../../kit/toast/useToast';
import { rentalNow } from '../session/rentalStore';
import { revertStop } from '../session/rentalUndo';
import { unitCodeOf } from '../session/unitCode';
import { ChoiceRow } from '../unit/ChoiceRow';

/** Whoever goes on within so long has hardly done anything else. */
const JUST_SEC = 5 * 60;

/** Guests who had stopped play after all. `question` has to be drawn: they may have had dinner since. */
export function usePlayOn(): {
  busy: boolean;
  playOn: (session: RentalSession) => void;
  question: ReactElement | null;
} {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const { busy, attempt } = useAttempt({ failedKey: 'rental.actionFailed', inToast: true });
  const [asked, setAsked] = useState<{ session: RentalSession; seconds: number }>();

  // Without `fromNow` the time since the stop counts as played.
  const goOn = (session: RentalSession, fromNow = false) =>
    void attempt(async () => {
      // The sheet closes before the request, so a failure is told in a toast and not behind it.
      setAsked(undefined);
      // May return no way back; then the toast comes without an undo button. The undo goes through
      // `attempt` too, so its failures are shown the same way.
      const takeBack = await revertStop(session.id, { fromNow });
      const code = unitCodeOf(session.table_id);
      toast.show(t('rental.playOn.doneTpl', { code }), {
        tone: 'success',
        ...(takeBack && {
          action: { label: t('rental.toast.undo'), onPress: () => void attempt(takeBack) },
          ms: 10_000,
          endsWithPayment: true,
        }),
      });
    });

  const playOn = (session: RentalSession) => {
    // Exactly 300 seconds still go on at once, 301 ask. A session without a stop time counts from
    // zero and therefore asks.
    const seconds = rentalNow(session.outlet_id) - (session.stopped_at ?? 0);
    if (seconds > JUST_SEC) setAsked({ session, seconds });
    else goOn(session);
  };

  // Uses the offset kept with the session, not the time zone of the device.
  const clock = ({ stopped_at, record }: RentalSession) =>
    fmtWall((stopped_at ?? 0) * 1000, record.snapshot.utcOffsetMin, locale);
  const question = asked && (
    <ModalSheet
      icon={I.Clock}
      title={t('rental.playOn.titleTpl', { code: unitCodeOf(asked.session.table_id) })}
      subtitle={t('rental.playOn.stoppedTpl', { time: clock(asked.session) })}
      onClose={() => setAsked(undefined)}
    >
      <View style={styles.choices}>
        <ChoiceRow
          testID="play-again"
          title={t('rental.playOn.fromNow')}
          sub={t('rental.playOn.fromNowTpl', { span: timeSpan(Math.floor(asked.seconds / 60), t) })}
          onPress={() => goOn(asked.session, true)}
        />
        <ChoiceRow
          testID="play-through"
          title={t('rental.playOn.sinceTpl', { time: clock(asked.session) })}
          sub={t('rental.playOn.since')}
          onPress={() => goOn(asked.session)}
        />
      </View>
    </ModalSheet>
  );
  return { busy, playOn, question: question ?? null };
}

const styles = StyleSheet.create({ choices: { gap: 8 } });
