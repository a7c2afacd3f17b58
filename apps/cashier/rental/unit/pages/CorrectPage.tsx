/*
 * Lets staff move the start of a session, and its stop if it has one, and give a reason. The draft
 * begins with the recorded times, and the price is worked out for both the old and the new times
 * to show what changes. Once a time differs and a reason is chosen, the same fields go either to
 * the server through run or into a question to the owner.
 */
import { StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../../api/rental/rentalBoard';
import { postRentalCorrect } from '../../../api/rental/rentalCorrections';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { fmtWall } from '../../../kit/format/clock';
import { fmtChange, fmtNum } from '../../../kit/format/money';
import { Note } from '../../../kit/settings/Note';
import { sessionNow } from '../../board/sessionAlarm';
import { rentalNow } from '../../session/rentalStore';
import { timeTotal } from '../../session/timeLines';
import { useRentalView } from '../../session/useRentalBoard';
import { AskOwner } from '../AskOwner';
import { PageFrame, PartLabel } from '../PageFrame';
import { TimeStepper } from '../TimeStepper';
import { getUnitPageEventId, usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';
import type { UnitPageProps } from './unitContext';

const DAY = 86_400;
/**
 * Each key is also the end of a translation key, so a new reason needs its text under
 * rental.do.correct.
 */
const REASONS = ['late', 'early', 'agreed', 'wrong'] as const;

/** When the guests really began, and of those who have left, when that was. */
export function CorrectPage({ outletId, tableId, code, session }: UnitPageProps) {
  const t = useT();
  const locale = useLocale();
  const { record, stopped_at } = session;
  // A null stop means that the session has no recorded end. It stays null, because the stepper for
  // the stop is shown only when there is one.
  const [{ start, stop, why }, change] = usePageDraft<{
    start: number;
    stop: number | null;
    why: (typeof REASONS)[number] | null;
  }>({ start: record.startedAt, stop: stopped_at, why: null });
  const { error, isBusy, run } = useCorrection(outletId);
  const now = rentalNow(outletId);
  // Without a stop the session is reckoned up to now, and the start cannot be moved past this
  // moment.
  const end = stop ?? sessionNow(session, now);
  // Others played there until then, unless these guests have come over from another unit since.
  const lastStop = useRentalView(outletId).lastStops.get(tableId) ?? 0;
  // Say end is 200_000 and the recorded start 160_000. A last stop at 150_000 is the bound, being
  // later than end minus a day, 113_600. A last stop at 170_000 lies after the start, counts as 0,
  // and leaves 113_600.
  const earliest = Math.max(end - DAY, lastStop <= record.startedAt ? lastStop : 0);
  // Times are held in seconds and fmtWall takes milliseconds. The offset comes from the session's
  // own snapshot, not from the device.
  const clock = (at: number) => fmtWall(at * 1000, record.snapshot.utcOffsetMin, locale);
  const isChanged = start !== record.startedAt || stop !== stopped_at;
  const isReady = isChanged && why !== null;
  // Without a recorded stop both totals run to the same end, so the difference comes from the
  // start alone.
  const before = totalOf(session, record.startedAt, stopped_at ?? end);
  const after = totalOf(session, start, end);
  // Shared by the direct request and the question to the owner, so both carry the same correction.
  // The reason goes out as translated text, not as its key. It is empty until one is chosen, but
  // isReady holds back both ways until then. Without a stop the field is left out rather than sent
  // as null.
  const times = {
    reason: why ? t(`rental.do.correct.${why}`) : '',
    started_at: start,
    ...(stop !== null && { stopped_at: stop }),
  };
  const range = (from: number, to: number | null) => `${clock(from)}${to === null ? '' : `–${clock(to)}`}`;
  // Compared with null because 0 is a real total. If either total is unknown this is false, and
  // the filter below drops it from the summary.
  const sums = before !== null && after !== null && fmtChange(before, after);
  const go = () =>
    run(
      'rental.session.correct',
      `${code} · ${range(start, stop)}`,
      (client_event_id, request) => postRentalCorrect(session.id, { client_event_id, ...times }, request),
      t('rental.do.correct.toastTpl', { code }),
      [code, `${range(record.startedAt, stopped_at)} → ${range(start, stop)}`, sums]
        .filter(Boolean)
        .join(' · '),
    );
  return (
    <PageFrame
      code={code}
      tableId={tableId}
      from="more"
      title={t('rental.do.correct')}
      error={error}
      footer={
        <PrimaryCta
          testID="correct-go"
          label={t('rental.do.correct.go')}
          disabled={!isReady}
          busy={isBusy}
          onPress={go}
        />
      }
    >
      <TimeStepper
        label={t('rental.do.correct.start')}
        at={start}
        range={[earliest, end]}
        utcOffsetMin={record.snapshot.utcOffsetMin}
        onChange={(next) => change({ start: next })}
      />
      {stop !== null && (
        <TimeStepper
          label={t('rental.do.correct.stop')}
          at={stop}
          range={[start, now]}
          utcOffsetMin={record.snapshot.utcOffsetMin}
          onChange={(next) => change({ stop: next })}
        />
      )}
      <PartLabel>{t('rental.do.correct.why')}</PartLabel>
      <View style={styles.wrap}>
        {REASONS.map((each) => (
          <SelectChip
            key={each}
            label={t(`rental.do.correct.${each}`)}
            selected={why === each}
            onPress={() => change({ why: each })}
          />
        ))}
      </View>
      {isChanged && before !== null && after !== null && (
        <Note tone="gold">
          {t('rental.do.correct.changesTpl', { to: fmtNum(after), from: fmtNum(before) })}
        </Note>
      )}
      <AskOwner
        session={session}
        right="rental.session.correct"
        kind="correct"
        ask={isReady ? { correct: { client_event_id: getUnitPageEventId(), ...times } } : null}
      />
    </PageFrame>
  );
}

/**
 * Prices the session as if it had begun at start and run to end. It works on a copy, so the
 * session on the board keeps its own start and events.
 */
function totalOf(session: RentalSession, start: number, end: number): number | null {
  const { record } = session;
  const events = [...record.events, { type: 'corrected', at: end, deviceId: null, payload: {} }];
  try {
    return timeTotal({ ...session, record: { ...record, startedAt: start, events } }, end);
  } catch {
    // A session that cannot be priced gives null. The page then leaves out the sums, but the
    // correction can still be sent.
    return null;
  }
}

const styles = StyleSheet.create({ wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
