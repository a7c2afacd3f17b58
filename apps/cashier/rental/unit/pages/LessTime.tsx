import { StyleSheet, View } from 'react-native';
import { postRentalEvent } from '../../../api/rental/rentalSessions';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { fmtWall } from '../../../kit/format/clock';
import { fmtNum } from '../../../kit/format/money';
import { timeSpan } from '../../../kit/format/timeSpan';
import { I } from '../../../kit/icons/I';
import { Note } from '../../../kit/settings/Note';
import { MutedText } from '../../../kit/text/Text';
import { rentalNow } from '../../session/rentalStore';
import { ChoiceRow } from '../ChoiceRow';
import { cut, kurangiOptions, type LastAdded, lastAdded } from '../timePlan';
import { closeUnitPage } from '../unitPage';
import type { useCorrection } from '../useCorrection';
import { OtherMinutes, type TypedMinutes } from './OtherMinutes';
import { TimeChip } from './TimeChip';
import type { UnitPageProps } from './unitContext';

/** Takes back what was added last, or some minutes of what is still to be played. */
export function LessTime(
  props: UnitPageProps & TypedMinutes & { isBusy: boolean; correct: ReturnType<typeof useCorrection>['run'] },
) {
  const t = useT();
  const locale = useLocale();
  const { outletId, code, session, actions, typed, isBusy, correct } = props;
  const now = rentalNow(outletId);
  const clock = (at: number) => fmtWall(at * 1000, session.record.snapshot.utcOffsetMin, locale);
  const { choices, most } = kurangiOptions(session, now);
  const wrong = lastAdded(session, now);
  const endAfter = (minutes: number) => clock(Number(cut(session, now, minutes)?.['alarm_at'] ?? now));

  const shorten = (minutes: number) => {
    const fields = cut(session, rentalNow(outletId), minutes);
    if (!fields) return;
    const isSold = session.record.mode === 'package' || (fields['trims'] as unknown[]).length > 0;
    if (!isSold) {
      closeUnitPage();
      return actions.cutTime(session, fields);
    }
    // What was sold as a package or ahead, a manager takes off.
    const what = `${code} · ${t('rental.do.time.minusTpl', { n: minutes })}`;
    const at = rentalNow(outletId);
    void correct('rental.session.correct', what, (eventId, request) =>
      postRentalEvent(
        session.id,
        { client_event_id: eventId, type: 'shorten', minutes, device_time: at, device_sent_at: at },
        request,
      ),
    );
  };
  const takeBack = ({ eventId: undo_of, end, minutes }: LastAdded) => {
    const at = rentalNow(outletId);
    const what = t('rental.more.takeBackTpl', { time: timeSpan(minutes, t) });
    const event = { type: 'extend_undo' as const, undo_of, device_time: at, device_sent_at: at };
    void correct(
      'rental.session.correct',
      `${code} · ${what}`,
      (client_event_id, request) => postRentalEvent(session.id, { client_event_id, ...event }, request),
      end === null
        ? t('rental.do.time.clearToastTpl', { code })
        : t('rental.do.time.cutToastTpl', { code, time: clock(end) }),
    );
  };
  return (
    <>
      {wrong && typed === null && (
        <ChoiceRow
          testID="time-take-back"
          icon={I.RotateCcw}
          title={t('rental.more.takeBackTpl', { time: timeSpan(wrong.minutes, t) })}
          sub={wrong.end === null ? undefined : t('rental.do.untilTpl', { time: clock(wrong.end) })}
          value={wrong.price ? `−${fmtNum(wrong.price)}` : undefined}
          disabled={isBusy}
          onPress={() => takeBack(wrong)}
        />
      )}
      {!wrong && !most && <Note>{t('rental.do.time.cutNone')}</Note>}
      {most > 0 && (
        <>
          {typed === null && (
            <View style={styles.row}>
              {(choices.length > 0 ? choices.map(({ minutes }) => minutes) : [most]).map((minutes) => (
                <TimeChip
                  key={minutes}
                  label={t('rental.do.time.minusTpl', { n: minutes })}
                  below={endAfter(minutes)}
                  disabled={isBusy}
                  onPress={() => shorten(minutes)}
                />
              ))}
            </View>
          )}
          <OtherMinutes typed={typed} onType={props.onType} />
          {!!typed && (
            <PrimaryCta
              testID="time-typed"
              label={t('rental.more.cutTpl', { time: endAfter(Math.min(typed, most)) })}
              disabled={isBusy || typed > most}
              onPress={() => shorten(typed)}
            />
          )}
          <MutedText style={styles.most}>{t('rental.do.time.cutMaxTpl', { n: most })}</MutedText>
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  most: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
